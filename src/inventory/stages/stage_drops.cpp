#include "inventory/stages/stage_drops.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/maps.h"
#include "framework/core/m_debug.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/stages/fight_state.h"

Event<int> StageDrops::stageFinished;

StageDrops::Drops StageDrops::possibleDrops(const MapData &stage)
{
    Drops drops;
    for (const int id : stage.DropThingsID)
        drops.push_back({id, 1, 1});
    return drops;
}

StageDrops::Drops StageDrops::rollDrops(const MapData &stage)
{
    return AddCheckpointItme(MapDataManager::getDropItem(stage), HudState::GetItemInGame);
}

bool StageDrops::grantDrops(const Drops &drops)
{
    bool isBetter = false;
    for (const MapDropThings &drop : drops) {
        if (isDroppedEquipment(drop.ID)) {
            const auto piece = EquipmentDataManager::CreateEquipmentInCache(drop.ID);
            EquipmentDataManager::Instance().AddToPackage(piece, false);
            EquipmentDataManager::CheckNewEqu(piece, isBetter);
        } else if (drop.ID >= 3 && drop.ID <= 301) {
            ItemsManager::Instances().AddItemsInCache(drop.ID, drop.Num, OUTPUTTYPE::副本);
        } else if (drop.ID >= 6501 && drop.ID <= 6509) {
            ZecterDataManager::Instance().Add(ZecterDataManager::CreateZecterSpecified(drop.ID, drop.Quality),
                                              false);
        }
    }
    return isBetter;
}

StageDrops::Drops StageDrops::TransformGoosInfoToMapDrop(const std::vector<GoodsInfo> &GameDropList)
{
    Drops drops;
    for (const GoodsInfo &goods : GameDropList)
        drops.push_back({goods.Type, goods.Num, goods.Quality});
    return drops;
}

StageDrops::Drops StageDrops::AddCheckpointItme(const Drops &SurfaceDropList,
                                                const std::vector<GoodsInfo> &GameDropList)
{
    if (GameDropList.empty())
        return SurfaceDropList;
    Drops merged, pickedUp = TransformGoosInfoToMapDrop(GameDropList), unpaired;
    MDebug::Log("游戏中掉落物品数量", pickedUp.size(), "表中掉落物品数量", SurfaceDropList.size(),
                "游戏与表中掉落物品是否一致", pickedUp.size() == SurfaceDropList.size());
    for (const MapDropThings &drop : SurfaceDropList) {
        const auto twin = std::ranges::find(pickedUp, drop.ID, &MapDropThings::ID);
        if (twin == pickedUp.end()) {
            unpaired.push_back(drop);
            continue;
        }
        MDebug::Log("添加ID相同的物品");
        merged.push_back({drop.ID, drop.Num + twin->Num, drop.Quality});
        pickedUp.erase(twin);
    }
    merged.insert(merged.end(), pickedUp.begin(), pickedUp.end());
    merged.insert(merged.end(), unpaired.begin(), unpaired.end());
    return merged;
}

std::vector<SparkDropItem> StageDrops::GetSparkDropItem(const SparkLevel &data, bool gaveFirstGift)
{
    std::vector<SparkDropItem> rewards;
    const auto roll = [&](const std::vector<int> &ids, const std::vector<int> &chances, bool isFirst) {
        for (size_t i = 0; i < std::min(ids.size(), chances.size()); ++i)
            if (const int count = MapDataManager::rolled(chances[i]); count > 0)
                rewards.push_back({ids[i], count, isFirst});
    };
    if (!gaveFirstGift)
        roll(data.FirstGift, data.FirstGiftProb, true);
    roll(data.Gift, data.GiftProb, false);
    return rewards;
}

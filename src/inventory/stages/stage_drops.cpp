/*
 * Turns a won stage into goods: the table is rolled, merged with what the fight left in
 * HudState::GetItemInGame, and granted. UpdateDropThing grants and returns the same merged list,
 * so the player is shown the counts after merging. The list of pickups is only read here, never
 * emptied. Hero fragments take a path of their own, with a daily allowance.
 */
#include "inventory/stages/stage_drops.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/maps.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/stages/fight_state.h"

Event<int> StageDrops::stageFinished;

std::vector<GoodsInfo> StageDrops::possibleDrops(const MapData &stage)
{
    std::vector<GoodsInfo> goods;
    for (const int id : stage.DropThingsID)
        goods.emplace_back(id, 0, stage.ZecterQuality);
    return goods;
}

// The range of the id alone picks the store; an id between the ranges, such as 302, grants
// nothing. Num counts for items only: equipment and zecters come as one new piece per drop.
static void grantDrop(const MapDropThings &drop)
{
    if (drop.ID >= 6001 && drop.ID <= 6068) {
        const auto piece = EquipmentDataManager::CreateEquipmentInCache(drop.ID);
        EquipmentDataManager::Instance().AddToPackage(piece, false);
        Grants::CheckEqu(piece);
    } else if (drop.ID >= 3 && drop.ID <= 301) {
        ItemsManager::Instances().AddItemsInCache(drop.ID, drop.Num, OUTPUTTYPE::副本);
    } else if (drop.ID >= 6501 && drop.ID <= 6509) {
        ZecterDataManager::Instance().Add(ZecterDataManager::CreateZecterSpecified(drop.ID, drop.Quality),
                                          false);
    }
}

std::vector<GoodsInfo> StageDrops::UpdateDropThing(const MapData &stage)
{
    const Drops drops = AddCheckpointItme(MapDataManager::getDropItem(stage), HudState::GetItemInGame);
    for (const MapDropThings &drop : drops)
        grantDrop(drop);
    return goodsOf(drops);
}

GoodsInfo StageDrops::grantFragments(const MapData &stage, OUTPUTTYPE source)
{
    // The roll comes before the allowance is touched, so a roll of 0 costs none of today's drops.
    // Check and charge must use the same tollgateMode, or another counter would pay.
    const int count = MapDataManager::getDebrisNum(stage);
    if (count <= 0 || MapDataManager::getDropTimes(stage, HubState::tollgateMode) <= 0)
        return {};
    MapDataManager::setDropTimes(stage, true, HubState::tollgateMode);
    ItemsManager::Instances().AddItemsInCache(stage.DropDebrisID, count, source);
    return {stage.DropDebrisID, count};
}

std::vector<GoodsInfo> StageDrops::goodsOf(const Drops &drops)
{
    std::vector<GoodsInfo> goods;
    for (const MapDropThings &drop : drops)
        goods.emplace_back(drop.ID, drop.Num, drop.Quality);
    return goods;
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
    // Without pickups the table's list keeps its own order; pairing would only copy it.
    if (GameDropList.empty())
        return SurfaceDropList;
    Drops merged, pickedUp = TransformGoosInfoToMapDrop(GameDropList), unpaired;
    MDebug::Log("游戏中掉落物品数量", pickedUp.size(), "表中掉落物品数量", SurfaceDropList.size(),
                "游戏与表中掉落物品是否一致", pickedUp.size() == SurfaceDropList.size());
    for (const MapDropThings &drop : SurfaceDropList) {
        // Pairs by id alone, and the table's quality wins. A pickup leaves the list once paired,
        // so it can't be added twice: table rows 10 x2 and 10 x1 with a pickup 10 x3 give 10 x5,
        // then 10 x1 as unpaired.
        const auto twin = std::ranges::find(pickedUp, drop.ID, &MapDropThings::ID);
        if (twin == pickedUp.end()) {
            unpaired.push_back(drop);
            continue;
        }
        MDebug::Log("添加ID相同的物品");
        // Num must be read before the erase below, which invalidates the iterator.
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
    // Ids and chances belong together by index, and the shorter list sets the end: with three ids
    // and two chances the third id is never rolled. Rolls of 0 leave no entry.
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

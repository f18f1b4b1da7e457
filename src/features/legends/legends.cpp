/*
 * Tells which legend and which stage is open, and exchanges items for rewards. Pellan's stages
 * depend on the progress of his mission chain, while Forlan's have no limits and are all open.
 */
#include "features/legends/legends.h"
#include "data/save/profile.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "features/legends/epic_records.h"
#include "features/legends/forlan.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"

bool Legends::isForlanInReach()
{
    return PlayerDataManager::Instance().Player.Level >= forlansLevel;
}

bool Legends::isOpen(int legend)
{
    const int hero = heroes[legend];
    return HeroRoster::Instance().IsOwnRole(hero) || (hero == CapsuleForm::forlan && isForlanInReach());
}

static constexpr int forlansMaps[] = {1301, 1302, 1303, 1304, 1305};
static constexpr int pellansMaps[] = {1311, 1312, 1313, 1314}, pellansLimits[] = {40, 49, 58, 67};

LegendStages LegendStages::forlan{forlansMaps, {}, RewardMode::Forlan, ForlanStages::GetRemainNum, "rvo_240"};
LegendStages LegendStages::pellan{pellansMaps, pellansLimits, RewardMode::Pellan,
                                  PellanLegendDataManager::GetRemainNum, "rvo_251"};

const EpicMissionInfo *LegendStages::missionBefore(int stage) const
{
    // Pellan's chain begins at mission 41, so the limit 40 leaves the first stage open from the
    // start; the second, with 49, opens once the current mission is 50.
    if (mapLimit.empty() || mapLimit[size_t(stage)] < PellanLegendDataManager::GetCurMissionID())
        return nullptr;
    return DataManager::emInfo.find(&EpicMissionInfo::ID, mapLimit[size_t(stage)]).get();
}

int LegendExchanges::getSkinID(int SkinDebrisID)
{
    // The first hero found is taken if several share the fragment.
    for (const auto &[id, hero] : DataManager::Roles)
        if (hero->SkinDebris == SkinDebrisID)
            return id;
    return 0;
}

bool LegendExchanges::exchange(const LegendExchange &row)
{
    // The reward is handed to UseItems as a callback, not granted here outright.
    return ItemsManager::Instances().UseItems(
        row.ItemId, row.ItemCount, [&] { Grants::AddAllData(row.RewardItem, row.RewardItemCount); });
}

#include "app/wiring/wiring.h"
#include "economy/vip/vip_tower_sys.h"
#include "features/modes/chase/chase.h"
#include "features/modes/guard/guard.h"
#include "features/modes/prison/prison.h"
#include "features/modes/tower/tower.h"
#include "features/modes/world_boss/world_boss.h"
#include "features/results/level_modes.h"
#include "shell/hub/ui_game_manager.h"

namespace modes {

static TowerFloor towerFloor()
{
    const FCTData floor = FCTDataManager::CreateFCTData(FCTDataManager::CurrentTower);
    return {FCTDataManager::getDropZecter(), floor.goods(), floor.AwardGold};
}

static void keepBooks()
{
    ModeHooks::won[RewardMode::Prison] = [](const MapData &) { Prison::OnSuccess(); };
    ModeHooks::won[RewardMode::WorldBoss] = [](const MapData &) {
        WorldBossTeam::OnSuccess();
        WorldBoss::OnSuccess();
    };

    ModeHooks::towerFloor = towerFloor;
    ModeHooks::paid[RewardMode::Tower] = [](const MapData &) { FCTDataManager::CompleteLevel(); };

    ModeHooks::chaseLevel = Chase::current;
    ModeHooks::chaseDrops = [] { return Chase::GetCTDropThings(Chase::currentSelectLevel); };
    ModeHooks::won[RewardMode::Chase] = [](const MapData &) { Chase::OnSuccess(); };
    ModeHooks::lost[RewardMode::Chase] = [](const MapData &) { Chase::OnFail(); };
}

static const Wiring wiring(WiredFeature::Modes, [] {
    Wiring::everyDay[DailyReset::WorldBossTries] = WorldBoss::ClearData;
    Wiring::everyDay[DailyReset::WorldBossHeroes] = WorldBossTeam::ClearData;
    Wiring::everyDay[DailyReset::Guard] = Guard::ClearData;
    Wiring::everyDay[DailyReset::Prison] = Prison::ClearData;
    Wiring::everyDay[DailyReset::UniverseChase] = Chase::ClearData;
    Wiring::everyDay[DailyReset::Tower] = FCTDataManager::ClearData;
    Wiring::oldSaves[OldSave::WorldBoss] = [] {
        WorldBoss::ReadOldData();
        WorldBossTeam::ReadOldData();
    };
    keepBooks();
    UIGameManager::firstRun.listen(Guard::OnVIPUp);
    VipTowerSys::upgrading.listen(Chase::UpdateRemainTodayCount);
});

}

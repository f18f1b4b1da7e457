// The spark trial, the two dungeons, and the modes of single heroes.
#include "app/wiring/wiring.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/shop/summons.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/legends/dungeons.h"
#include "features/legends/epic_records.h"
#include "features/legends/forlan.h"
#include "features/legends/kavro.h"
#include "features/legends/spark_data_manager.h"
#include "features/results/fight_tasks.h"
#include "features/results/level_modes.h"
#include "features/stages/entry_modes.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "inventory/inventory_events.h"
#include "shell/cover/gift_codes.h"

namespace legends_wiring {

static const auto &fighters()
{
    return HeroRoster::Instance().fightRoleList;
}

static void wireSpark()
{
    using Spark = SparkDataManager;
    Wiring::everyWeek[WeeklyReset::Spark] = Spark::ClearData;
    ModeHooks::won[RewardMode::Spark] = [](const MapData &) { Spark::recordWin(fighters()); };
    ModeHooks::sparkDrops = [](const MapData &map) { return Spark::rollDrops(map.MapID); };
    ModeHooks::paid[RewardMode::Spark] = [](const MapData &map) { Spark::SetFirstGiftMapData(map.MapID); };
    SevenDayDataManager::isSparkLevelPassed = Spark::MapIsPass;
}

static void wireDungeons()
{
    Wiring::everyDay[DailyReset::Vellora] = [] { EventDungeon::vellora.ClearData(); };
    Wiring::everyDay[DailyReset::Quenadra] = [] { EventDungeon::quenadra.ClearData(); };
    for (const EventDungeon *dungeon : {&EventDungeon::vellora, &EventDungeon::quenadra}) {
        EntryRow &row = StageEntry::rowOf(dungeon->tollType);
        row.chosenLevel = [=] { return dungeon->currentSelectedLevel; };
        row.isOpen = [=] { return dungeon->isOpen(); };
        row.triesLeft = [=](int level) { return dungeon->GetRemainEnterCount().at(size_t(level)); };
        row.spendTry = [=, left = row.triesLeft](int level) {
            dungeon->SetRemianEnterCount(level, left(level) - 1);
        };
    }
}

static void wireHeroModes()
{
    using Pellan = PellanLegendDataManager;
    Wiring::everyDay[DailyReset::ForlanLegend] = ForlanStages::clearTries;
    Wiring::everyDay[DailyReset::ForlanCall] = ForlanCalls::ClearData;
    Wiring::everyDay[DailyReset::ForlanFight] = ForlanStages::clearAward;
    Wiring::everyDay[DailyReset::PellanLegend] = Pellan::ClearData;

    ModeHooks::won[RewardMode::Kavro] = [](const MapData &) {
        KavRoTries::OnSuccess();
        KavRoUsedHeroes::SaveCanntUseRoleId(fighters());
    };
    ModeHooks::won[RewardMode::Forlan] = [](const MapData &) { ForlanStages::OnSuccess(); };
    ModeHooks::won[RewardMode::Pellan] = [](const MapData &map) {
        map.MapID == Pellan::bossMap ? Pellan::ReduceBossRemainTime() : Pellan::SetRemainNum(1);
    };
    StageEntry::rowOf(EntryMode::PellanBoss).triesLeft = [](int) { return Pellan::GetBossRemianTime(); };
}

static void countCollected(InventoryEvents::Gear gear, int quality)
{
    using enum EPIC_MISSION_TYPE;
    if (gear != InventoryEvents::Gear::Equipment)
        MissionChain::tellBoth(gear == InventoryEvents::Gear::Rune   ? 收集源晶
                               : gear == InventoryEvents::Gear::Card ? 收集卡牌
                                                                     : 收集变身器,
                               quality);
}

static void wireEpics()
{
    using enum EPIC_MISSION_TYPE;
    using Gear = InventoryEvents::Gear;
    Wiring::atStart[StartRead::EpicMissions] = TamsivarEpic::ReadData;
    DeveloperCodes::epicMissionsWanted.listen(TamsivarEpic::AutoCompleteMission);

    FightTasks::epicMission.listen([](int won) { MissionChain::tamsivar.RecordMissionProgress(通关, won); });
    FightTasks::pellanMission.listen([](int won) { MissionChain::pellan.RecordMissionProgress(通关, won); });
    Summons::paid.listen(
        [](int stone, int count) { MissionChain::pellan.RecordMissionProgress(使用光之石, stone, count); });
    InventoryEvents::obtained.listen(countCollected);
    InventoryEvents::raised.listen([](Gear gear, int quality, bool) {
        if (gear != Gear::Rune)
            countCollected(gear, quality);
    });
    InventoryEvents::levelled.listen([](Gear gear, int level, int) {
        if (gear == Gear::Equipment)
            MissionChain::tellBoth(装备升级, level);
    });
    InventoryEvents::heroGotStar.listen(
        [](int skin) { MissionChain::tellBoth(角色升星, baseIdOf(*HeroRows::FindRoleNotClone(skin))); });
}

static const Wiring wiring(WiredFeature::Modes, [] {
    wireSpark();
    wireDungeons();
    wireHeroModes();
    wireEpics();
});

}

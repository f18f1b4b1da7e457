/*
 * Describes each mode as a row of data and finds the row of the fight at hand. The small functions
 * on top do not act themselves: each returns a step that fires an event or calls a mode's hook
 * once the fight is settled. The table is built a single time, at the first call of `current`, so
 * whatever may change between fights has to be read inside a step and not while the rows are made.
 */
#include "features/results/level_modes.h"
#include "data/tables/rows/maps.h"
#include "features/results/fight_tasks.h"
#include "features/stages/entry_modes.h"
#include "framework/core/event_center.h"
#include "inventory/heroes/roster.h"
#include "inventory/logs/log_manager.h"

namespace mode_steps {
using Step = LevelMode::Step;

static Step own(const std::map<RewardMode, Step> &books)
{
    // Holds the map by reference and searches it when the step runs, so a hook that is filled in
    // after the table was built is still found. A mode without one is passed over.
    return [&books](const MapData &stage) {
        if (const auto hook = books.find(ResultState::levelType); hook != books.end())
            hook->second(stage);
    };
}

static Step sevenDay(int mapType)
{
    return [=](const MapData &) { FightTasks::sevenDayTask(mapType, 0); };
}

static Step sevenDayOfMap(int mapType)
{
    return [=](const MapData &stage) { FightTasks::sevenDayTask(mapType, stage.MapID); };
}

static Step epic(int condition)
{
    return [=](const MapData &) { FightTasks::epicMission(condition); };
}

static Step pellan(int condition)
{
    return [=](const MapData &) { FightTasks::pellanMission(condition); };
}

static Step heroTask(int type)
{
    return [=](const MapData &) { FightTasks::heroTask(type, {}); };
}

static Step lineUpTask(int type)
{
    // The line-up is read at the moment of the step, so the listeners get the heroes of this
    // fight. `heroTask` sends an empty list instead.
    return [=](const MapData &) { FightTasks::heroTask(type, HeroRoster::Instance().fightRoleList); };
}

static Step medal(const char *key)
{
    return [=](const MapData &) { EventCenter::Broadcast(key); };
}

static Step tells(Event<> &whoCounts)
{
    // The capture refers to the event itself, not to a copy, so listeners who join later are told
    // as well. The event has to outlive the table, as the static ones in `FightTasks` do.
    return [&](const MapData &) { whoCounts(); };
}

static void pellanStory(const MapData &stage)
{
    constexpr int bossMap = 1315;
    if (stage.MapID != bossMap)
        FightTasks::pellanMission(8);
}

static void useNarvokTry(const MapData &)
{
    NarvokTries::ReduceRemainNum();
}

static void payChase(const MapData &)
{
    // Stands first in both lists of the chase, so the price is read and taken before the mode's
    // own hook can move its level on.
    const ItemAmount cost = ModeHooks::chaseLevel().cost;
    ItemsManager::Instances().AddItems(cost.item, -cost.count, OUTPUTTYPE::不发送, true);
}

static std::vector<LevelMode> allModes()
{
    using enum RewardMode;
    using enum OUTPUTTYPE;
    using enum DefeatConsolation;
    using namespace loot;
    // One step serves many rows, since it picks the hook by the current mode and not by the row it
    // stands in.
    const Step won = own(ModeHooks::won), lost = own(ModeHooks::lost);
    // clang-format off
    return {
        {Story, "UIPrefabs/Goods_Plot", 副本, 4, 4, ShowPlotPrice, Revive,
         {sevenDayOfMap(1), pellan(7), medal("StoryCopy")}},
        {Prison, "UIPrefabs/Goods_Prison", 宇宙监狱, 8, 8, ShowPrisonPeice, Revive,
         {epic(1), pellan(1), sevenDay(4), won, heroTask(2), lineUpTask(3), medal("UniversePrison")},
         {tells(FightTasks::prisonTried)}},
        {Tower, "UIPrefabs/Goods_Tower", 火花塔, 0, 0, ShowPriceTower, Revive,
         {epic(3), medal("FireTower"), sevenDayOfMap(3), pellan(3), heroTask(8), lineUpTask(9)},
         {tells(FightTasks::towerTried)}},
        {Kavro, "UIPrefabs/Goods_Kavro", 卡沃副本, 20, 20, ShowKavroLevelDrop, Revive, {won}},
        {Narvok, "UIPrefabs/Goods_Plot", 副本, 20, 20, ShowPlotPrice, Revive, {useNarvokTry}},
        {Vellora, "UIPrefabs/Goods_Plot", 薇洛拉副本, 20, 20, ShowPlotPrice, Revive},
        {Chase, "UIPrefabs/Goods_ChallengeTower", 无限挑战, 0, 0, ShowChallengeTower, None,
         {payChase, medal("UnlimitedChallenge"), won, heroTask(14), sevenDay(6)},
         {payChase, lost}},
        {WorldBoss, "UIPrefabs/Goods_Drakmaw", 世界boss副本, 0, 4, ShowDrakmawLevelDrop, Advice,
         {epic(6), pellan(6), medal("BossChallenge"), won, sevenDay(8), heroTask(4), lineUpTask(5)}},
        {Quenadra, "UIPrefabs/Goods_Plot", 奎娜德副本, 20, 20, ShowPlotPrice, Revive},
        {Forlan, "UIPrefabs/Goods_Kavro", 弗兰副本, 20, 20, ShowKavroLevelDrop, Revive, {won}},
        {Pellan, "UIPrefabs/Goods_Kavro", 佩兰副本, 20, 20, ShowKavroLevelDrop, Revive,
         {won, pellanStory}},
        {Spark, "UIPrefabs/Goods_Spark", 副本, 4, 4, ShowSparkReward, None,
         {won, medal("FirePractise"), sevenDayOfMap(9)}},
    };
    // clang-format on
}
}

const LevelMode &LevelMode::current()
{
    static const std::vector<LevelMode> modes = mode_steps::allModes();
    const auto row = std::ranges::find(modes, ResultState::levelType, &LevelMode::mode);
    // An unknown mode gets the first row, so the story's has to stay in front.
    return row == modes.end() ? modes.front() : *row;
}

void LevelMode::sendPlayLog(bool isWin, int level) const
{
    const ItemAmount energy{Currencies::Energy, isWin ? energyWon : energyLost};
    // The chase logs its own price, the others the energy of their row: a world boss, for one, 0
    // when won and 4 when lost.
    const ItemAmount cost = isChase() ? ModeHooks::chaseLevel().cost : energy;
    LogManager::SendPlayLog(cost.item, cost.count, isWin, level);
}

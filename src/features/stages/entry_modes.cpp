/*
 * Decides whether a stage may be entered and charges for it. A table keyed by entry mode holds the
 * cost, the difficulties and optional callbacks; the shared tollType picks the row, so OnShow()
 * has to set it first. stage() turns the row into a map and boss, map() loads the record, and
 * triesLeft() feeds whyNotEnter(). payForFight() repeats that check before it spends stamina and
 * writes the state that describes the fight.
 */
#include "features/stages/entry_modes.h"
#include "data/clock/daily.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "economy/stamina/energys_manager.h"
#include "features/stages/story.h"
#include "features/stages/team_rules.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "windows/page_jumps.h"

Event<> StageEntry::storyEntered;

// The rows are built at the first call and handed out by reference, so a callback filled in at run
// time is seen by later calls. A mode without a row makes at() throw.
EntryRow &StageEntry::rowOf(EntryMode mode)
{
    // Fields left out keep their defaults: Vellora costs 20 stamina, Story its own 4. In {601, 0,
    // 6} the boss is 0, so stage() takes it from the map's record.
    static std::map<EntryMode, EntryRow> rows = {
        {EntryMode::Story, {.EnterNeedEnerys = 4, .pageLog = "剧情场景"}},
        {EntryMode::Vellora,
         {.levelType = RewardMode::Vellora,
          .levels = {{1100, 5028, 2, 20}, {1101, 5133, 4, 40}, {1102, 5133, 6, 60}}}},
        {EntryMode::Narvok,
         {.levelType = RewardMode::Narvok,
          .send = true,
          .pageLog = "纳沃克场景",
          .levels = {{601, 0, 6}},
          .triesLeft = [](int) { return NarvokTries::remainNum(); }}},
        {EntryMode::Quenadra,
         {.levelType = RewardMode::Quenadra,
          .levels = {{1103, 5037, 2, 20}, {1104, 5135, 4, 40}, {1105, 5135, 6, 60}}}},
        {EntryMode::PellanBoss,
         {.levelType = RewardMode::Pellan,
          .send = true,
          .pageLog = "赫斯塔",
          .levels = {{1315, 0, 6, 60}},
          .bossName = "C_Ba_2021_2",
          .bossTitle = "C_Na_2021_2",
          .prizeName = "C_Ite_2021_2"}},
    };
    return rows.at(mode);
}

// An index into the row's levels, not a hero or map level. The same index goes to triesLeft and
// spendTry.
static int chosenLevelOf(const EntryRow &row)
{
    return row.chosenLevel ? row.chosenLevel() : 0;
}

EntryRow::Level StageEntry::stage()
{
    const EntryRow &row = rowOf(tollType);
    // Without levels the current story stage is the map id, raised to 1 at least. An index beyond
    // the list throws.
    EntryRow::Level chosen = row.levels.empty() ? EntryRow::Level{std::max(1, HubState::CurrentLevel)}
                                                : row.levels.at(size_t(chosenLevelOf(row)));
    // Only a boss of 0 is replaced, by the first one in the record; it stays 0 if the record lists
    // none.
    if (const auto record = MapDataManager::getMapData(chosen.map); record && !chosen.boss)
        chosen.boss = record->BossID.empty() ? 0 : record->BossID[0];
    return chosen;
}

std::shared_ptr<const MapData> StageEntry::map()
{
    // Throws instead of returning null, so callers such as triesLeft() may dereference the result.
    const auto record = MapDataManager::getMapData(stage().map);
    if (!record)
        throw std::runtime_error("no map " + std::to_string(stage().map));
    return record;
}

int StageEntry::triesLeft()
{
    if (isStory())
        return MapDataManager::getDropTimes(*map(), HubState::tollgateMode);
    const EntryRow &row = rowOf(tollType);
    // Without a callback the answer is 0, which whyNotEnter() takes as used up.
    return row.triesLeft ? row.triesLeft(chosenLevelOf(row)) : 0;
}

const char *StageEntry::whyNotEnter()
{
    if (const auto &isOpen = rowOf(tollType).isOpen; isOpen && !isOpen())
        return "events_over";
    const bool isUsedUp = triesLeft() <= 0;
    // The order decides which reason the player hears. Elite stages report used-up tries before an
    // empty team, the other modes after it, and a normal story stage is not held back by them at
    // all.
    if (isStory() && Story::isElite() && isUsedUp)
        return "pyt_29";
    if (TeamRules::isEmpty(LineUp::ToPlayRole)) {
        MDebug::Log("请选择出战的英雄");
        return "pyt_54";
    }
    if (!isStory() && isUsedUp)
        return "pyt_29";
    // Having exactly the cost is enough: 4 stamina open a story stage that costs 4.
    return EnergysManager::GetEnergys() < rowOf(tollType).EnterNeedEnerys ? "pyt_55" : nullptr;
}

bool StageEntry::payForFight()
{
    // Nothing has been spent or changed yet when this refuses.
    if (whyNotEnter())
        return false;
    const EntryRow &row = rowOf(tollType);
    EnergysManager::Instance().UseEnergys(row.EnterNeedEnerys, nullptr, nullptr, row.send);
    if (row.spendTry)
        row.spendTry(chosenLevelOf(row));
    if (!row.pageLog.empty())
        SendPageJumpManager::SendPageJump(row.pageLog);

    TeamRules::sendIntoFights();
    ResultState::levelType = row.levelType;
    HudState::IsNormalModel = isStory();
    HudState::DisorderlyRole = nullptr;
    if (isStory()) {
        // Set before the event, so listeners find the stage that is entered; a current level of 0
        // has become 1 here.
        HubState::CurrentLevel = stage().map;
        storyEntered();
    }
    return true;
}

// --- Narvok

static constexpr DailyCounter narvokTries("narvk", 5);

int NarvokTries::remainNum()
{
    return narvokTries.today();
}

void NarvokTries::ReduceRemainNum()
{
    narvokTries.use();
}

void NarvokTries::ClearData()
{
    narvokTries.reset();
}

#include "data/save/profile.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "features/stages/entry_modes.h"
#include "features/stages/stage_offers.h"
#include "features/stages/story.h"
#include "features/stages/sweeps.h"
#include "features/stages/team_rules.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/pay.h"
#include "support/game_tables.h"
#include <gmock/gmock.h>

namespace {

class Stages : public testing::Test {
protected:
    Stages()
    {
        readGameTables();
        LineUp::ReadToPlayList({5008});
        ItemsManager::Instances().SetItems(Currencies::Energy, 50);
    }
    static int owned(int item) { return ItemsManager::Instances().GetItems(item); }
    static void give(int item, int count) { ItemsManager::Instances().AddItems(item, count); }
    static Sweeps::Lack run()
    {
        Sweeps::Lack lack = Sweeps::begin(SweepKind::Ten, 0);
        while (Sweeps::IsSweepIng)
            lack = Sweeps::next(0);
        return lack;
    }

    const Log::Capture quiet;
};

} // namespace

TEST_F(Stages, eliteOpensWithTheFifthChapter)
{
    PlayerDataManager::Instance().Player.Scene = 36;
    EXPECT_FALSE(Story::isOffered(TOLLGATE_MODE::精英));
    Story::skipStage();
    EXPECT_TRUE(Story::isOffered(TOLLGATE_MODE::精英));
    EXPECT_EQ(Story::stars(36), 3);
    HubState::tollgateMode = TOLLGATE_MODE::精英;
    EXPECT_EQ(Story::progress(), 1);
    EXPECT_EQ(Story::stars(36), 0);
}

TEST_F(Stages, aModePaysWithStaminaAndOneOfItsTries)
{
    StageEntry::OnShow(EntryMode::Vellora);
    int tries[] = {0, 1, 0};
    EntryRow &row = StageEntry::rowOf(EntryMode::Vellora);
    row.chosenLevel = [] { return 1; };
    row.triesLeft = [&](int level) { return tries[level]; };
    row.spendTry = [&](int level) { --tries[level]; };

    EXPECT_EQ(StageEntry::map()->MapID, 1101);
    EXPECT_TRUE(StageEntry::payForFight());
    EXPECT_EQ(ResultState::levelType, RewardMode::Vellora);
    EXPECT_FALSE(StageEntry::payForFight());
    EXPECT_STREQ(StageEntry::whyNotEnter(), "pyt_29");
    EXPECT_EQ(owned(Currencies::Energy), 30);

    StageEntry::OnShow(EntryMode::Narvok);
    EXPECT_TRUE(StageEntry::payForFight());
    EXPECT_EQ(NarvokTries::remainNum(), 5); // only a win takes one
    EXPECT_STREQ(StageEntry::whyNotEnter(), "pyt_55");

    StageEntry::OnShow(EntryMode::Story);
    EXPECT_TRUE(StageEntry::payForFight());
    EXPECT_EQ(ResultState::levelType, RewardMode::Story);
    EXPECT_EQ(owned(Currencies::Energy), 6);
}

TEST_F(Stages, everyEntryHasItsMapAndItsBoss)
{
    for (const EntryMode mode :
         {EntryMode::Vellora, EntryMode::Narvok, EntryMode::Quenadra, EntryMode::PellanBoss})
        for (int level = 0; level < std::ssize(StageEntry::rowOf(mode).levels); ++level) {
            StageEntry::OnShow(mode);
            StageEntry::rowOf(mode).chosenLevel = [level] { return level; };
            EXPECT_TRUE(RoleDataManager::FindRoleNotClone(StageEntry::stage().boss))
                << StageEntry::map()->MapID;
        }
}

TEST_F(Stages, aRunOfSweepsEndsAfterTenOrWithWhatLacks)
{
    PlayerDataManager::Instance().Player.Level = 30; // a new level would bring stamina
    Sweeps::SweepMapData = MapDataManager::getMapData(1);
    give(Sweeps::ticket, 11);
    const int gold = owned(Currencies::Gold);
    MDebug::AllowLogError = true;
    EXPECT_EQ(run(), Sweeps::Lack::None);
    EXPECT_THAT(quiet.text, testing::HasSubstr("(刷新UI)\n0")); // each row is told, and so is the first
    EXPECT_EQ(Sweeps::loot.size(), 10u);
    EXPECT_EQ(owned(Currencies::Gold) - gold, 10 * Sweeps::SweepMapData->Money);
    EXPECT_EQ(owned(Currencies::Energy), 10);

    EXPECT_EQ(run(), Sweeps::Lack::Ticket);
    EXPECT_EQ(owned(Currencies::Energy), 6);
    give(Sweeps::ticket, 5);
    EXPECT_EQ(run(), Sweeps::Lack::Energy);
    EXPECT_EQ(Sweeps::tickets(), 4);
}

TEST_F(Stages, anEliteRunEndsWithTheDaysFragments)
{
    HubState::tollgateMode = TOLLGATE_MODE::精英;
    Sweeps::SweepMapData = MapDataManager::getMapData(1);
    give(Sweeps::ticket, 10);
    EXPECT_EQ(run(), Sweeps::Lack::None);
    EXPECT_EQ(std::ssize(Sweeps::loot), Sweeps::SweepMapData->MaxDropTimes);
    EXPECT_EQ(Sweeps::lack(), Sweeps::Lack::Tries);
}

TEST_F(Stages, aFreeSweepCostsNothingAndLeavesTheLastFightsFindsAlone)
{
    constexpr int find = 200;
    Sweeps::SweepMapData = MapDataManager::getMapData(1);
    HudState::GetItemInGame = {{find, 3}};
    EXPECT_EQ(Sweeps::begin(SweepKind::Video, 7), Sweeps::Lack::None);
    EXPECT_EQ(Sweeps::loot.at(0).gold, Sweeps::SweepMapData->Money + 7);
    EXPECT_GE(owned(Currencies::Energy), 50);
    EXPECT_EQ(owned(find), 0);
}

TEST_F(Stages, theGiftIsOfferedThreeTimesADay)
{
    Draws::script({0, 0, 0, 0, 0});
    for (const bool isOffered : {true, true, true, false})
        EXPECT_EQ(StageOffers::drawXendrelGift(true), isOffered);
    StageOffers::ClearData();
    EXPECT_TRUE(StageOffers::drawXendrelGift(true));
}

TEST_F(Stages, heroesTakeTheirPlaces)
{
    using Team = TeamRules::Team;
    const TeamRules::Hero a = RoleDataManager::FindRole(5001), b = RoleDataManager::FindRole(5002), none;
    const struct {
        Team before;
        TeamRules::Hero hero;
        int place;
        Team after;
    } cases[] = {
        {{none, none, none}, a, 2, {a, none, none}}, // somebody has to lead
        {{a, none, none}, b, 2, {a, none, b}},       {{a, none, none}, b, 0, {b, none, none}},
        {{a, b, none}, b, 0, {b, a, none}},          {{a, b, none}, b, 2, {a, none, b}},
        {{a, b, none}, a, 2, {a, b, none}},
    };
    for (const auto &[before, hero, place, after] : cases)
        EXPECT_EQ(TeamRules::with(before, hero, place), after);
    EXPECT_EQ(TeamRules::without({a, b, none}, a), (Team{a, b, none}));
    EXPECT_EQ(TeamRules::without({a, b, none}, b), (Team{a, none, none}));
}

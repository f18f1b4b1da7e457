#include "data/save/profile.h"
#include "data/save/records.h"
#include "data/save/save_data_manager.h"
#include "data/stages/fight_setup.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "engine/text/numbers.h"
#include "features/results/fight_tasks.h"
#include "features/results/level_modes.h"
#include "features/results/outcome.h"
#include "features/stages/story.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/heroes/role_data_manager.h"
#include "support/game_tables.h"
#include "support/publisher.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

struct Results : testing::Test {
    Results()
    {
        readGameTables();
        RoleDataManager &roster = RoleDataManager::Instance();
        for (const int id : {5008, 5040}) {
            roster.RoleActivation(id, 1, 1);
            roster.fightRoleList.push_back(roster.FindRoleInRolelist(id));
        }
        HubState::ToPlayRoleID = {5008, 5040, -1};
        HubState::CurrentLevel = 1;
        ModeHooks::chaseLevel = [] { return ChaseLevel{{Currencies::Diamond, 20}}; };
        ModeHooks::chaseDrops = [] { return std::vector<GoodsInfo>{{18, 35}}; };
        ModeHooks::towerFloor = [] {
            return TowerFloor{{{6501, 1, 3}, {6502, 1, 3}}, {{4001, 1}, {Currencies::Honour, 40}}, 900};
        };
        ModeHooks::sparkDrops = [](const MapData &) { return std::vector<SparkDropItem>{{19, 2}}; };
    }

    static Victory win(int level, FightReport report = {})
    {
        HubState::CurrentLevel = level;
        return Victory::settle(report);
    }
    static int owned(int item) { return ItemsManager::Instances().GetItems(item); }
    static MapData stage(std::vector<int> drops, int fragmentPercent)
    {
        MapData map = *MapDataManager::getMapData(2);
        map.DropThingsID = drops;
        map.DropThingsProbability.assign(drops.size(), 100);
        map.DropDebrisID = 2017;
        map.DropDebrisProbability = fragmentPercent;
        return map;
    }
};

TEST_F(Results, AWinGivesGoldExperienceAndTheNextStage)
{
    const int gold = owned(Currencies::Gold);
    const Victory victory = win(1, {15, {true, false}});

    EXPECT_EQ(victory.stars, 2);
    EXPECT_EQ(victory.gold, victory.FightMapData->Money + 15);
    EXPECT_EQ(owned(Currencies::Gold), gold + victory.gold);
    EXPECT_EQ(PlayerDataManager::Instance().Player.Scene, 2);
    EXPECT_EQ(HubState::CurrentLevel, 2);
    const auto hasGrown = [](const ExpGain &exp) { return exp.after.level > 1 || exp.after.part > 0; };
    EXPECT_TRUE(hasGrown(victory.player));
    EXPECT_TRUE(hasGrown(victory.heroes.at(0).exp));
    EXPECT_FALSE(hasGrown(victory.heroes.at(1).exp)) << "this one learns nothing in battles";

    EXPECT_TRUE(victory.isNewest);
    EXPECT_FALSE(win(1).isNewest) << "an old stage has no more to tell";
    win(54);
    EXPECT_EQ(HubState::CurrentLevel, 54);
}

TEST_F(Results, AHeroLearnsInALentSkinButDoesNotKeepIt)
{
    RoleDataManager &roster = RoleDataManager::Instance();
    const auto hero = roster.FindRoleInRolelist(5008);
    roster.fightRoleList = {roster.PreviewSkin(*hero, 1)};
    SkinTrialState::IsTryRole_Ads = true;
    win(1);
    EXPECT_GT(hero->RoleExp, 0);
    EXPECT_EQ(RoleSaveData::Parse(SaveDataManager::GetGameArchiveDic("5008"))->useSkinId, 5008);
}

TEST_F(Results, TheFirstClearIsPaidOnceAndMayCallAHero)
{
    const FightLoot first = win(1).loot;
    ASSERT_TRUE(first.CallRole);
    EXPECT_EQ(owned(first.firstClear.Type), first.firstClear.Num + first.fragments.Num);
    EXPECT_EQ(win(1).loot.firstClear.Num, 0);

    const FragmentGoal goal = FragmentGoal::of(*first.CallRole);
    EXPECT_TRUE(callByFragments(*first.CallRole));
    EXPECT_FALSE(callByFragments(*first.CallRole));
    EXPECT_TRUE(first.CallRole->isOwn);
    EXPECT_EQ(owned(first.firstClear.Type), goal.owned - goal.need);
}

TEST_F(Results, FragmentsComeOnlyAFewTimesADay)
{
    MapData map = stage({18}, 300);
    map.ZecterQuality = 3;
    map.Firstdrop = 2001;
    EXPECT_EQ(loot::ShowPlotPrice(map, true).fragments.Num, 0) << "the first clear was for another hero";
    EXPECT_THAT(loot::ShowPlotPrice(map, true).secondHelping(),
                ElementsAre(GoodsInfo(18, 1, 1), GoodsInfo(2017, 1)));
    for (int again = 0; again < 10; ++again)
        loot::ShowPlotPrice(map, true);
    EXPECT_EQ(owned(2017), 3 * map.MaxDropTimes);
}

TEST_F(Results, EachModeHasItsOwnDrops)
{
    EXPECT_THAT(loot::ShowKavroLevelDrop(stage({}, 200), true).drops, IsEmpty());
    EXPECT_THAT(loot::ShowKavroLevelDrop(stage({2017}, 200), true).drops, ElementsAre(GoodsInfo(2017, 3)));
    EXPECT_THAT(loot::ShowDrakmawLevelDrop(stage({}, 0), true).drops, IsEmpty());
    EXPECT_THAT(loot::ShowDrakmawLevelDrop(stage({}, 200), true).drops, ElementsAre(GoodsInfo(2017, 2)));
    loot::ShowPrisonPeice(stage({3001}, 100), true);
    EXPECT_EQ(owned(2017), 6);
    EXPECT_EQ(CardDataManager::Instance().cardList.size(), 1u);

    const int honour = owned(Currencies::Honour);
    loot::ShowPriceTower({}, false);
    loot::ShowPriceTower({}, true);
    EXPECT_EQ(owned(Currencies::Honour), honour + 40);
    ASSERT_EQ(ZecterDataManager::Instance().zecterList.size(), 2u);
    EXPECT_EQ(ZecterDataManager::Instance().zecterList[1]->Quality, 3);
}

TEST_F(Results, CardsAndFragmentsComeAsTheWindowsShowThem)
{
    for (int id = 101; const auto poster = MapDataManager::getMapData(id); ++id) {
        for (const GoodsInfo &card : loot::ShowPrisonPeice(*poster, true).drops)
            EXPECT_EQ(card.Quality, CardDataManager::Instance().cardList.back()->Quality) << id;
        // The poster draws apart from the win.
        for (const int chance : poster->DropThingsProbability)
            EXPECT_EQ(chance % 100, 0) << id;
        EXPECT_EQ(poster->DropDebrisProbability % 100, 0) << id;
    }
    for (const int first : {500, 1301, 1311}) // Kavro's, Forlan's and Pellan's
        for (int id = first; const auto stage = MapDataManager::getMapData(id); ++id)
            EXPECT_THAT(stage->DropThingsID, testing::Contains(stage->DropDebrisID)) << id;
}

TEST_F(Results, TheChaseIsPaidAtItsEndEitherWayAndGivesNoGold)
{
    ResultState::levelType = RewardMode::Chase;
    ItemsManager::Instances().SetItems(Currencies::Diamond, 50);
    const int gold = owned(Currencies::Gold);
    EXPECT_THAT(settleDefeat().drops, IsEmpty());
    win(1);
    EXPECT_EQ(owned(Currencies::Diamond), 10);
    EXPECT_EQ(owned(18), 35);
    EXPECT_EQ(owned(Currencies::Gold), gold);
    EXPECT_EQ(PlayerDataManager::Instance().Player.Exp, 0);
}

TEST_F(Results, WinsAreToldInTheirModesOrder)
{
    std::string told;
    FightTasks::epicMission.listen([&](int kind) { told += "epic" + toText(kind) + " "; });
    FightTasks::pellanMission.listen([&](int kind) { told += "pellan" + toText(kind) + " "; });
    FightTasks::sevenDayTask.listen(
        [&](int kind, int map) { told += "day" + toText(kind) + ":" + toText(map) + " "; });
    FightTasks::heroTask.listen([&](int kind, const auto &heroes) {
        told += (heroes.empty() ? "task" : "team") + toText(kind) + " ";
    });
    using enum RewardMode;
    for (const auto &[mode, expected] : {
             std::pair(Story, "day1:2 pellan7 "),
             {Prison, "epic1 pellan1 day4:0 own task2 team3 "},
             {Vellora, ""},
             {Chase, "own task14 day6:0 "},
             {WorldBoss, "epic6 pellan6 own day8:0 task4 team5 "},
             {Pellan, "own pellan8 "},
             {Spark, "own day9:2 "},
             {RewardMode(40), ""},
         }) {
        told.clear();
        ResultState::levelType = mode;
        ModeHooks::won[mode] = [&](const MapData &) { told += "own "; };
        const LevelMode &row = LevelMode::current();
        if (mode == Prison) // the story's stage drops no cards
            for (const LevelMode::Step &step : row.onWin)
                step(stage({}, 0));
        else
            win(2);
        EXPECT_EQ(told, expected) << int(mode);
    }
}

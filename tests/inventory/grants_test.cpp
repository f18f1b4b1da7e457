/*
 * Checks that granted goods reach the manager that keeps them, and that goods the player already
 * has turn into others. A test hands an id and a count to Grants and then asks the manager
 * concerned what arrived. Further tests cover how reward texts are parsed, how stage drops are
 * merged and which goods are reported to the publisher. The last one takes the line-up and the
 * tutorial records through a restart.
 */
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/tutorial_record.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/core/state.h"
#include "inventory/gear/card_data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/rune_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/role_data_manager.h"
#include "inventory/logs/log_manager.h"
#include "inventory/logs/send_data.h"
#include "inventory/stages/stage_drops.h"
#include "support/game_tables.h"
#include "support/new_run.h"
#include "support/publisher.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::HasSubstr;

TEST(Grants, EachIdReachesItsKeeper)
{
    readGameTables();
    int fuel = 0;
    // An entry in owners receives the goods of its id: the grant of 2 below has to arrive here as
    // a count of 2.
    Grants::owners[100050] = [&](int count) { fuel += count; };
    // The count is 2 and the last argument 3, which becomes the quality of cards and zecters and
    // the stars of the hero. Nothing is expected below for 1999 and 7010; it is enough that the
    // loop gets past them.
    for (const int id : {18, 1001, 3001, 4001, 5003, 5101, 6001, 6501, 100050, 1999, 7010})
        Grants::AddAllData(id, 2, OUTPUTTYPE::不发送, 3);

    EXPECT_EQ(ItemsManager::Instances().GetItems(18), 2);
    EXPECT_EQ(RuneDataManager::Instance().runeList.size(), 2u);
    EXPECT_EQ(CardDataManager::Instance().cardList.at(1)->Quality, 3);
    EXPECT_EQ(GiftDataManager::Instance().giftLsit.size(), 2u);
    EXPECT_EQ(EquipmentDataManager::Instance().equipmentList.size(), 2u);
    EXPECT_EQ(ZecterDataManager::Instance().zecterList.at(1)->Quality, 3);
    EXPECT_TRUE(RoleDataManager::Instance().FindSkin(5101)->isOwn);
    const auto hero = RoleDataManager::Instance().FindRoleInRolelist(5003);
    EXPECT_EQ(std::tuple(hero->isOwn, hero->Level, hero->Quality), std::tuple(true, 2, 3));
    EXPECT_EQ(fuel, 2);

    // The count is the level.
    for (const auto &[id, count, level] : {std::tuple(5004, 0, 1), {5005, 100, 80}}) {
        // A count of 0 still gives level 1, and 100 gives 80, so the level is held between these
        // two.
        Grants::AddAllData(id, count);
        EXPECT_EQ(RoleDataManager::Instance().FindRoleInRolelist(id)->Level, level);
    }
}

TEST(Grants, HeroesThatThePlayerHasComeAsFragments)
{
    readGameTables();
    Grants::AddAllData(5016);
    // This bundle brings hero 5016 once more and 5017 for the first time. The first, already
    // owned, ends as 150 of good 2016, and the second joins with four stars.
    Grants::AddAllData(90008);
    EXPECT_EQ(ItemsManager::Instances().GetItems(2016), 150);
    EXPECT_EQ(RoleDataManager::Instance().FindRoleInRolelist(5017)->Quality, 4);

    // The same hero comes twice in one draw. The first is listed as a hero with level 1 and two
    // stars, the second as 30 of good 2001.
    const std::vector drawn{RoleDataManager::CreateRole(5001, 2, 1), RoleDataManager::CreateRole(5001, 2, 1)};
    EXPECT_THAT(Grants::GetGoodsInfoList(drawn), ElementsAre(GoodsInfo(5001, 1, 2), GoodsInfo(2001, 30)));
    EXPECT_EQ(SendData::GetDebris(5001), 30 + 30);
}

TEST(Grants, WhatThePlayerHasAlreadyComesAsOtherGoods)
{
    readGameTables();
    // The return value is what the player really received, which may differ from what was asked
    // for.
    const auto give = [](const GoodsInfo &goods) { return Grants::give(goods, OUTPUTTYPE::不发送); };
    // In this first round the hero, the skin and the items are new and come unchanged. The same
    // hero and skin given again below turn into 30 of good 2016 and 750 of good 1.
    for (const GoodsInfo &goods : {GoodsInfo(5016, 15, 2), {5102, 1}, {18, 4}})
        EXPECT_EQ(give(goods), goods);
    EXPECT_EQ(give({5016, 15, 2}), GoodsInfo(2016, 30));
    EXPECT_EQ(give({5102, 1}), GoodsInfo(1, 750));
    EXPECT_EQ(ItemsManager::Instances().GetItems(1), 750);
    EXPECT_EQ(ItemsManager::Instances().GetItems(2016), 30);

    constexpr int boxWithSkin = 7002;
    // Together the two boxes add 1000 to the 750 from above: the skin arrives once, and its second
    // coming is paid out.
    Grants::AddAllData(boxWithSkin);
    Grants::AddAllData(boxWithSkin);
    EXPECT_EQ(ItemsManager::Instances().GetItems(1), 750 + 1000);
}

TEST(Grants, ExperienceGathersAtTheHighestLevel)
{
    readGameTables();
    // The amount goes beyond the last level. The level stops at MaxLevel, while the experience
    // left over is kept and not set to zero.
    Grants::SetPlayData(1'000'000'000);
    const PlayerData &player = PlayerDataManager::Instance().Player;
    EXPECT_EQ(player.Level, player.MaxLevel);
    EXPECT_GT(player.Exp, 0);
}

TEST(Grants, RewardTextsAndDropsAreReadAndMerged)
{
    // "5" has no count and "0:10" has the id 0, so both are dropped. A count that can't be read,
    // as in "7:abc", becomes 0, and the third number of "3:4:5" is ignored.
    EXPECT_THAT(GoodsInfo::ParseRewards({"5", "0:10", "7:abc", "3:4:5"}, ':'),
                ElementsAre(GoodsInfo(7, 0, 1), GoodsInfo(3, 4, 1)));
    // The extra 3 of good 5 join its first entry, 2 + 3 = 5. Good 7 has no entry yet and is put in
    // second place with a last value of 0. The later entry for good 5 stays as it is.
    EXPECT_THAT(StageDrops::AddCheckpointItme({{5, 2, 1}, {6, 1, 1}, {5, 1, 1}}, {{5, 3}, {7, 1}}),
                ElementsAre(MapDropThings{5, 5, 1}, MapDropThings{7, 1, 0}, MapDropThings{6, 1, 1},
                            MapDropThings{5, 1, 1}));
}

TEST(Grants, OnlyListedGoodsAreReported)
{
    readGameTables();
    const Publisher publisher;
    // The publisher may have recorded calls by now, so the first report is judged by whether this
    // number grows.
    const size_t before = publisher.android.calls.size();
    LogManager::SendOutputGoods(OUTPUTTYPE::邮件, 5, 3);
    EXPECT_EQ(publisher.android.calls.size(), before);
    LogManager::SendOutputGoods(OUTPUTTYPE::邮件, 2045, 3);
    EXPECT_THAT(publisher.android.calls, testing::Contains(HasSubstr("2045")));
    // The text is compared as it stands, so the order of the fields and the quotes around the
    // value of kAvQuality are part of what must be kept.
    EXPECT_THAT(SendData::GetJsonString(),
                HasSubstr(R"("kAvQuality":"1","honorCurrency":0},"attribute":[{"Level":0,"HP":0,)"));
}

TEST(LineUp, AndTheTutorialsOutliveARestart)
{
    inNewRun([] {
        readGameTables();
        LineUp::ReadToPlayList({5008, -1, -1});
        const auto hero = RoleDataManager::Instance().FindRoleInRolelist(5003);
        // Place 2 is the last of three. Once place 0 is emptied below, this hero stands alone, and
        // the total power must equal his own.
        LineUp::ChangeToPlayList(2, hero);
        LineUp::ChangeToPlayList(3, hero); // there is no such place
        LineUp::ChangeToPlayList(0, nullptr);
        EXPECT_EQ(LineUp::GetTotalPower(), hero->CurrentPower());

        // "torn" has no number and must vanish. Teach18 lies under a key of its own and has to
        // move into this text once it is asked for, after which the old key is gone.
        preferences().setString("7", "FirstCG_2,torn");
        preferences().setInt("Teach18", 1); // as older versions kept it
        EXPECT_EQ(TutorialRecord::GetTutorial("Teach18"), 1);
    });
    inNewRun([] {
        readGameTables();
        // The saved line-up wins over the one passed in, so 5008 doesn't return. The ids keep the
        // empty first place, although ToPlayRole has a hero there.
        LineUp::ReadToPlayList({5008, -1, -1});
        EXPECT_THAT(HubState::ToPlayRoleID, ElementsAre(-1, -1, 5003));
        EXPECT_TRUE(LineUp::ToPlayRole[0]); // somebody has to lead
        EXPECT_EQ(preferences().getString("7"), "FirstCG_2,Teach18_1");
        EXPECT_FALSE(preferences().has("Teach18"));
        EXPECT_FALSE(TutorialRecord::IsCompleteTutorial("TeamTeach"));
    });
}

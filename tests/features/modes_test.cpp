#include "data/clock/periods.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/tables/encryption_tool.h"
#include "data/tables/rows/challenges.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/maps.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/draws.h"
#include "engine/text/delimited.h"
#include "features/modes/chase/chase.h"
#include "features/modes/guard/guard.h"
#include "features/modes/prison/prison.h"
#include "features/modes/tower/tower.h"
#include "features/modes/world_boss/world_boss.h"
#include "inventory/gifts/gift_data_manager.h"
#include "support/gear.h"
#include "support/next_day.h"
#include <gmock/gmock.h>
#include <set>

namespace {
using testing::ElementsAre;
using Tower = FCTDataManager;

class Modes : public testing::Test {
protected:
    Modes()
    {
        readGameTables();
        TimeDataManager::setNowTime(wednesday);
    }
    void later(int seconds) { TimeDataManager::setNowTime(wednesday.addSeconds(seconds)); }
    static ModeTeam::Hero own(int id, int level = 40)
    {
        RoleDataManager::Instance().RoleActivation(id, level, 4);
        return RoleDataManager::Instance().FindRoleInRolelist(id);
    }
    static std::string entry(const char *key) { return SaveDataManager::GetGameArchiveDic(key); }
    static void find(const char *key, const std::string &text)
    {
        SaveDataManager::SaveData(key, text);
        SavedEntry::forgetAll();
    }
    static std::vector<int> idsOf(const Prison &prison)
    {
        std::vector<int> ids;
        for (const auto &poster : prison.PrisonDataList())
            ids.push_back(poster->MapID);
        return ids;
    }

    static constexpr int day = 24 * 3600;
    const DateTime wednesday{2024, 5, 1, 12};
    const Log::Capture quiet;
};

} // namespace

TEST_F(Modes, aWeekEndsWithItsSunday)
{
    for (const int days : {0, 4}) {
        later(days * day);
        EXPECT_EQ(periods::nextWeek(), DateTime(2024, 5, 6));
    }
}

TEST_F(Modes, theGuardPaysEveryChestAndTakesItsEntry)
{
    EXPECT_STREQ(Guard::whyNotStart(), "kqe_305");
    Guard::policeHeroDataList.set({nullptr, own(pim)});
    EXPECT_FALSE(Guard::whyNotStart());
    EXPECT_EQ(MPlayerPrefs::GetString("police"), "1_0");

    Guard::settle({{4001, 2}}, 101);
    EXPECT_EQ(Guard::paidGold, 101);
    EXPECT_EQ(GiftDataManager::Instance().GiftList().size(), 2u);
    EXPECT_STREQ(Guard::whyNotStart(), "pyt_28");
}

TEST_F(Modes, aJumpPastTheFourthVipLevelBringsOneEntry)
{
    Guard::OnVIPUp();
    beginNextDay();
    TimeDataManager::newDay();
    for (const int level : {8, 9}) {
        VipTowerSys::ForceVipLevel(level);
        EXPECT_EQ(Guard::GetRemainTimes(), 2);
    }
}

TEST_F(Modes, postersBeginEasyAndHangForTwoHours)
{
    const Prison prison{101, 107};
    const std::vector<int> first = idsOf(prison);
    EXPECT_THAT(first, testing::AllOf(testing::SizeIs(3), testing::Each(testing::Le(104))));
    later(7199);
    SavedEntry::forgetAll();
    EXPECT_EQ(idsOf(prison), first);

    find("9", "101_102_103," + wednesday.text());
    later(7200);
    Draws::script({3, 0, 0}); // only a poster that was replaced can come again
    EXPECT_THAT(idsOf(prison), ElementsAre(101, 102, 107));
}

TEST_F(Modes, aShortRangeOrADamagedRecordEndsTheDraw)
{
    for (const char *saved : {"", "nonsense", "105_999_107,05/01/2024 12:00:00"}) {
        find("9", saved);
        EXPECT_THAT(idsOf(Prison{106, 120}), ElementsAre(106, 107)) << saved;
    }
    find("9", "");
    EXPECT_THAT(idsOf(Prison{120, 130}), ElementsAre());
}

TEST_F(Modes, aWorldBossAwardIsTakenOnceAndOutlivesTheDay)
{
    WorldBoss::chooseDay(periods::weekdayFromMonday());
    WorldBoss::currentPos = 2;
    EXPECT_STREQ(WorldBoss::takeFirstAward(), "pyt_33");
    WorldBoss::OnSuccess();
    EXPECT_EQ(split(entry("34"), ";")[2], "0_0_0_0_0_0_0_0_1_0_0_0_0_0_0_0_0_0_0_0_0");
    EXPECT_EQ(WorldBoss::remainNum(), 4);

    later(day);
    SavedEntry::forgetAll();
    EXPECT_EQ(WorldBoss::remainNum(), 5);
    EXPECT_FALSE(WorldBoss::takeFirstAward());
    EXPECT_STREQ(WorldBoss::takeFirstAward(), "pyt_34");
}

TEST_F(Modes, aDamagedWorldBossRecordKeepsItsAwardsTaken)
{
    find("34", "x;1;1");
    WorldBoss::chooseDay(0);
    EXPECT_EQ(WorldBoss::remainNum(), 5);
    EXPECT_STREQ(WorldBoss::takeFirstAward(), "pyt_34");
    EXPECT_EQ(preferences().getString("34.damaged"), "x;1;1");
}

TEST_F(Modes, theAirportsOldMissionsMoveOutBeforeTheWorldBossWrites)
{
    const std::string missions = "3_1_5001_0_0_05/01/2024 09:00:00,4_0_0_0_0_";
    find("34", missions);
    WorldBoss::ClearData();
    EXPECT_EQ(entry("42"), missions);
    EXPECT_THAT(entry("34"), testing::StartsWith("5;"));

    find("34", "9_0_0_0_0_"); // the airport has a newer record by now
    WorldBoss::ClearData();
    EXPECT_EQ(entry("42"), missions);
}

TEST_F(Modes, anOldWorldBossSaveKeepsItsFlags)
{
    preferences().setInt("wsv3f2s1d2f13af", 1);
    preferences().setString("sfadjk35d445d", "1");
    preferences().setString("sfapajk35d445d", "1_1");
    WorldBoss::ReadOldData();
    EXPECT_THAT(entry("34"), testing::MatchesRegex("5;1(_0){20};1_1(_0){19};.*;0"));
    EXPECT_FALSE(preferences().has("sfadjk35d445d"));
}

TEST_F(Modes, aWinnerInASkinRestsButMayHelp)
{
    RoleDataManager &roles = RoleDataManager::Instance();
    roles.BuySkin(*own(5020), 1);
    roles.ChangeSkin(*roles.FindRoleInRolelist(5020), 1);
    const auto dressed = roles.FindRoleInRolelist(5020);
    ASSERT_EQ(dressed->RoleID, 5117);

    WorldBossTeam::useRoleId.set({dressed, own(pim), own(5002)});
    EXPECT_STREQ(WorldBossTeam::toggleHelper(dressed), "pyt_113");
    WorldBossTeam::OnSuccess();
    EXPECT_EQ(MPlayerPrefs::GetString("worldB"), "5020_5001_5002");
    EXPECT_STREQ(WorldBossTeam::whyNotFight(*dressed), "pyt_114");
    WorldBossTeam::clearPicks();
    EXPECT_FALSE(WorldBossTeam::toggleHelper(dressed));
    for (const auto &[level, skill] : {std::pair(59, 131), {79, 132}, {80, 133}}) {
        dressed->Level = level;
        EXPECT_EQ(WorldBossTeam::GetHelpSkillData().at(0)->ID, skill);
    }

    Tower::RoleChosen.set({dressed});
    Tower::CompleteLevel();
    EXPECT_EQ(Tower::getRoleCanBeUsed().size(), 2u);
}

TEST_F(Modes, aFreshTowerHasOneOpenFloorAndNoHeroSpecialTwice)
{
    std::set<int> special;
    for (int floor = 0; floor < Tower::TotalLevels; ++floor)
        for (const int id : Tower::CreateFCTData(floor).SpecialRoles)
            special.insert(id);
    EXPECT_EQ(special.size(), 24u);
    EXPECT_EQ(Tower::GetOpenLevel(), 1);

    RoleDataManager::Instance().roleList.resize(2);
    later(day);
    EXPECT_EQ(Tower::CreateFCTData(7).SpecialRoles.size(), 2u);
}

TEST_F(Modes, aTowerWinPastMidnightKeepsItsZectersAndCountsForTheNewDay)
{
    find("17", "5001_5002_5050,True_True_1+broken;" + wednesday.text() + ";5003");
    EXPECT_EQ(Tower::GetUnPassedLevel(), 1);
    own(5003);
    Tower::RoleChosen.set({own(5004, 60), own(pim), own(5002, 50)});
    EXPECT_THAT(Tower::getRoleCanBeUsed(),
                ElementsAre(Tower::RoleChosen.heroes()[2], Tower::RoleChosen.heroes()[1],
                            Tower::RoleChosen.heroes()[0]));
    Tower::setOut();

    later(day);
    EXPECT_EQ(Tower::getDropZecter().size(), 2u);
    Tower::CompleteLevel();
    SavedEntry::forgetAll();
    EXPECT_EQ(Tower::CreateFCTData(0).EnterTimes, 1);
    EXPECT_THAT(entry("17"), testing::EndsWith(";5004_5001_5002"));
}

TEST_F(Modes, anOldTowerSaveIsTakenOver)
{
    const std::string floor = R"([{"SpecialRoles":[5001],"isOpen":true,"isPassed":true,"EnterTimes":1}])";
    preferences().setString("PyrellecrestTowerSaving", EncryptionTool::Encrypt(floor));
    preferences().setString("RoleUsed", EncryptionTool::Encrypt("[5002]"));
    preferences().setString("FCT_CURRENTDATA", toText(wednesday.dayOfYear()));
    EXPECT_EQ(Tower::GetOpenLevel(), 2);
    EXPECT_THAT(entry("17"), testing::MatchesRegex("5001,1_1_1.*;5002"));
    EXPECT_FALSE(preferences().has("RoleUsed"));
}

TEST_F(Modes, aChaseWalksItsSequenceAndThenDrawsAnother)
{
    find("12", wednesday.text() + ",1,33_7_0_0_0,1_2_-1_-1_-1,1,,0");
    const int number = DataManager::battleTownRollInfo[0]->Times[33];
    const float rate = Chase::ratesOf(0).Rate.at(size_t(number - 1));
    EXPECT_EQ(Chase::GetCTDropThings(0).at(0), GoodsInfo(Currencies::Gold, int(2000 * rate)));

    Draws::script({5500}); // the second sequence by the later weights, the first by those of the first win
    Chase::isFirstWin = true;
    EXPECT_EQ(Chase::GetCTDropThings(0).back(), GoodsInfo(26, 5));
    EXPECT_EQ(entry("12"), wednesday.text() + ",1,1_7_0_0_0,2_2_-1_-1_-1,1,,0");
}

TEST_F(Modes, aChaseWonPastMidnightIsTheNewDaysFirstWin)
{
    for (const auto &[seconds, isFirst] : {std::pair(0, true), {0, false}, {day, true}}) {
        Chase::borrow(*DataManager::battleHeroInfo[0]);
        later(seconds);
        Chase::OnSuccess();
        EXPECT_EQ(Chase::isFirstWin, isFirst);
    }
}

TEST_F(Modes, aVipLevelGivesBackADayOfChasesWithoutAWin)
{
    const BattleHero &hero = *DataManager::battleHeroInfo[0];
    EXPECT_EQ(Chase::borrow(hero)->HP, hero.HP);
    Chase::OnFail();
    EXPECT_TRUE(Chase::isUsed(hero));
    Chase::UpdateRemainTodayCount();
    EXPECT_EQ(Chase::GetTodayRemainCount(), 3);
    EXPECT_FALSE(Chase::isUsed(hero));

    Chase::OnSuccess();
    Chase::UpdateRemainTodayCount();
    EXPECT_EQ(Chase::GetTodayRemainCount(), 2);
    later(day);
    EXPECT_EQ(Chase::GetTodayRemainCount(), 3);
}

/*
 * Checks the daily features by acting on their static managers and reading back counters, goods
 * and saved text. The Daily fixture loads the game tables, and comeBackOn sets the clock and drops
 * the entries held in memory, so the next read has to come from the save. Tests use this to play a
 * restart or a visit on another day. The Mail suite scripts the publisher and runs the same claims
 * against seven kinds of server answer.
 */
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "data/save/saved.h"
#include "data/tables/rows/events.h"
#include "engine/store/preferences.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "features/daily/achievements/deeds.h"
#include "features/daily/mail/mail_system.h"
#include "features/daily/medal/medal_data_manager.h"
#include "features/daily/medal/medal_rows.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "features/daily/welfare/sign_in.h"
#include "features/daily/welfare/welfare.h"
#include "framework/core/event_center.h"
#include "inventory/items_manager.h"
#include "inventory/pay.h"
#include "sdk/pay/pay_config.h"
#include "support/game_tables.h"
#include "support/publisher.h"
#include "support/window_screen.h"
#include <gtest/gtest.h>
#include <set>

namespace daily_test {
using Achievements = AchievementDataManager;
using Medals = MedalDataManager;
using Week = SevenDayDataManager;

struct Daily : testing::Test {
    Publisher publisher;
    WindowScreen screen;

    Daily()
    {
        readGameTables();
        LPaymentConfigManager::Initialize();
        comeBackOn(DateTime(2024, 1, 5, 8));
    }
    static void comeBackOn(DateTime day)
    {
        TimeDataManager::setNowTime(day);
        SavedEntry::forgetAll();
    }
    static int owned(int item) { return ItemsManager::Instances().GetItems(item); }
    static void wait(int seconds)
    {
        for (int frame = 0; frame < seconds * 10; ++frame)
            Loop::frame(0.1f);
    }
};

TEST_F(Daily, goalsOfTheDayAddUpToTheirOwnAchievementAndOpenAgain)
{
    for (int i = 0; i < 5; ++i)
        Achievements::CountStoryMode();
    Achievements::CountFinishFCTowerTimes();
    Achievements::CountFinishPrisionTimes();
    Achievements::CountEquipmentLevelUpTimes(2);
    Achievements::CheckMissionAchievement();
    EXPECT_EQ(Achievements::counters().CurrentDailyAchievementCount, 3);

    // This third equipment level takes the reached achievements from 3 to 5: it completes its own
    // goal and, with that, the achievement that counts the day's goals.
    Achievements::CountEquipmentLevelUpTimes(1);
    Achievements::CheckMissionAchievement();
    EXPECT_EQ(std::ranges::count(Achievements::ScreenAchieveList(1), true, &Achievement::isReached), 5);

    Achievements::ClearData();
    EXPECT_FALSE(Achievements::CheckAch(false, 1));
    EXPECT_EQ(Achievements::counters().timesOf(Deed::Story).total, 5);
}

TEST_F(Daily, countersOfAnOlderVersionAreTakenOver)
{
    preferences().setString("ACH_CURRENTDATA", "4");
    preferences().setInt("WinPVPTimesTotal", 7);
    preferences().setInt("WinPVPTimesToday", 2);
    // The first read takes the old keys over: the total of 7 is kept, but today's 2 is dropped.
    EXPECT_EQ(Achievements::counters().WinPVPTimesToday, 0);
    // The date and time take 19 characters, so substr(19) starts at the first separator; 7 is the
    // sixth number after it.
    EXPECT_THAT(SaveDataManager::GetGameArchiveDic("16").substr(19),
                testing::AllOf(testing::StartsWith("_0_0_0_0_0_7_0_0_0_0_0_0_0_0_0_0_0_False_0"),
                               testing::EndsWith(";0_0_0_0_0;0_0_0_0_0;0_0_0_0_0;0_0_0_0_0")));
    EXPECT_FALSE(SaveDataManager::HasKey("ACH_CURRENTDATA"));
}

TEST_F(Daily, countsStayWhereEverySaveHasThem)
{
    // Each number equals its place after the date, so a field read from the wrong place shows at
    // once. RuneQualityNumber comes from the second group, 0_2_0_0_0, where index 1 holds 2.
    const auto record = AchievementRecord::Parse(
        "01/05/2024 08:00:00_1_2_3_4_5_6_7_8_9_10_11_12_13_14_15_16_17_True_5010;1_0_0_0_0;0_2_0_0_0");
    ASSERT_TRUE(record);
    EXPECT_EQ(record->CurrentDailyAchievementCount, 1);
    EXPECT_EQ(record->EquipmentNumber, 12);
    EXPECT_EQ(record->ZecterNumber, 17);
    EXPECT_TRUE(record->endJoureny);
    EXPECT_EQ(record->selectRoleId, 5010);
    EXPECT_EQ(record->timesOf(Deed::Tower).today, 11);
    EXPECT_EQ(record->timesOf(Deed::EquipmentLevels).total, 13);
    EXPECT_EQ(record->RuneQualityNumber[1], 2);
}

TEST_F(Daily, aDeedThatOlderSavesDoNotKnowIsKeptToo)
{
    Achievements::ClearData(); // the first day begins
    Achievements::countDeed(Deed::Guard, 2);
    // An hour later on the same day, today's 2 comes back from the save; on the next date it falls
    // to 0 and only the total keeps 2.
    comeBackOn(DateTime(2024, 1, 5, 9));
    EXPECT_EQ(Achievements::counters().timesOf(Deed::Guard).today, 2);
    comeBackOn(DateTime(2024, 1, 6, 9));
    EXPECT_EQ(Achievements::counters().timesOf(Deed::Guard).today, 0);
    EXPECT_EQ(Achievements::counters().timesOf(Deed::Guard).total, 2);
}

TEST_F(Daily, everyDeedThatARowAsksForIsKnown)
{
    for (const auto &row : Achievements::getAchievementList()) {
        const bool isOfTheDay = row->MissionTag == Achievements::dailyTag;
        if (row->MissionType != int(AchievementType::level) || !row->LevelType)
            continue;
        EXPECT_TRUE(Deed::of(row->LevelType)) << row->ID;
        EXPECT_TRUE(!isOfTheDay || row->LevelType != Deed::Guard) << row->ID;
        EXPECT_GT(Achievements::progressOf(*row).target, 0) << row->ID;
    }
}

TEST_F(Daily, aDeedCountsForTheJourneysCurrentStepAlone)
{
    Achievements::FinishIntensify(Achievements::Strengthen);
    for (const auto &step : Achievements::getHeroJourneyList())
        EXPECT_EQ(step->intensifyTimes, 0) << step->ID;
    Achievements::CheckHeroJourney();
    EXPECT_FALSE(Achievements::claimStep());

    Achievements::FinishLevel(Deed::Story, 1);
    Achievements::CheckHeroJourney();
    constexpr int chip = 4;
    const int before = owned(chip);
    // One claim pays 5 chips and moves on to step 102, which is not yet met, so the second claim
    // fails.
    EXPECT_TRUE(Achievements::claimStep());
    EXPECT_FALSE(Achievements::claimStep());
    EXPECT_EQ(owned(chip) - before, 5);
    EXPECT_EQ(Achievements::getCurrentHeroJourney()->ID, 102);
}

TEST_F(Daily, theWeekGoesOnFromItsSave)
{
    // With the clock on January 5, a start on January 3 makes this day 3 and one on December 30
    // makes it day 7. December 29 would give day 8, so the week is over, written here as 0. A 0 in
    // the second field sets the date aside. A date still ahead falls back on the first field, 4,
    // and an unreadable one on day 1.
    for (const auto &[saved, day] : {std::pair("1-1-01/03/2024--", 3),
                                     {"1-0-01/03/2024--", 1},
                                     {"1-1-12/30/2023--", 7},
                                     {"1-1-12/29/2023--", 0},
                                     {"4-1-02/01/2024--", 4},
                                     {"x-1-soon--", 1},
                                     {"nonsense", 1}}) {
        MPlayerPrefs::SetString("SevenDaySaveData", saved);
        SavedEntry::forgetAll();
        EXPECT_EQ(Week::ActivityInTime() ? Week::CurDay() : 0, day) << saved;
    }
    const int target = Week::GetTasks(1)[1]->Target;
    // Day 1's task stands one short of its target, takes the next 5 whole to reach target + 4,
    // then ignores the last 5. Day 2's task takes all three: target - 1 + 5 + 5 = target + 9.
    Week::CompleteConsumeTask(Currencies::Gold, target - 1);
    Week::CompleteConsumeTask(Currencies::Gold, 5);
    Week::CompleteConsumeTask(Currencies::Gold, 5);
    SavedEntry::forgetAll();
    EXPECT_EQ(Week::GetTasks(1)[1]->CompleteTimes, target + 4);
    EXPECT_EQ(Week::GetTasks(2)[1]->CompleteTimes, target + 9);
}

TEST_F(Daily, aMonthHasTwentyOneClaimsWhateverTheGaps)
{
    for (int day = 1; day <= 31; ++day) {
        comeBackOn(DateTime(2024, 1, day, 12));
        const int before = MonthSignIn::gotNum();
        // Days 5, 10 and so on to 30 are missed, which leaves 25 visits for 21 claims.
        if (day % 5 == 0)
            continue;
        MonthSignIn::claim();
        MonthSignIn::claimAfterVideo();
        EXPECT_EQ(MonthSignIn::gotNum(), std::min(before + 1, 21)) << day;
    }
    EXPECT_EQ(MonthSignIn::gotNum(), 21);

    comeBackOn(DateTime(2024, 2, 1));
    // January ended at 21 claims, yet February's first claim pays again: 30000 gold at vip level
    // 2.
    PlayerDataManager::Instance().SaveVipLevel(2, true);
    const int gold = owned(Currencies::Gold);
    MonthSignIn::claim();
    EXPECT_EQ(owned(Currencies::Gold) - gold, 30000);
}

TEST_F(Daily, theSevenSignInsRunIntoTheNewYearAndThenEnd)
{
    const int gold = owned(Currencies::Gold);
    for (int visit = 1; visit <= 9; ++visit) {
        comeBackOn(DateTime(2023, 12, 26).addDays(2 * visit));
        WeekSignIn::claim();
        SavedEntry::forgetAll();
        // With the entry dropped, this claim sees only the save and must still find the day taken.
        WeekSignIn::claim();
        EXPECT_EQ(WeekSignIn::claimedDays(), std::min(visit, 7));
    }
    EXPECT_EQ(owned(Currencies::Gold) - gold, 100000);
    EXPECT_EQ(owned(14), 1);
}

TEST_F(Daily, theWeekKeepsItsClaimsFromItsFirstDayToItsLast)
{
    // The week begins at 23:00, yet days turn with the date: day 1 lasts a single hour, and the
    // end is midnight on January 4, not 23:00.
    const DateTime first(2023, 12, 28, 23);
    for (int day = 1; day <= Week::days; ++day) {
        comeBackOn(first.addDays(day - 1));
        // Called on each visit, this must not move the start, or CurDay would stay at 1.
        Week::SetFirstEnter();
        ASSERT_EQ(Week::CurDay(), day);
        EXPECT_EQ(Week::activityEndTime(), DateTime(2024, 1, 4));
        for (int earlier = 1; earlier <= Week::days; ++earlier)
            EXPECT_EQ(Week::GetTasks(earlier)[0]->IsReceived, earlier < day);
        Week::ReceiveTaskRewards({Week::GetTasks(day)[0]});
    }
    comeBackOn(DateTime(2024, 1, 4));
    EXPECT_FALSE(Week::ActivityInTime());
}

TEST_F(Daily, medalTasksHaveWeeklyLimitsAndPurchasesNone)
{
    Medals::InitMedalTaskEvent();
    Medals::SetType(1);
    for (int i = 0; i < 25; ++i)
        EventCenter::Broadcast("StoryCopy");
    EXPECT_EQ(Medals::season().hadReceivedExp, 200);
    Medals::AddMedalExp(5000, true);
    EXPECT_EQ(Medals::season().hadReceivedExp, 1200);

    // With false the weekly limit does not apply. The million carries the level to 50, and the
    // experience stops at what the next reward asks for.
    Medals::AddMedalExp(1'000'000, false);
    EXPECT_EQ(Medals::season().playerMedalLevel, 50);
    EXPECT_EQ(Medals::season().playerMedalExp, Medals::playerNextMedalReward()->exp);
    Medals::ReceiveAllReword();
    SavedEntry::forgetAll();
    EXPECT_FALSE(Medals::hasBonusNotReceive());
    EXPECT_EQ(Medals::milestoneAfter(3), 49);
}

TEST_F(Daily, eachMedalTaskAsksForADeedOfItsOwn) // it counts for the first task alone
{
    std::set<const MedalTaskEventKey *> deeds;
    // The set compares addresses, so two tasks that return the same key object collide and the
    // second insert reports false.
    for (const auto &task : MedalTables::tasks)
        EXPECT_TRUE(deeds.insert(&task->GetEventKey()).second) << "task " << task->id;
}

TEST_F(Daily, theSuperMedalDoesNotReadBackAsBothMedals)
{
    const auto season =
        MedalRecord::AnalysisMedalSaveString("2,15,False,True,0,1,01/05/2024 08:30:00,1>2-2>0,1>1-2>7,3");
    EXPECT_EQ(season.value().received(1), MedalRecord::Both);
    EXPECT_FALSE(season->normalAdvance);
    EXPECT_EQ(season->MedalActivityPhaseIndex, 3);
}

TEST_F(Daily, aMedalThatComesBeforeItsSeasonIsKept)
{
    // The medal and 200 experience arrive before SetType picks a season, and they must survive
    // both the reload and that choice.
    Medals::NormalAdvance();
    Medals::AddMedalExp(200, false);
    SavedEntry::forgetAll();
    Medals::SetType(2);
    EXPECT_TRUE(Medals::season().normalAdvance);
    EXPECT_EQ(Medals::season().playerMedalLevel, 2);
    EXPECT_EQ(owned(22), 5);
}

// Of these six entries three are listed: the title without a number after an underscore, the id of
// two numbers and the bare 7 are left out. The negative amount makes a letter nobody can read, but
// it is still counted.
static const std::string post = R"({"mail":[
    {"id":1,"title":"A_1","content":"","type":2,"value":"{\"data\":[\"1_1_100\"]}","icon":""},
    {"id":2,"title":"B_2","content":"","type":"12","value":"{\"data\":{\"3\":2}}","icon":""},
    {"id":3,"title":"Unreadable_3","content":"","type":2,"value":"{\"data\":[\"1_1_-5\"]}","icon":""},
    {"id":4,"title":"No date","content":"","type":1,"value":"","icon":""},
    {"id":"1|2","title":"Two ids_4","content":"","type":1,"value":"","icon":""}, 7]})";

TEST_F(Daily, makeUpMailShowsWhatItGrants)
{
    const std::string value = R"({"data":{"32":1,"35":1}})";
    const daily::Goods shown = MailSystem::AnalyStrData(value, false);
    ASSERT_EQ(shown, (daily::Goods{{15, 1}, {8, 80}, {1, 300}}));
    const int before = owned(8);
    // false only lists the goods; true also puts them in the inventory, here 80 of item 8.
    MailSystem::AnalyStrData(value, true);
    EXPECT_EQ(owned(8) - before, 80);
}

TEST_F(Daily, aLetterWaitsWhileItsGoodsAreOnlyAName)
{
    for (const auto &[id, comes] : {std::pair("1", true), {"960", false}, {"90009", false}}) {
        MailInfo letter;
        letter.mailType = int(MAIL_TYPE::奖励);
        letter.mailValue = R"({"data":["1_)" + std::string(id) + R"(_1"]})";
        EXPECT_EQ(letter.canClaim(), comes) << id;
    }
}

TEST_F(Daily, experienceAmongTheGoodsIsThePlayers)
{
    daily::grant({{daily::playerExp, 50}}, OUTPUTTYPE::邮件);
    EXPECT_EQ(PlayerDataManager::Instance().Player.Exp, 50);
}

struct Mail : Daily, testing::WithParamInterface<const char *> {};

TEST_P(Mail, givesEachRewardOnceHoweverTheServerAnswers)
{
    const int before = owned(Currencies::Diamond);
    MailSystem::GetSeverMailList(post);
    ASSERT_EQ(MailSystem::GetTotalMailNum(), 3);
    ASSERT_TRUE(publisher.android.script(GetParam()));
    // The same letter is asked for twice, then all letters, and the list arrives again while
    // requests may still be open. None of this may pay a second time.
    MailSystem::GetAward(nullptr, "1");
    MailSystem::GetAward(nullptr, "1");
    MailSystem::GetAward(nullptr, std::nullopt);
    MailSystem::GetSeverMailList(post);
    wait(60);

    // The server now answers normally, so claims left open by the earlier answers can be settled.
    publisher.android.script("normal delMailT");
    MailSystem::GetSeverMailList(post);
    MailSystem::settleRequests();
    wait(1);
    MailSystem::ReadMail("all");
    MailSystem::clearRead();
    MailSystem::GetAward(nullptr, std::nullopt);
    wait(1);
    // Letter 1 pays 100 and letter 2 turns its 2 into 2 * 96, so each kind of answer must end at
    // 292.
    EXPECT_EQ(owned(Currencies::Diamond) - before, 100 + 2 * 96);
    EXPECT_EQ(MailSystem::GetTotalMailNum(), 0); // also what nobody can read
}

INSTANTIATE_TEST_SUITE_P(Answers, Mail,
                         testing::Values("normal delMailT", "twice delMailT", "never delMailT",
                                         "late delMailT 5", "late delMailT 20",
                                         R"(answer delMailT {"status":0})", "answer delMailT garbled"));
}

/*
 * Loads the home base from save text, moves the clock and checks what the elapsed time has
 * produced. hometownFrom is the usual way in: it fixes the time, stores the text, drops the
 * entries in memory and lets the home catch up, so each call replaces the state of the one before.
 * Airport missions are read from an entry of their own and judged by the clock at the moment of
 * reading.
 */
#include "data/clock/time_data_manager.h"
#include "data/save/save_data_manager.h"
#include "features/hometown/airport_missions.h"
#include "features/hometown/hometown_data_manager.h"
#include "features/modes/world_boss/world_boss.h"
#include <gtest/gtest.h>

static HometownDataManager &hometownFrom(const std::string &save)
{
    // The clock comes first because catchUp works from it; a save without start times then counts
    // from eight on January 5.
    TimeDataManager::setNowTime(DateTime(2030, 1, 5, 8));
    SaveDataManager::SaveData(HometownDataManager::HOME_DATA, save);
    SavedEntry::forgetAll();
    HometownDataManager::Instance().catchUp();
    return HometownDataManager::Instance();
}

static const std::string bareHometown = "True|0|0|1|0|0|0|0|0|0|0|0|0|0|0";

TEST(Hometown, aSaveComesBackAsItWas)
{
    const std::string slots = "6_0_4_False_0_0_False_0+0+0+0_0+0+0+0";
    const std::string save =
        "True|1_37.5_900|7|2+1|0+1|2_1_1_900_600|" + slots + "|" + slots + "|" + slots +
        "|3_12_False_2_3_0_540_False_0_0_0_0_0_0|0|0|4_4_True_900|0|5_12_0.85_540_5012+5020";
    EXPECT_EQ(HomeDataToString::StringToData(save).ToString(), save);
}

TEST(Hometown, aDamagedSaveKeepsWhatIsSoundAndStrandsNoHero)
{
    // The decimal comma reads as 12.5, and a building level that cannot be used comes back as 1
    // while the 5 beside it stands. Hero 5012 in the last field must not stay taken.
    auto &home = hometownFrom("True|1_12,5_0|120|5+x+99|7|9_1|6_0|0|0|0|0|0|0|0|5_1_1_60_5012");
    EXPECT_NEAR(home.FuelPool().value, 12.5, 0.2);
    EXPECT_EQ(home.TotalFuel(), 120);
    EXPECT_EQ(home.GetHomeBuildingData(HomeBuildingType::指挥塔).level, 5);
    EXPECT_EQ(home.GetHomeBuildingData(HomeBuildingType::核心舱).level, 1);
    EXPECT_TRUE(home.GetUnselectRoles().empty());
}

TEST(Hometown, timeAwayGivesWhatTheTablesSay)
{
    struct Case {
        int hours, fuel, crates;
    };
    // Fuel grows by 240 an hour and stops at 600, so 2 hours give 480 but a year gives no more
    // than 24 hours do. Crates stop at 4, and a clock set back gives nothing.
    for (const Case &away : {Case{-5, 0, 0}, {1, 240, 1}, {2, 480, 2}, {24, 600, 4}, {365 * 24, 600, 4}}) {
        auto &home = hometownFrom(bareHometown);
        TimeDataManager::setNowTime(DateTime(2030, 1, 5, 8).addSeconds(away.hours * 3600));
        home.catchUp();
        EXPECT_NEAR(home.FuelPool().value, away.fuel, 0.2) << away.hours;
        // An itemId of 0 marks an empty place, so 4 less the zeros is the number of crates.
        EXPECT_EQ(4 - std::ranges::count(home.GetBuildCCReward().itemId, 0), away.crates) << away.hours;
    }
}

TEST(Hometown, itTellsOnceWhereGoodsWaitAndWhereTheyAreGone)
{
    std::string heard;
    HometownDataManager::showIconEvent.listen(
        [&](HomeBuildingType type) { heard += "+" + std::to_string(int(type)); });
    HometownDataManager::hideIconEvent.listen(
        [&](HomeBuildingType type) { heard += "-" + std::to_string(int(type)); });
    auto &home = hometownFrom(bareHometown);
    TimeDataManager::setNowTime(DateTime(2030, 1, 5, 10));
    home.catchUp();
    // A second catchUp at the same time must not announce the goods again.
    home.catchUp();
    EXPECT_EQ(heard, "+1");
    hometownFrom(bareHometown);
    EXPECT_EQ(heard, "+1-1");
}

TEST(Hometown, aMissionIsDoneOnceADay)
{
    using enum MISSION_STATE_ENUM;
    const auto stateOn = [](DateTime day) {
        TimeDataManager::setNowTime(day);
        return AirportMissions::missions().at(0).state;
    };
    SaveDataManager::SaveData("42", "3_0_0_0_0_01/05/2030 08:00:00");
    // The pass still holds at 23:00 of its day and ends with the date at midnight.
    EXPECT_EQ(stateOn({2030, 1, 5, 23}), 通过3);
    EXPECT_EQ(stateOn({2030, 1, 6}), 未开始0);
}

TEST(Hometown, nobodyWaitsForTheDateOfAClockThatWasAhead)
{
    auto &home = hometownFrom("True|1_0_2051222400|0|1|0|0|0|0|0|0|0|0|0|0|0"); // of 2035
    TimeDataManager::setNowTime(DateTime(2030, 1, 5, 9));
    home.catchUp();
    // Had the start in 2035 been kept, the pool would stay empty for years; counted from eight,
    // one hour gives 240.
    EXPECT_NEAR(home.FuelPool().value, 240, 0.2);

    const std::string ahead = std::to_string(DateTime(2035, 1, 5).toUnix());
    const std::string run = "6_1_4_False_" + ahead + "_7200_False_0+0+0+0_0+0+0+0";
    hometownFrom("True|0|0|9|0|2_1_1_" + ahead + "_7200|0|" + run + "|" + run + "|3_1_False_1_1_" + ahead +
                 "_7200_False_0_0_0_0_0_0|0|0|0|0|0");
    TimeDataManager::setNowTime(DateTime(2030, 1, 5, 9));
    home.catchUp();
    const std::vector<const hometown::Timed *> work = {
        home.HaveAdvanceTaskWithReturn(HomeBuildingType::指挥塔),
        home.GetAirPortTask(HomeBuildingType::第一空港, 1), &home.GetBuildSFReward(),
        &home.GetBuildRCRewardForId(1)};
    for (const hometown::Timed *each : work) // which began at eight
        EXPECT_NEAR(each->secondsLeft(), 3600, 2);

    SaveDataManager::SaveData("42", "1_66_5012_0_0_01/05/2035 08:00:00,3_0_0_0_0_01/05/2035 08:00:00");
    EXPECT_EQ(AirportMissions::missions().at(0).state, MISSION_STATE_ENUM::进行中1); // from now on
    TimeDataManager::setNowTime(DateTime(2030, 1, 6, 9));
    EXPECT_EQ(AirportMissions::missions().at(0).state, MISSION_STATE_ENUM::完成2);
    EXPECT_EQ(AirportMissions::missions().at(1).state, MISSION_STATE_ENUM::未开始0);
}

TEST(Hometown, fuelThatComesBeforeTheFirstVisitLeavesTheTutorial)
{
    auto &home = hometownFrom("");
    // Adding fuel writes a save, but only StartHomeTeach may mark the tutorial as begun.
    home.SetTotalFuel(50);
    SavedEntry::forgetAll();
    EXPECT_TRUE(home.homeTeach());
    home.StartHomeTeach();
    SavedEntry::forgetAll();
    EXPECT_FALSE(home.homeTeach());
}

TEST(Hometown, oldMissionsOutliveTheWorldBossWhoSharedTheirEntry)
{
    hometownFrom(bareHometown);
    // The mission text is stored under the boss's key, and clearing the boss must not erase it;
    // the boss for its part must not read used tries from it.
    SaveDataManager::SaveData(WorldBoss::SAVE_WB_DATA, "1_66_5012_0_0_01/05/2030 07:59:00");
    SavedEntry::forgetAll();
    WorldBoss::ClearData();
    ASSERT_FALSE(AirportMissions::missions().empty());
    EXPECT_EQ(AirportMissions::missions()[0].prob, 66);
    EXPECT_EQ(WorldBoss::remainNum(), WorldBoss::triesADay);
}

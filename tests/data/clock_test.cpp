/*
 * Checks the game's clock and what depends on it: daily and weekly resets, waits, counters, play
 * time and sums paid. Game time moves in frames through pass(), while Clock::set() moves the
 * device's clock, so a test can let the two drift apart. play() acts out one start of the game and
 * collects in resets which listeners ran. Saved preferences last from one such run to the next,
 * but resets and timesSet begin empty in each, so the order of the runs within a test matters.
 */
#include "data/clock/clock_rules.h"
#include "data/clock/daily.h"
#include "data/clock/ended_records.h"
#include "data/clock/pay_sum_data_manager.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/web/http.h"
#include "framework/notice/tips_window.h"
#include "sdk/domestic/l_qorvane.h"
#include "support/new_run.h"

namespace {

std::string resets; // which ran, in order
int timesSet = 0;

void pass(int seconds)
{
    // Each frame lasts a whole second, which keeps hours of play cheap. A test that needs finer
    // steps calls Loop::frame itself.
    for (int i = 0; i < seconds; ++i)
        Loop::frame(1);
}

// A run of the game at that time of the server. A day begins in its first frame.
void play(const char *time, const std::function<void()> &part)
{
    inNewRun([&] {
        const Log::Capture quiet;
        TimeDataManager::ClearData.add([] { resets += "day "; });
        // This listener fails between two others. That "more" still shows up in resets proves that
        // one failure does not stop the rest.
        TimeDataManager::ClearData.add([] { throw std::runtime_error("a feature fails"); });
        TimeDataManager::ClearData.add([] { resets += "more "; });
        TimeDataManager::ClearDataEveryWeek.add([] { resets += "week "; });
        TimeDataManager::timeSet.listen([] { ++timesSet; });
        // Resets need both the time and the tables. First the tables are there without a time,
        // then a time without the tables, and neither may start a day.
        DataManager::LoadOver = true;
        TimeDataManager::Instance();
        pass(5);
        EXPECT_EQ(resets, ""); // nothing before the time is known
        DataManager::LoadOver = false;
        TimeDataManager::setNowTime(*DateTime::parse(time));
        pass(5);
        EXPECT_EQ(resets, ""); // nor before the tables are read
        EXPECT_EQ(timesSet, 0);
        DataManager::LoadOver = true;
        // With the tables read, the time is told a second time. No announcement went out before,
        // and now the count has to be 2.
        TimeDataManager::setNowTime(*DateTime::parse(time));
        pass(1);
        EXPECT_EQ(timesSet, 2);
        part();
    });
}

void expectResets(const char *time, const char *expected)
{
    play(time, [&] { EXPECT_EQ(resets, expected) << time; });
}

} // namespace

TEST(ClockTest, followsTheDeviceUntilItIsSetAndThenRunsByItself)
{
    Clock::set(DateTime(2024, 1, 5, 8, 0, 0).toUnix());
    EXPECT_EQ(TimeDataManager::NowTime().text(), "01/05/2024 08:00:00");
    // The device jumps ahead by weeks, but the clock has already been read once and goes on from
    // there, 5 frames making 5 seconds.
    Clock::set(DateTime(2024, 2, 1).toUnix()); // what the player does to it later changes nothing
    pass(5);
    EXPECT_EQ(TimeDataManager::NowTime().text(), "01/05/2024 08:00:05");
    EXPECT_FALSE(TimeDataManager::isServerTime);
    TimeDataManager::setNowTime({2024, 1, 6, 23, 0, 0});
    EXPECT_TRUE(TimeDataManager::isServerTime);
    Clock::set(0);
    // A stopped game does not stop the clock: 90 seconds of real time lead from 23:00:00 to
    // 23:01:30. The device's clock, set to 0, has no say either.
    Time::scale = 0;
    pass(90);
    EXPECT_EQ(TimeDataManager::NowTime().text(), "01/06/2024 23:01:30");
    EXPECT_EQ(TimeDataManager::TodayEndTime().text(), "01/06/2024 23:59:59");
    EXPECT_EQ(TimeDataManager::GetNowTime(TimeData::DayOfWeek), 6);
    // No part of a date has the number 8, and -1 is the answer to that.
    EXPECT_EQ(TimeDataManager::GetNowTime(TimeData(8)), -1);
}

TEST(ClockTest, resetsEachDayOnceAndEachWeekOnItsFirstDay)
{
    expectResets("01/03/2024 10:00:00", "week day more "); // a Wednesday, and the first run
    expectResets("01/03/2024 23:00:00", "");
    // A Friday in the same week as the first run, so the day changes and the week does not.
    expectResets("01/05/2024 10:00:00", "day more ");
    expectResets("01/08/2024 10:00:00", "week day more "); // Monday
    expectResets("01/15/2024 10:00:00", "week day more ");
    expectResets("01/25/2024 10:00:00", "week day more "); // the player skipped the Monday
    play("01/28/2024 23:59:50", [] {
        EXPECT_EQ(resets, "day more ");
        // Counted are the days after the first one: the 5th, 8th, 15th, 25th and 28th make five.
        EXPECT_EQ(TimeDataManager::GetTotalGameDay(), 5);
        preferences().handOver(); // a save from the cloud waits for the restart, and has a day of its own
        pass(10);                 // into Monday
        EXPECT_EQ(resets, "day more ");
    });
    // The same Sunday again, so the start brings no reset. One second passes in play() and ten
    // here, which leads from 23:59:50 to 00:00:01 on Monday.
    play("01/28/2024 23:59:50", [] {
        pass(10);
        EXPECT_EQ(resets, "week day more ");
        EXPECT_EQ(TimeDataManager::GetTotalGameDay(), 6);
        TimeDataManager::setNowTime({2024, 1, 28, 23, 59, 0}); // any other date is a new day
        pass(1);
        EXPECT_EQ(resets, "week day more day more ");
        // Going back to the 28th runs the daily resets again but adds no day to the total, and the
        // week's reset is not repeated.
        EXPECT_EQ(TimeDataManager::GetTotalGameDay(), 6);
    });
    // The date is written in another order and without leading zeros. It has to be understood as
    // the 29th, or the day would begin twice.
    inNewRun([] { MPlayerPrefs::SetString("TodayDate", "2024/1/29"); }); // as some older devices wrote it
    expectResets("01/29/2024 10:00:00", "");
    expectResets("01/07/2030 10:00:00", "week day more "); // the clock is wrong, on a Monday ...
    // The week noted in 2030 lies in the future. It must not block the weekly resets until then,
    // so they run again although this is a Tuesday.
    expectResets("01/30/2024 10:00:00", "week day more "); // ... and right again
}

TEST(ClockTest, goesOnWithTheWeekOfASaveThatHasNoMarkOfIt)
{
    // Writes a save as it would look after play on that day. The old WeekData must not count, or
    // the very next day would seem to open a new week.
    const auto lastPlayed = [](const char *day) {
        inNewRun([=] {
            MPlayerPrefs::SetString("TodayDate", day);
            MPlayerPrefs::SetString("clock_days_of", day);
            MPlayerPrefs::SetString("WeekData", "11/06/2023"); // from before
        });
    };
    lastPlayed("01/03/2024");
    expectResets("01/04/2024 10:00:00", "day more ");
    expectResets("01/08/2024 10:00:00", "week day more ");
    lastPlayed("01/03/2024");
    // Monday the 8th lies between the two days of play, so the week's reset is made up for on
    // Tuesday.
    expectResets("01/09/2024 10:00:00", "week day more ");
}

TEST(ClockTest, aLateAnswerDoesNotBringYesterdayBack)
{
    struct Case {
        DateTime told, now;
    };
    // The cases build on each other, as each starts from the clock that the last one left. A step
    // of 90 seconds back over midnight is refused. Steps back within a day are taken, and so is
    // one of almost two days, which shows that the clock itself had been wrong.
    for (const auto &[told, now] : {Case{{2024, 1, 6, 0, 0, 30}, {2024, 1, 6, 0, 0, 30}},
                                    {{2024, 1, 5, 23, 59, 0}, {2024, 1, 6, 0, 0, 30}},
                                    {{2024, 1, 6, 8, 0, 0}, {2024, 1, 6, 8, 0, 0}},
                                    {{2024, 1, 6, 7, 59, 0}, {2024, 1, 6, 7, 59, 0}}, // it was a little ahead
                                    {{2024, 1, 6, 1, 0, 0}, {2024, 1, 6, 1, 0, 0}},
                                    {{2024, 1, 4, 8, 0, 0}, {2024, 1, 4, 8, 0, 0}}}) { // it was wrong
        takeTime(told);
        EXPECT_EQ(TimeDataManager::NowTime(), now) << told.text();
    }
}

TEST(ClockTest, AWaitThatAWrongClockBeganBeginsNow)
{
    const auto leftAt = [](DateTime now) {
        TimeDataManager::setNowTime(now);
        return secondsLeft("tea", 3600);
    };
    TimeDataManager::setNowTime({2025, 1, 5, 20, 0, 0});
    TimeDataManager::RecordTime("tea", 3600);
    // 15 of the 60 minutes are over: 3600 - 900 = 2700.
    EXPECT_EQ(leftAt({2025, 1, 5, 20, 15, 0}), 2700);
    // Seen from a year earlier, the end lies further ahead than the whole wait lasts. The wait
    // then starts anew at its full length, and the 900 seconds left 45 minutes later show that the
    // new start was saved.
    EXPECT_EQ(leftAt({2024, 1, 5, 8, 0, 0}), 3600);
    EXPECT_EQ(leftAt({2024, 1, 5, 8, 45, 0}), 900);
    // Long past the end the answer stays at 0 and does not turn negative.
    EXPECT_EQ(leftAt({2024, 1, 5, 10, 0, 0}), 0);
}

TEST(ClockTest, WhatAWrongDateHasEndedIsTakenBack)
{
    const EndedRecords fair("fair", {"stalls", "visits"});
    // The first two share number and start and differ in their end, so they are the same turn,
    // prolonged. April has the same number but another start.
    const Turn january{3, {2024, 1, 1}, {2024, 2, 1}}, prolonged{3, {2024, 1, 1}, {2024, 2, 5}},
        april{3, {2024, 4, 1}, {2024, 5, 1}};
    TimeDataManager::setNowTime({2024, 1, 5});
    MPlayerPrefs::SetString("stalls", "tea");
    // Keeps the values as they are now, including that visits does not exist yet. What is written
    // afterwards belongs to the next turn.
    fair.keep(january);
    MPlayerPrefs::SetString("stalls", "silk");
    MPlayerPrefs::SetInt("visits", 9);
    EXPECT_FALSE(fair.takeBack(april)); // the same fair, but not the same turn
    fair.keep(april);
    EXPECT_TRUE(fair.takeBack(prolonged));
    EXPECT_EQ(MPlayerPrefs::GetString("stalls"), "tea");
    EXPECT_FALSE(MPlayerPrefs::HasKey("visits")); // nobody had come yet
    // A record can be taken back once, and january's was used up under its prolonged end. The one
    // of april is untouched by that.
    EXPECT_FALSE(fair.takeBack(january));
    EXPECT_TRUE(fair.takeBack(april));
    EXPECT_EQ(MPlayerPrefs::GetInt("visits"), 9);
}

TEST(ClockTest, countsTodaysTimeOfPlay)
{
    const auto played = [] { return TimeDataManager::Instance().TodayTotalGameTime; };
    const auto toldAgain = [] { TimeDataManager::setNowTime(TimeDataManager::NowTime()); };
    play("01/03/2024 10:00:00", [&] {
        pass(1000);
        // Telling the time again on the same day must not start the count afresh.
        toldAgain(); // as by each heartbeat
        EXPECT_GT(played(), 1000);
        pass(24);
    });
    // The new run finds the time saved by the first. The bound is 900 and not 1024, which leaves
    // room for seconds not yet saved when that run ended.
    play("01/03/2024 12:00:00", [&] { EXPECT_GT(played(), 900); });
    play("01/04/2024 23:50:00", [&] {
        EXPECT_LT(played(), 10);
        // play() has used one second, so 599 remain until midnight and about 101 belong to the new
        // day, within the range of 96 to 116.
        pass(700); // past midnight
        toldAgain();
        EXPECT_NEAR(played(), 106, 10);

        // At this size a float moves in steps of 1/256. Each 1/60 would be rounded to 4/256, and
        // 600 frames would give 9.375 seconds instead of 10, which the tolerance of 0.1 would not
        // let through.
        TimeDataManager::Instance().TodayTotalGameTime = 40'000;
        for (int frame = 0; frame < 600; ++frame)
            Loop::frame(1.f / 60);
        EXPECT_NEAR(played(), 40'010, 0.1);
    });
}

TEST(ClockTest, writesSpansAndRemembersTimes)
{
    // The sign is dropped: 3725 seconds are one hour, two minutes and five seconds. In the next
    // line the hours run on past 24 and are not turned into days.
    EXPECT_EQ(TimeDataManager::CountDown(-3725), "01:02:05");
    EXPECT_EQ(TimeDataManager::CountDown(400000), "111:06:40");
    TimeDataManager::setNowTime({2024, 1, 6, 12, 0, 0});
    EXPECT_GT(TimeDataManager::GetDeltaTime(TimeDataManager::NowTime(), DateTime()), 0);
    // Nothing is recorded under this key yet, so the second argument comes back as the answer.
    EXPECT_EQ(TimeDataManager::GetDeltaTime("end", -7), -7);
    TimeDataManager::RecordTime("end", "");
    EXPECT_EQ(TimeDataManager::GetDeltaTime("end", -1), 0);
    TimeDataManager::RecordTime("end", 90);
    EXPECT_EQ(TimeDataManager::GetDeltaTime("end", -7), 90);
    // A span of one day and one hour, counted from noon on the 6th, ends at 13:00 on the 7th.
    TimeDataManager::RecordTime("end", "1.01:00:00");
    EXPECT_EQ(TimeDataManager::GetRecordTime("end").text(), "01/07/2024 13:00:00");
    // A damaged entry is read as the present moment, so nothing waits on it.
    MPlayerPrefs::SetString("end", "unreadable");
    EXPECT_EQ(TimeDataManager::GetRecordTime("end"), TimeDataManager::NowTime());
}

TEST(ClockTest, readsTheTimeFromAWebPage)
{
    TimeDataManager::Instance().INTERNET_TIME_URL2 = "https://time.test/";
    std::string page(300'000, '1'); // what a hotspot may answer
    // The page is captured by reference, so the second request gets the text that is assigned
    // further down.
    Http::standIn = [&](const std::string &, const Http::Form &) { return Http::Answer{200, page}; };
    TimeDataManager::Instance().GetTimeFromInternet();
    pass(1);
    EXPECT_FALSE(TimeDataManager::isServerTime);
    // The date stands in the middle of other text, with month and day of one digit, and still has
    // to be found.
    page = "<p>It is 2024-1-5 08:30:00 now</p>";
    TimeDataManager::Instance().GetTimeFromInternet();
    pass(1);
    EXPECT_EQ(TimeDataManager::NowTime().text(), "01/05/2024 08:30:00");
}

TEST(ClockTest, doubtsTheTimeAfterALongSleep)
{
    const auto sleep = [](int seconds) {
        Loop::pause(true);
        // The device's clock moves between pausing and resuming with no frame in between, so the
        // sleep can be noticed by that clock alone.
        Clock::set(Clock::seconds() + seconds); // the count of real time stands still
        Loop::pause(false);
    };
    Clock::set(DateTime(2024, 1, 5, 8, 0, 0).toUnix());
    TimeDataManager::setNowTime({2024, 1, 5, 8, 0, 0});
    pass(1);
    Device::online = false;
    // The limit lies between 299 and 301 seconds. Offline, a longer sleep brings up a window, but
    // the time still counts as the server's.
    sleep(299);
    EXPECT_FALSE(TipsWindow::isHaveWindow);
    sleep(301);
    EXPECT_TRUE(TipsWindow::isHaveWindow);
    EXPECT_TRUE(TimeDataManager::isServerTime);

    Device::online = true; // now somebody can be asked
    Object::make(SdkHost::ObjectName).add<LQorvane>().appId = 100100;
    // With a connection and the SDK host in place, the same sleep withdraws the trust in the time
    // until it is told again.
    sleep(301);
    EXPECT_FALSE(TimeDataManager::isServerTime);
}

TEST(DailyTest, countersRunOutAndStampsHoldForADay)
{
    constexpr DailyCounter draws("free draws", 2);
    constexpr DayStamp gift("daily gift");
    TimeDataManager::setNowTime({2024, 1, 5, 8, 0, 0});
    // Both calls run from left to right and use up the two draws, so the next one is refused.
    EXPECT_TRUE(draws.use() && draws.use());
    EXPECT_FALSE(draws.use());

    EXPECT_FALSE(gift.isToday());
    gift.set();
    EXPECT_TRUE(gift.isToday());
    // Midnight comes just 16 hours after the stamp was set. The date decides, not a span of 24
    // hours.
    TimeDataManager::setNowTime({2024, 1, 6, 0, 0, 0});
    EXPECT_FALSE(gift.isToday());
}

TEST(PaySumTest, countsFromTheFirstQuestion)
{
    const auto paid = [](int total, int before) {
        inNewRun([=] {
            const Log::Capture quiet;
            PlayerDataManager::Instance().Player.totalPay = total;
            EXPECT_EQ(PaySumDataManager::getPaySum("SevenDaySaveData"), before);
        });
    };
    paid(600, 600);
    // The first question fixed the sum at 600 and saved it, so a later run with a higher total
    // still gets 600.
    paid(900, 600);
    inNewRun([] {
        const Log::Capture quiet;
        PaySumDataManager::getPaySum("SevenDaySaveData");
        // Clearing does not change the answer within the same run. The next run asks as if for the
        // first time and gets its own total of 900.
        PaySumDataManager::ClearData();
        EXPECT_EQ(PaySumDataManager::getPaySum("SevenDaySaveData"), 600);
    });
    paid(900, 900);
}

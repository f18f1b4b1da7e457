/*
 * Runs the advertising module against a scripted Android device. The fixture lays down the
 * server's answer, starts the module and lets time pass; the tests then ask for ads and check the
 * returned status, the calls the device received and the stored counters. Loading and playing take
 * time, so a test has to pass some seconds before it looks at the outcome.
 */
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/store/files.h"
#include "engine/store/places.h"
#include "engine/store/preferences.h"
#include "sdk/ads/l_ads_api.h"
#include "sdk/ads/loader.h"
#include "stand_in/device/android.h"
#include "support/pass.h"
#include <gtest/gtest.h>

struct AdModule : testing::Test {
    Log::Capture log;
    stand_in::Android android{Places::dataFolder() + "/servers.json"};

    void start(const std::string &pools, const std::string &rules = "")
    {
        // The answer must be in place before InitSDK asks for it. Its date is in May 2024 while
        // the clock below stands in November 2023, so a day taken from the wrong one would show.
        android.script(R"(answer getAdConfig {"status":1,"dt":"2024-05-02 08:00:00","coverParam":[)" + rules +
                       R"(],"data":[)" + pools + "]}");
        Clock::set(1'700'000'000); // from here on it keeps time with the frames
        LAdsAPI::InitSDK();
        pass(1);
    }
    int calls(const std::string &text) const
    {
        return int(std::ranges::count_if(
            android.calls, [&](const std::string &call) { return call.find(text) != call.npos; }));
    }
    static AdStatus watch(int position)
    {
        const AdStatus status = LAdsAPI::ShowAd(position, [](bool) {});
        // The status is known at once; the seconds let the ad play to its end before the next is
        // asked for.
        pass(4);
        return status;
    }
};

TEST_F(AdModule, TheUnitThatPaysBestPlaysUntilItsDayIsUsedUp)
{
    // Two of the units can be used. The others lack a field, are empty, may play 0 times a day or
    // have a blank name. In the list of positions 5 turns into -5, and x into 0.
    start(R"({"pool_type":1,"pos_control":"5,-2,x","ad_detail":["n|a|k|poor|1|1|2","n|a|k|short|1|5","",
              "n|a|k|spent|1|0|99"," |a|k|nameless|1|5|50","n|a|k|rich|1|2|12.5"]})");
    EXPECT_EQ(PushDataManager::unitsOf(AdType::Video).size(), 2u);
    EXPECT_EQ(LAdsAPI::getDisplayPosInfo(AdType::Video), "[-5,-2,0]");
    EXPECT_TRUE(LAdsAPI::checkCanShowEnter(AdType::Video, -2));
    EXPECT_FALSE(LAdsAPI::checkCanShowEnter(AdType::Video, -5));

    std::vector<float> earned;
    for (int video = 0; video < 4; ++video) {
        LAdsAPI::ShowAd(-3, [&](bool, float ecpm) { earned.push_back(ecpm); });
        pass(4);
    }
    // The rich unit pays 12.5 and may play twice, then the poor one pays 2 once, and the fourth
    // request finds nothing left.
    EXPECT_EQ(earned, (std::vector<float>{12.5, 12.5, 2, 0}));
    EXPECT_FALSE(LAdsAPI::canPlayToday(-3, AdType::Video));
    EXPECT_EQ(calls("VideoLike"), 1);
    EXPECT_EQ(calls("AdCount_3"), 1);
}

TEST_F(AdModule, AnAdBetweenScreensNeedsItsRuleAndItsLuck)
{
    EXPECT_EQ(watch(1), AdStatus::NO_CONFIG);
    start(R"({"pool_type":0,"ad_detail":["n|a|k|u|0|99|1"]})", R"({"site":"1","rate":40,"limit":1})");
    EXPECT_EQ(watch(2), AdStatus::NO_ADVANCE);
    // The pool has no unit for videos, so a video position finds nothing ready.
    EXPECT_EQ(watch(-1), AdStatus::NO_READY);
    LAdsAPI::setVIP(true);
    EXPECT_EQ(watch(1), AdStatus::VIP);
    LAdsAPI::setVIP(false);
    // With a rate of 40 a draw of 41 skips the ad and 40 still plays it. The third draw is for the
    // second play; the request after that fails on the limit.
    Draws::script({41, 40, 1});
    EXPECT_EQ(watch(1), AdStatus::RATE_SKIP);
    EXPECT_EQ(watch(1), AdStatus::PLAYING);
    EXPECT_FALSE(LAdsAPI::canPlayToday(1, AdType::AD));
    EXPECT_EQ(watch(1), AdStatus::PLAYING); // only more than the limit is refused
    EXPECT_EQ(watch(1), AdStatus::PALY_TIMES_LIMIT);
}

TEST_F(AdModule, AUnitThatKeepsFailingIsSetAsideForSomeMinutes)
{
    android.script("refuse LoadAd");
    start(R"({"pool_type":1,"ad_detail":["n|a|k|u|1|9|1"]})");
    // Six minutes bring three attempts and no more. Once loading works again, four further minutes
    // have to be enough for a new one.
    pass(6 * 60);
    EXPECT_EQ(calls("LoadAd("), 3);
    android.script("normal LoadAd");
    pass(4 * 60);
    EXPECT_TRUE(LAdsAPI::hasReadyAd(0, AdType::Video));
}

TEST_F(AdModule, WithoutAnyConfigurationItAsksThreeTimes)
{
    // Both sources of a configuration answer with nothing. The fixture's start() is not used, as
    // it would supply one.
    android.script("answer getAdConfig ");
    android.script("answer getDefaultAdConfig ");
    LAdsAPI::InitSDK();
    pass(150);
    EXPECT_EQ(calls("getAdConfig("), 3);
    EXPECT_EQ(calls("AdConfigFail"), 1);
}

TEST_F(AdModule, TheServersNewDayDropsTheCountersOfTheLast)
{
    // The day last seen is 1 May, so its counter goes when the server says 2 May. That of 30 April
    // is left alone, and a value that is no number reads as the default.
    replaceFile(Places::privateFolder() + "/__sdk_ads.conf",
                R"({"position_1_2024-05-01":"3","position_1_2024-04-30":"2","odd":"x"})");
    preferences().setString("ads__last_day", "2024-05-01");
    start("");
    EXPECT_EQ(AdCounters::GetDayKey(), "2024-05-02");
    EXPECT_EQ(DataHelper::GetInt("position_1_2024-05-01", 0), 0);
    EXPECT_EQ(DataHelper::GetInt("position_1_2024-04-30", 0), 2);
    EXPECT_EQ(DataHelper::GetInt("odd", 7), 7);
}

TEST_F(AdModule, ABannerThatWasWantedShowsWhenItHasLoaded)
{
    android.script("late LoadAd 2");
    start(R"({"pool_type":2,"ad_detail":["n|a|k|u|2|9|1"]})");
    // The banner is not ready, but the wish is remembered: it appears after loading without a
    // second request.
    EXPECT_EQ(LAdsAPI::ShowBanner(1, "", true, [](bool) {}), AdStatus::NO_READY);
    pass(2);
    EXPECT_EQ(calls("ShowAd(1"), 1);
}

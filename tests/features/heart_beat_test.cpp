/*
 * Feeds heartbeat answers to HeartBeatManager and checks what each changes: the period, the mail
 * event and the trust in the server's clock. The second test checks on which channels the time
 * correction can be switched off.
 */
#include "data/clock/time_data_manager.h"
#include "engine/core/scene.h"
#include "features/daily/mail/heart_beat_manager.h"
#include "framework/core/state.h"
#include "support/publisher.h"
#include <gtest/gtest.h>

TEST(HeartBeat, eachPartOfTheAnswerCountsForItself)
{
    auto &heart = Object::make("heart").add<HeartBeatManager>();
    int mails = 0;
    HeartBeatManager::gotMail.listen([&](const std::string &) { ++mails; });
    struct Case {
        const char *answer;
        int period, mails;
        bool isTrusted;
    };
    // Only mails is reset, so period and trust carry over and the order matters: 60 holds until
    // the fifth answer sets 30, the sixth sets 20 from text, and a time of 0 leaves 20 standing.
    for (const Case &each : {
             Case{"", 60, 0, false},
             {"[1]", 60, 0, false},
             {R"({"status":0,"data":{"time":5}})", 60, 0, false},
             {R"({"status":1,"data":[5]})", 60, 0, false},
             {R"({"status":-1,"data":{"time":30}})", 30, 1, false},
             {R"({"status":"1","time":"20"})", 20, 1, false},
             {R"({"status":1,"data":{"time":0,"date":"soon"}})", 20, 1, false}, // never in every frame
             {R"({"status":1,"data":{"date":"2024-01-05 08:30:00"}})", 20, 1, true},
         }) {
        mails = 0;
        heart.OnCheckHeartCallBack(each.answer);
        EXPECT_EQ(HeartBeatManager::timing, each.period) << each.answer;
        EXPECT_EQ(mails, each.mails) << each.answer;
        EXPECT_EQ(TimeDataManager::isServerTime, each.isTrusted) << each.answer;
    }
    EXPECT_EQ(TimeDataManager::NowTime().shortText(), "01/05/2024");
}

TEST(HeartBeat, aTestChannelCanKeepItsOwnTime)
{
    Publisher publisher;
    // A 1 in CorrectTime switches the correction off for the first two channels, but channel 1 is
    // corrected all the same.
    for (const auto &[channel, wanted, isCorrected] :
         {std::tuple("5123478", 1, false), {"7316258", 1, false}, {"7316258", 0, true}, {"1", 1, true}}) {
        publisher.android.script(std::string("answer getChannelId ") + channel);
        HubState::CorrectTime = wanted;
        EXPECT_EQ(HeartBeatManager::CorrectTime(), isCorrected) << channel << wanted;
    }
}

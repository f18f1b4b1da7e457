#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_gifts.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "engine/core/hold.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
#include "engine/store/preferences.h"
#include "framework/widgets/audio_manager.h"
#include "inventory/items_manager.h"
#include "sdk/ads/ad_store.h"
#include "sdk/common/server_params.h"
#include "shell/hub_run.h"
#include <gmock/gmock.h>

struct Videos : testing::Test, HubRun {
    using Gifts = SpecialAdDataManager;

    Videos()
    {
        using enum PanelName;
        addBlanks({ReceiveReward_Window, AstralonMeridianAdGift_Window});
        pass(3); // the ads are loaded
        // The last test sets this to "0" to see the offers that come up by themselves.
        ServerParamManager::RegisterServerParam("AdsLevels", "2");
    }
    static int gold() { return ItemsManager::Instances().GetItems(2); }
    // Half-second frames get through long waits with few steps: 80 seconds take 160 frames.
    static void passQuickly(int seconds)
    {
        for (int frame = 0; frame < seconds * 2; ++frame)
            Loop::frame(0.5f);
    }
};

struct VideoAnswer {
    const char *name, *script;
    int grants;
};
struct VideoAnswers : Videos, testing::WithParamInterface<VideoAnswer> {};

// Goes through all offers for each scripted answer, so one offer's leftovers would also show in
// the next.
TEST_P(VideoAnswers, WhatWasWatchedArrivesOnceAndTheGameGoesOn)
{
    android.script(GetParam().script);
    AudioManager::Instance().PlayMainBGM();
    const AudioSource &music = *AudioManager::Instance().BGMusicPalyer;
    for (const VideoOffer &offer : VideoOffer::all()) {
        SCOPED_TRACE(int(offer.position));
        const int before = gold();
        int grants = 0;
        offer.sell([&] { ++grants; });
        // The call itself pays nothing; goods come only with the answer.
        EXPECT_EQ(gold(), before);
        EXPECT_EQ(music.isPlaying(), !TimeHold::any());              // a call that fails is over at once
        EXPECT_NE(preferences().getString("MusicControl"), "False"); // a kill now must not leave it off
        // Outlasts the late answer, which comes after 70 seconds.
        passQuickly(80);

        EXPECT_EQ(grants, GetParam().grants);
        EXPECT_FALSE(TimeHold::any());
        EXPECT_TRUE(music.isPlaying());
        // Item 2 is gold. An offer without it is checked by the number of grants alone.
        const auto inGold = std::ranges::find(offer.fixed, 2, &GoodsInfo::Type);
        if (inGold != offer.fixed.end()) {
            EXPECT_EQ(gold() - before, grants * inGold->Num);
        }
    }
}

// The empty first argument leaves out the prefix, and the lambda names each case after its answer.
// Two answers to one video still grant once.
INSTANTIATE_TEST_SUITE_P(
    , VideoAnswers,
    testing::Values(VideoAnswer{"Yes", "normal ShowAd", 1}, VideoAnswer{"No", "refuse ShowAd", 0},
                    VideoAnswer{"Late", "late ShowAd 70", 1}, VideoAnswer{"Doubled", "twice ShowAd", 1},
                    VideoAnswer{"Nonsense", "answer ShowAd {\"revert\":[", 0},
                    VideoAnswer{"Error", "fail ShowAd", 0}, VideoAnswer{"Never", "never ShowAd", 0}),
    [](const auto &each) { return each.param.name; });

TEST_F(Videos, ASecondPressNeitherPaysNorLetsTheGameRunUnderTheVideo)
{
    const int before = gold();
    for (int press = 0; press < 2; ++press)
        VideoOffer::at(VideoPosEnum::免费金币).sell();
    // The second press must not release the time that the first one holds.
    EXPECT_TRUE(TimeHold::any());
    pass(5);
    EXPECT_EQ(gold(), before + 10'000);
}

TEST_F(Videos, WhoWentOnIsPaidLaterButHoldsNoGame)
{
    android.script("late ShowAd 20");
    const int before = gold();
    VideoOffer::at(VideoPosEnum::免费金币).sell();
    // Gives up the hold long before the answer, which comes after 20 seconds and is still paid.
    VideoPlayManager::stopWaiting();
    EXPECT_FALSE(TimeHold::any() || VideoPlayManager::isPlaying());
    passQuickly(30);
    EXPECT_EQ(gold(), before + 10'000);
}

TEST_F(Videos, MusicFallsSilentForAVideoAndReturnsOnlyIfItIsWanted)
{
    AudioManager &audio = AudioManager::Instance();
    audio.PlayMainBGM();
    // In the second round the music is switched off beforehand, and the end of the video must not
    // switch it on.
    for (const bool isWanted : {true, false}) {
        audio.SetMusic(isWanted);
        VideoOffer::at(VideoPosEnum::免费金币).sell();
        pass(1);
        EXPECT_FALSE(audio.BGMusicPalyer->isPlaying());
        pass(4);
        EXPECT_EQ(audio.BGMusicPalyer->isPlaying(), isWanted);
    }
}

TEST_F(Videos, DiamondsComeThreeTimesADay)
{
    int grants = 0;
    const Log::Capture log;
    // The total is counted on over both days: of five videos a day three pay, which makes 3 and
    // then 6. The ads have a clock of their own, so that is the one moved on.
    for (const int expected : {3, 6}) {
        for (int press = 0; press < 5; ++press) {
            VideoPlayManager::PlayVideo(
                VideoPosEnum::免费钻石, [&] { ++grants; }, VideoPosEnumAndroid::免费钻石);
            passQuickly(8);
        }
        EXPECT_EQ(grants, expected);
        AdClock::setNow(AdClock::Now().addDays(1));
    }
    EXPECT_THAT(log.text, testing::HasSubstr("videos: 免费钻石: limit\n"));
}

TEST_F(Videos, OnlyTheStarButtonIsCountedAndEachDayFillsIt)
{
    const auto left = [] {
        return VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum::免费光之石,
                                                          VideoPosEnumAndroid::免费体力);
    };
    EXPECT_EQ(VideoPlayManager::GetPanelRemainVideoTimes(VideoPosEnum::死亡复活), -1);
    // Both videos use the same Android position, but only one of them lowers the count from 5 to
    // 4. A place without a count gives -1.
    for (const VideoPosEnum position : {VideoPosEnum::免费体力, VideoPosEnum::星穹按钮}) {
        VideoPlayManager::PlayVideo(
            position, [] {}, VideoPosEnumAndroid::免费体力);
        pass(4);
    }
    EXPECT_EQ(left(), 4);
    VideoPlayManager::ClearData();
    EXPECT_EQ(left(), 5);
}

TEST_F(Videos, StepsAreClaimedOnceAndOnlyWhenReached)
{
    const int before = gold();
    Gifts::record().WatchDailyAdsCount = 2;
    // -1 and 9 are no steps, the second 0 is claimed already, and 2 is not reached by watching.
    // Steps 0 and 1 bring 4000 together.
    for (const int id : {-1, 0, 0, 1, 2, 9})
        HeroAid::claim(id);
    EXPECT_EQ(gold(), before + 4000);
    // Step 2 depends on money charged today and becomes due with this.
    Gifts::SaveTodayChargeMoney(6);
    HeroAid::claim(2);
    EXPECT_EQ(gold(), before + 6000);
    EXPECT_FALSE(HeroAid::canWatch());

    Gifts::record().WatchMeridianGiftCount = 10;
    MeridianBoost::claim(4);
    EXPECT_EQ(gold(), before + 26'000); // the bonus

    // The count stays at 7 while steps are still open and returns to 0 with the last claim.
    Gifts::record().WatchAdsCountEquip = 7;
    for (const int id : {0, 1, 2}) {
        EXPECT_EQ(EquipmentBoost::watched(), 7);
        EquipmentBoost::claim(id);
    }
    EXPECT_EQ(EquipmentBoost::watched(), 0);
}

TEST_F(Videos, TheRecordKeepsItsFormAndTheSoundPartOfADamagedOne)
{
    // Reading and writing must give back the same text, even for the -3. A text cut off in its
    // second field still yields its first.
    const std::string text =
        "True,False,01/05/2024 08:00:00,-3,1,True,2,False,4,1_0_0_0_0,5,3,0_1_0,1_1_0_0_0";
    EXPECT_EQ(VideoGiftRecord::Parse(text)->ToString(), text);
    EXPECT_TRUE(VideoGiftRecord::Parse("True,Fal")->IsGetForceADReward);
}

TEST_F(Videos, AServerThatWantsFewAdsHasOffersComeUpOverTheMenuAlone)
{
    ServerParamManager::RegisterServerParam("AdsLevels", "0");
    const auto opens = [](void (*push)()) {
        // The same draws for both calls, so the difference lies in the function. The backpack goes
        // first, because a window opened over the menu would still be found by the later check.
        Draws::script({0, 4});
        push();
        return windows().JudgeHavePopUpWindow();
    };
    EXPECT_FALSE(opens(Gifts::ShowBackPackPush));
    EXPECT_TRUE(opens(Gifts::ShowMainPush));
}

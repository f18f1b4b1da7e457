// The windows that give goods for one video.
#pragma once
#include "economy/videos/free_ad_reward_data_manager.h"
#include "inventory/support_offer.h"
#include "ui/videos/video_window.h"

// Three gifts, once a day. The main menu opens it, and goes on with its offers afterwards.
class AdsMainManager final : public VideoWindow<AdsMainManager>, public OpeningVideo {
public:
    Ref<CellList> rewardUIList;
    FIELDS(rewardUIList)

    void _OnEnable() override;
    void BtnPlay();
    void BtnOfExit();
    OPERATIONS(BtnPlay, BtnOfExit)
};

// A find, which comes up by chance above the window of a mode.
class AdsLuckyManager final : public VideoWindow<AdsLuckyManager> {
public:
    Ref<CellList> rewardUIList;
    Ref<Text> title;
    FIELDS(rewardUIList, title)

    void _OnEnable() override;
    void OpenAdsLuckyWindow(VideoPosEnum position);
    void BtnPlay() { watch(videoPos); }
    OPERATIONS(BtnPlay)

private:
    VideoPosEnum videoPos{};
};

// Thirty stamina. No button leads here.
class AdsEnergyManager final : public VideoWindow<AdsEnergyManager> {
public:
    Ref<CellList> goods;
    Ref<FactLine> stamina;
    Ref<Text> gain, PlayCountUI;
    FIELDS(goods, stamina, gain, PlayCountUI)

    void _OnEnable() override;
    void BtnPlay() { watch(VideoPosEnum::体力补充); }
    OPERATIONS(BtnPlay)
};

// A flask of tea from the top bar, or a light stone from the page of summons.
class WatchAdForRewardManager final : public VideoWindow<WatchAdForRewardManager>,
                                      public FreeAdRewardDataManager {
public:
    Ref<CellList> goods;
    Ref<Text> title, gain, about;
    Ref<Object> FreeStamina;
    FIELDS(goods, title, gain, about, FreeStamina)

    void _OnEnable() override;
    void BtnOfWatchAd();
    void BtnOfClose() { HidePanelSelf(); }
    OPERATIONS(BtnOfWatchAd, BtnOfClose)
};

// Some of what the player was short of when a window wanted to be paid.
class AdsEgySupManager final : public VideoWindow<AdsEgySupManager>,
                               public SupportVideo,
                               public SupportOffer {
public:
    Ref<CellList> goods;
    Ref<Text> gain, PlayCountUI, closeButtonText;
    Ref<Image> currency;
    FIELDS(goods, gain, PlayCountUI, closeButtonText, currency)

    void _OnEnable() override;
    void BtnPlayVideo() { watch(SupportType, OnVideoSuccess); }
    void BtnOfClose(); // for diamonds and gold it leads to the store
    OPERATIONS(BtnPlayVideo, BtnOfClose)
};

// Universal fragments, from the line-up.
class Universal_Window final : public VideoWindow<Universal_Window> {
public:
    Ref<CellList> goods;
    Ref<Text> gain;
    FIELDS(goods, gain)

    void _OnEnable() override;
    void SetData(VideoOffer::Action taken) { callback = std::move(taken); } // after it was opened
    void BtnPlayVideo() { watch(VideoPosEnum::团队万能碎片, callback); }
    OPERATIONS(BtnPlayVideo)

private:
    VideoOffer::Action callback;
};

// Ten fragments of a great hero. It comes up unasked, until a video was watched that day.
class SSHeroBoostADGiftManager final : public VideoWindow<SSHeroBoostADGiftManager> {
public:
    Ref<CellList> goods;
    Ref<ModelStand> model;
    Ref<Text> heroName, ExitTxt;
    Ref<ProgressBar> way; // to the hero, with these fragments
    Ref<Object> Cross;    // when the time is up
    int MaxTime = 0;      // seconds that the way out counts down
    FIELDS(goods, model, heroName, ExitTxt, way, Cross, MaxTime)

    void _OnEnable() override;
    void BtnOfWatchAD() { watch(VideoPosEnum::SS级英雄助力广告礼包); }
    void BtnOfReturn();
    OPERATIONS(BtnOfWatchAD, BtnOfReturn)

private:
    void showWay(int heroId);
    Routine countDown();
};

// A stall of goods, each for a video. Opened by the main menu.
class ADGoodWindow final : public BasePanel<ADGoodWindow> {
public:
    Ref<CellList> adgoods;
    FIELDS(adgoods)

    void _OnEnable() override;
    void BtnofVideo(int i);
    OPERATIONS(BtnofVideo)

private:
    void refresh();
};

// Stands the fallen up for the promise of a video. Opened by the window of defeat.
class AdsReliveManager final : public BasePanel<AdsReliveManager>, public ReviveVideo {
public:
    Ref<CellList> fallen;
    Ref<Text> PlayCountUI;
    FIELDS(fallen, PlayCountUI)

    void _OnEnable() override;
    void BtnPlayVideoRelive();
    OPERATIONS(BtnPlayVideoRelive)
};

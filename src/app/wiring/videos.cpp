#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "economy/purchases/pay_manager.h"
#include "economy/videos/free_ad_reward_data_manager.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_gifts.h"
#include "economy/videos/video_offers.h"
#include "economy/videos/video_play_manager.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/steps/steps.h"
#include "framework/widgets/buttons.h"
#include "inventory/support_offer.h"
#include "sdk/ads/l_ads_api.h"
#include "shell/hub/services.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/shell/consume_and_setting_manager.h"
#include "windows/ui_manager_base.h"

using VideoGifts = SpecialAdDataManager;

// What may come up above a window when it is shown.
static void pushVideoAbove(PanelName window)
{
    const auto isAlone = [] { return !UIManagerBase::Instances->JudgeHavePopUpWindow(); };
    switch (window) {
    case PanelName::TollgatePanel:
        VideoGifts::OpenLuckyAdsPanel(VideoPosEnum::幸运剧情界面视频);
        if (isAlone())
            VideoGifts::ShowTollatePush();
        break;
    case PanelName::TeamPanel:
        return isAlone() ? VideoGifts::ShowTeamPush() : void();
    case PanelName::WPyrelleTowerPanel:
        return VideoGifts::OpenLuckyAdsPanel(VideoPosEnum::幸运火花塔界面视频);
    case PanelName::WPrisonPanel:
        return VideoGifts::OpenLuckyAdsPanel(VideoPosEnum::幸运宇宙监狱界面视频);
    case PanelName::BackpackPanel:
        return isAlone() ? VideoGifts::ShowBackPackPush() : void();
    case PanelName::EquipmentPanel:
        return VideoGifts::ShowEquipPush();
    case PanelName::ScienceTechnologyPanel: // of cards
        return VideoGifts::ADLevel() > 0 ? VideoGifts::ShowUniverPush() : void();
    default:
        break;
    }
}

static void fillVideoRowsOfMenu()
{
    MenuRows::facts[MenuFact::HaveVideo] = VideoPlayManager::haveVideo;
    MenuRows::facts[MenuFact::MeridianDot] = VideoGifts::RemainMeridianGift;
    MenuRows::facts[MenuFact::OpeningVideoPlayed] = [] { return OpeningVideo::GetPlayStatus() != 0; };
    MenuRows::facts[MenuFact::DailyVideoGiftsLeft] = [] {
        return VideoGifts::ADLevel() >= 1 || VideoGifts::record().WatchDailyAdsCount <= 4 ||
               !VideoGifts::isSheroOVer();
    };
    MenuRows::duties[MenuDuty::PushVideoGift] = VideoGifts::ShowMainPush;
}

static void spareVips()
{
    LAdsAPI::setVIP(VipTowerSys::VipLevel() > 0);
}

static const Wiring videosWiring(WiredFeature::Economy, [] {
    // VIPs not before: until the login is over, the device holds the profile of whoever played last.
    Wiring::atStart[StartRead::Videos] = [] {
        VideoPlayManager::ReadData();
        spareVips();
    };
    Wiring::everyDay[DailyReset::Videos] = VideoPlayManager::ClearData;
    Wiring::everyDay[DailyReset::SkinVideos] = SkinTrial::ClearData;
    Wiring::everyDay[DailyReset::VideoGifts] = OpeningVideo::ClearData;
    Wiring::everyDay[DailyReset::SpecialVideos] = VideoGifts::ClearDailyData;

    VipTowerSys::OnVipUpgradeEvent.listen(spareVips);
    TimeDataManager::timeSet.listen([] { LAdsAPI::setNow(TimeDataManager::NowTime()); });
    TimeDataManager::timeSet.listen(VideoGifts::RecordUserLogin);
    PayManager::paidToday.listen(VideoGifts::SaveTodayChargeMoney);
    HubServices::reviveVideoDue.listen(ReviveVideo::playIfOwed);
    UIManagerBase::fullWindowShown.listen(pushVideoAbove);
    // Who could press a button since has no video on the screen, and some windows show no way out before some
    // of the game's time has passed. Others come by themselves, below a video.
    UIManagerBase::opening.listen([](PanelName) {
        if (MButton::lastTime > VideoPlayManager::askedAt)
            VideoPlayManager::stopWaiting();
    });
    ConsumeAndSettingManager::offerStaminaVideo = FreeAdRewardDataManager::offerStamina;
    SupportOffer::owner = [](int position, bool isShow, SupportOffer::Action onVideoSuccess) {
        return SupportVideo::haveAward(VideoPosEnum{position}, isShow, onVideoSuccess);
    };
    fillVideoRowsOfMenu();
});

static const StepWord videosWord(
    "videos", "YES-OR-NO",
    [](const StepWords &given) { VideoPlayManager::isSwitchedOff = given[0] != "yes"; }, StepWord::Outside);

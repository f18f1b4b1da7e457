// Which offer comes up unasked, and when.
#include "economy/videos/free_ad_reward_data_manager.h"
#include "economy/videos/special_ad_data_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "windows/ui_manager_base.h"

namespace {

struct VideoPush {
    PanelName window;
    bool (*isDue)();

    void tryFrom(PanelName from) const
    {
        if (!isDue())
            return;
        SpecialAdDataManager::fromPanel = from;
        UIManagerBase::Instances->greetWith(window);
    }
};

constexpr VideoPush newcomerPush{PanelName::NewSelectRoleAdGift_Window,
                                 SpecialAdDataManager::CanShowForceAds},
    greatHeroPush{PanelName::SSHeroBoostADGift_Window, SpecialAdDataManager::CanShowOneDaysAds},
    heroAidPush{PanelName::SHeroAidADGift_Window, SpecialAdDataManager::CanShowDailyAds},
    meridianPush{PanelName::AstralonMeridianAdGift_Window, SpecialAdDataManager::CanShowMeridianAdsGift},
    stonePush{PanelName::WatchADForReward_Window, FreeAdRewardDataManager::prepareStone},
    equipmentPush{PanelName::EquipmentBoostAdGift_Window, [] { return true; }},
    luckyPush{PanelName::AdsLucky_Window, [] { return true; }};

// One of the four gifts, or the window's own. When that one is not due, there is no second draw.
void pushOneOf(std::initializer_list<VideoPush> own, PanelName from = PanelName::MainPanel)
{
    std::vector pushes{newcomerPush, greatHeroPush, heroAidPush, meridianPush};
    pushes.insert(pushes.end(), own);
    const int kind = Draws::below(1, int(pushes.size()) + 1);
    (SpecialAdDataManager::ADLevel() > 0 ? pushes[size_t(kind - 1)] : meridianPush).tryFrom(from);
}

bool mayPushVideo()
{
    return VideoPlayManager::haveVideo() && SpecialAdDataManager::isPush() && !TutorialState::TutorialPlaying;
}

bool isPopUpOpen()
{
    return UIManagerBase::Instances->JudgeHavePopUpWindow();
}

} // namespace

bool SpecialAdDataManager::isPush()
{
    return Draws::below(0, 100) < (ADLevel() == 2 ? 100 : ADLevel() == 1 ? 50 : 30);
}

void SpecialAdDataManager::ShowMainPush()
{
    if (mayPushVideo() && !isPopUpOpen())
        pushOneOf({stonePush});
}

void SpecialAdDataManager::ShowUniverPush()
{
    if (mayPushVideo() && !isPopUpOpen())
        pushOneOf({});
}

void SpecialAdDataManager::ShowBackPackPush()
{
    if (ADLevel() > 0 && mayPushVideo())
        pushOneOf({equipmentPush});
}

void SpecialAdDataManager::ShowTollatePush()
{
    if (mayPushVideo())
        newcomerPush.tryFrom(PanelName::TollgatePanel);
}

void SpecialAdDataManager::ShowTeamPush()
{
    if (ADLevel() < 1)
        return;
    MDebug::Log("TutorialStepAnaly.TutorialPlaying", TutorialState::TutorialPlaying);
    if (mayPushVideo())
        pushOneOf({}, PanelName::TeamPanel);
}

void SpecialAdDataManager::ShowEquipPush()
{
    if (VideoPlayManager::haveVideo() && CanShowEquipAdGift() && !TutorialState::TutorialPlaying &&
        !isPopUpOpen())
        equipmentPush.tryFrom(PanelName::MainPanel);
}

void SpecialAdDataManager::OpenLuckyAdsPanel(VideoPosEnum videoPos)
{
    using enum VideoPosEnum;
    if (!VideoPlayManager::haveVideo())
        return;
    const bool isOfMode = videoPos >= 幸运无限挑战视频 && videoPos <= 幸运剧情界面视频;
    const float chance = videoPos == 幸运航空港视频 ? 0.3f : isOfMode ? 0.2f : 0, roll = Draws::unit();
    MDebug::Log(formatted("<color=#00FF7F>打开幸运礼包界面:rand[{0}]概率[{1}]</color>", {roll, chance}));
    if (TutorialState::TutorialPlaying)
        return;
    if (chance > 0 && roll <= chance && VideoPlayManager::closeVideoAdsCD()) {
        luckyPosition = videoPos;
        luckyPush.tryFrom(PanelName::MainPanel);
    } else if (ADLevel() > 0) {
        ShowUniverPush();
    }
}

// The hub's small services.
#include "combat/core/scene/player_manager.h"
#include "data/save/profile.h"
#include "data/stages/fight_setup.h"
#include "economy/videos/offer_peace.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/device/device.h"
#include "engine/text/delimited.h"
#include "framework/notice/tips_window.h"
#include "inventory/stages/fight_state.h"
#include "sdk/common/test_helper.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/logs/log_sender.h"
#include "shell/hub/ui_game_manager.h"
#include "windows/ui_manager_base.h"

std::vector<std::string> UIGameManager::activitySites;
Event<const std::string &> UIGameManager::tutorialWanted;
Event<> UIGameManager::achievementsDue, UIGameManager::reviveVideoDue;

// --- Device and publisher

bool UIGameManager::IsAndroid()
{
    return Device::isAndroid();
}

bool UIGameManager::IsiOS()
{
    return Device::platform == Device::IPhone;
}

bool UIGameManager::IsEditor()
{
    return Device::isEditor();
}

bool UIGameManager::isSpecialChannel()
{
    return LChannelID::IsOperators();
}

int UIGameManager::LoadingParams()
{
    constexpr const char *loadingParmasKeys = "LoadingKey";
    if (loadingParmas == 0)
        loadingParmas = LBaseData::GetServerParamI(loadingParmasKeys, 0);
    return loadingParmas;
}

void UIGameManager::SendDeathLog(int Pass, int coins)
{
    if (LLogSender *sender = LQorvane::sender())
        sender->sendPlayLog(Pass, HudState::ReviveNum, float(PlayerDataManager::Instance().Player.Level), 0,
                            int(Time::sinceStart - HudState::GameTime),
                            coins == -1 ? PlayerManager::coins : coins);
}

void UIGameManager::InitUTestDll()
{
    LQorvane &sdk = *LQorvane::Instance();
    UServerTestConfig config;
    config.appId = sdk.appId;
    config.channelId = sdk.chanelId;
    config.uid = sdk.UID();
    config.version = "100";
    config.androidid = "1";
    TestHelper::setTestConfig(config);
}

// --- On the screen

void UIGameManager::OpenFinalMask(bool Open)
{
    Instance().FinalMask->setActive(Open);
}

void UIGameManager::SetReturnButton(bool value)
{
    if (const Ref<Object> button = Instance().ReturnButton)
        button->setActive(value);
}

void UIGameManager::CreatTips(const std::string &Tips)
{
    TipsWindow::Instance().CreatTips(Tips);
}

void UIGameManager::OpenPopWindow(const std::string &content, Action Sure, Action Cancel)
{
    TipsWindow::Instance().CreatPopWindow(content, std::move(Sure), std::move(Cancel));
}

void UIGameManager::ToPlayTutorial(int id)
{
    if (const auto &tutorials = Instance().Teach; size_t(id) < tutorials.size())
        tutorialWanted(tutorials[size_t(id)]);
}

void UIGameManager::CheckAchievement()
{
    if (!TutorialState::TutorialPlaying)
        achievementsDue();
}

std::vector<std::shared_ptr<SkillData>> UIGameManager::GetWorldBossHelpSkill()
{
    if (gameType != GameType::渊魔兽挑战)
        return {};
    return WorldBossHelp::helpSkills;
}

// --- Activities

namespace {
struct PageRule {
    enum { VipUpTo = 1, StageFrom, LevelFrom };
    int page, kind, threshold;

    bool isMet() const
    {
        const PlayerData &player = PlayerDataManager::Instance().Player;
        return (kind == VipUpTo && VipTowerSys::VipLevel() <= threshold) ||
               (kind == StageFrom && player.Scene >= threshold) ||
               (kind == LevelFrom && player.Level >= threshold);
    }
};
}

// A rule is "page_kind_threshold". One of another shape is left out.
static std::vector<PageRule> GetAvtivityData()
{
    std::vector<PageRule> openDataList;
    for (const std::string &rule : split(join(UIGameManager::activitySites, ","), ",")) {
        auto parts = split(rule, "_");
        parts.resize(3);
        const auto page = toInt(parts[0]), kind = toInt(parts[1]), threshold = toInt(parts[2]);
        if (page && kind && threshold)
            openDataList.push_back({*page, *kind, *threshold});
    }
    return openDataList;
}

void UIGameManager::IsOpenActivityWindow(int pageId)
{
    static std::set<int> yetOpenPageId;
    if (IsEditor())
        return;
    for (const PageRule &rule : GetAvtivityData())
        if (rule.page == pageId && rule.isMet() && yetOpenPageId.insert(pageId).second) {
            OfferPeace::begin(); // an offer would take the place of the news
            return UIManagerBase::Instances->OpenPanel(PanelName::DailyActivity_Window);
        }
}

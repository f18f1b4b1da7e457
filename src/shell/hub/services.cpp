/*
 * Gathers small requests from windows and passes them on to the device, the publisher's SDK, the
 * tips window or the hub's scene objects. Features that lie above are not called directly:
 * tutorials and achievements are asked for through events that others listen to. The rules for the
 * activity pop-up arrive as text in activitySites and are parsed anew at each request, so a
 * changed list counts at once.
 */
#include "shell/hub/services.h"
#include "combat/core/scene/player_manager.h"
#include "data/save/profile.h"
#include "data/stages/fight_setup.h"
#include "economy/vip/vip_tower_sys.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/text/delimited.h"
#include "framework/notice/tips_window.h"
#include "inventory/stages/fight_state.h"
#include "sdk/common/test_helper.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/logs/log_sender.h"
#include "shell/hub/ui_game_manager.h"
#include "windows/ui_manager_base.h"

std::vector<std::string> HubServices::activitySites;
Event<const std::string &> HubServices::tutorialWanted;
Event<> HubServices::achievementsDue, HubServices::reviveVideoDue;

// --- Device and publisher

bool HubServices::IsAndroid()
{
    return Device::isAndroid();
}

bool HubServices::IsiOS()
{
    return Device::platform == Device::IPhone;
}

bool HubServices::IsEditor()
{
    return Device::isEditor();
}

bool HubServices::isSpecialChannel()
{
    return LChannelID::IsOperators();
}

int HubServices::LoadingParams()
{
    constexpr const char *loadingParmasKeys = "LoadingKey";
    // 0 stands for "not known yet", so the parameter is asked for again until it is something
    // else; then it stays for the run. ShowAdGiftWindow sets 1, after which the server is no
    // longer asked.
    if (loadingParmas == 0)
        loadingParmas = LBaseData::GetServerParamI(loadingParmasKeys, 0);
    return loadingParmas;
}

void HubServices::SendDeathLog(int Pass, int coins)
{
    if (LLogSender *sender = LQorvane::sender())
        sender->sendPlayLog(Pass, HudState::ReviveNum, float(PlayerDataManager::Instance().Player.Level), 0,
                            int(Time::sinceStart - HudState::GameTime),
                            coins == -1 ? PlayerManager::coins : coins);
}

void HubServices::InitUTestDll()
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

void HubServices::OpenFinalMask(bool Open)
{
    UIGameManager::Instance().FinalMask->setActive(Open);
}

void HubServices::SetReturnButton(bool value)
{
    if (const Ref<Object> button = UIGameManager::Instance().ReturnButton)
        button->setActive(value);
}

void HubServices::CreatTips(const std::string &Tips)
{
    TipsWindow::Instance().CreatTips(Tips);
}

void HubServices::OpenPopWindow(const std::string &content, std::function<void()> Sure,
                                std::function<void()> Cancel)
{
    TipsWindow::Instance().CreatPopWindow(content, std::move(Sure), std::move(Cancel));
}

void HubServices::ToPlayTutorial(int id)
{
    // The cast turns a negative id into a huge number, so -1 fails the same test as one past the
    // end, and nothing starts.
    if (const auto &tutorials = UIGameManager::Instance().Teach; size_t(id) < tutorials.size())
        tutorialWanted(tutorials[size_t(id)]);
}

void HubServices::CheckAchievement()
{
    // A check during a tutorial is not kept for later; somebody has to ask again afterwards.
    if (!TutorialState::TutorialPlaying)
        achievementsDue();
}

std::vector<std::shared_ptr<SkillData>> HubServices::GetWorldBossHelpSkill()
{
    if (HubState::gameType != GameType::渊魔兽挑战)
        return {};
    return WorldBossHelp::helpSkills;
}

// --- Activities

namespace {
// One condition for one page. The kinds are numbered 1, 2 and 3 in the rules' text, so their order
// here must stay. "5_3_20" opens page 5 from level 20 on, while kind 1 is an upper limit: "5_1_0"
// is for VIP level 0. Another kind is never met.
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
    // One entry may hold several rules, so all are joined and split again: "1_1_0,2_3_10" and
    // "3_2_5" give three.
    for (const std::string &rule : split(join(HubServices::activitySites, ","), ",")) {
        auto parts = split(rule, "_");
        // Makes the three reads below valid for a short rule, and cuts off what follows a third
        // part.
        parts.resize(3);
        const auto page = toInt(parts[0]), kind = toInt(parts[1]), threshold = toInt(parts[2]);
        // Tests whether each part was a number, not whether it is zero: a threshold of 0 is
        // accepted.
        if (page && kind && threshold)
            openDataList.push_back({*page, *kind, *threshold});
    }
    return openDataList;
}

void HubServices::IsOpenActivityWindow(int pageId)
{
    static std::set<int> yetOpenPageId;
    if (IsEditor())
        return;
    // The insertion stands last, so a page is used up only when a rule is met; until then it can
    // be asked for again. Several rules for one page are alternatives.
    for (const PageRule &rule : GetAvtivityData())
        if (rule.page == pageId && rule.isMet() && yetOpenPageId.insert(pageId).second)
            return UIManagerBase::Instances->OpenPanel(PanelName::DailyActivity_Window);
}

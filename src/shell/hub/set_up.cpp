// How the hub starts the game.
#include "combat/ports/hub_port.h"
#include "data/save/m_player_prefs.h"
#include "data/save/profile.h"
#include "economy/stamina/energys_manager.h"
#include "engine/core/resources.h"
#include "engine/device/device.h"
#include "framework/core/m_debug.h"
#include "inventory/heroes/power_news.h"
#include "sdk/common/l_log.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/overseas/tvxsdk.h"
#include "sdk/pay/l_payment.h"
#include "shell/hub/default_sdk_inf_impl.h"
#include "shell/hub/ui_game_manager.h"
#include "shell/language.h"
#include "windows/kept_windows.h"
#include "windows/ui_manager_base.h"

COMPONENT(UIGameManager)

Event<> UIGameManager::firstRun;

// The two lists stand here, since hundreds of files include the header.
const FieldTable &UIGameManager::fields() const
{
// The macro turns one list into both the names and the members, so the two cannot get out of step.
// Renaming a member renames its field as well.
#define LISTED(...) FieldTable(#__VA_ARGS__, this, __VA_ARGS__)
    static const FieldTable table =
        LISTED(isVIPVersion, AllowLog, AllowLogWarning, AllowLogError, developerMode, testChannel,
               SkipTorialStep, OpenBuy, forceOpenFestivalBtn, SupportLargePay, IsInfinite, DemoRoleID,
               CanUseHeroList, Teach, UIScene, Canvas0, Canvas1, eventSystem, uiPool, TutorialParent,
               dialogueParent, UICamera, UICamera_Popup, LoadingPanel, SceneLoadingPanel, ReturnButton,
               MoveEnergy, FinalMask, topBar, waitingOverlay);
#undef LISTED
    return table;
}

std::span<const Operation> UIGameManager::operations() const
{
    static const Operation all[] = {operation<UIGameManager, &UIGameManager::Return>("Return")};
    return all;
}

void UIGameManager::created()
{
    // Comes first, so that Instance() already answers for whatever the steps below call.
    _instance = this;
    AllowTestButton |= developerMode;
    ConsumeAndSetting = topBar;
    SweepLoad = waitingOverlay;

    // These only switch logging on: a false flag leaves what was allowed elsewhere.
    MDebug::AllowLog |= AllowLog;
    MDebug::AllowLogWarning |= AllowLogWarning;
    MDebug::AllowLogError |= AllowLogError;

    InitLanguage();
    // Android gives up this setting, so there ToCover loads the "start" scene.
    isVIPVersion &= !IsAndroid();
    // Must be known before LoadPrePanel below, which reads nothing ahead on such a device.
    isLowDevice = Device::memory < 1200;
    MDebug::Log("sdkinit end");
    listenToSdk();
    listenToFights();
    ReaFiles();
    LoadPrePanel();
    UIManagerBase::opening.listen(*this, keepLatestWindows);
    TVXSDK::Init();
}

void UIGameManager::listenToSdk()
{
    // The interface is registered only when the SDK reports its start. The jump event further down
    // ignores its argument and opens the same window for each target.
    SdkHost::OnInit.listen(*this, [] {
        LQorvane::Instance()->RegisterSDKInf(std::make_shared<DefaultSDKInfImpl>());
        LLog::SetPrintLogTypes(PrintLogLevel::ALL);
    });
    LQorvane::OnActivityJumpEvent.listen(*this, [](const std::string &) {
        UIManagerBase::Instances->OpenPanel(PanelName::DailyActivity_Window);
    });
}

void UIGameManager::listenToFights()
{
    // Fights know only the port, not the hub: they raise its events, and the hub answers with a
    // result window or the next scene. The first two handlers are lambdas because the functions
    // take a number, which defaults there.
    HubPort::UICamera = UICamera;
    HubPort::won.listen(*this, [] { OpenSuccessPanel(); });
    HubPort::lost.listen(*this, [] { OpenFailPanel(); });
    HubPort::wentOn.listen(*this, EnterSceondScene);
}

void UIGameManager::firstFrame()
{
    ReadToPlayList(DemoRoleID);
    CurrentLevel = PlayerDataManager::Instance().Player.Scene;
    // The scene's flag can only be lowered here: without a payment instance, or without large
    // charges, it becomes false.
    SupportLargePay = SupportLargePay && LPayment::Instance() && LPayment::Instance()->HasLargeCharge();
    PowerNews::CalculateTotalPower();
    // An unset test channel is ruled out before the comparison, so it cannot match a channel
    // without an ID.
    AllowTestButton |=
        LQorvane::Instance() && !testChannel.empty() && LQorvane::Instance()->getChannelID() == testChannel;
    EnergysManager::Instance(); // from now on stamina comes back
    // Stays last, since its listeners count on the line-up, level and power worked out above.
    firstRun();
}

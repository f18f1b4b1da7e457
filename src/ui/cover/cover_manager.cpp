/*
 * Runs the cover window, from its loading mask to the way into the game. Showing it sets
 * backgrounds, mail and reminders, while timers bring what must wait: the archive check after one
 * second, the UID and the start button after two. Start leads through EnterGame(), which chooses
 * by tutorial progress between the intro, the choice of a role and the town. Statics in this file
 * keep the mask, the reminder and the ad page to once in a run.
 */
#include "ui/cover/cover_manager.h"
#include "data/clock/time_data_manager.h"
#include "data/save/tutorial_record.h"
#include "economy/purchases/lost_orders.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "framework/battle/asset_bundles.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/show_effects.h"
#include "inventory/logs/send_data.h"
#include "inventory/mail_news.h"
#include "sdk/common/l_log.h"
#include "sdk/common/server_params.h"
#include "sdk/domestic/l_qorvane.h"
#include "sdk/pay/voza_manager.h"
#include "shell/hub/loading_pages.h"
#include "shell/hub/ui_game_manager.h"
#include "ui/kit/kit.h"
#include "ui/stages/input_hold.h"
#include "windows/page_jumps.h"

WINDOW(CoverManager, Cover)

// Once in a run, however often the cover comes back.
static bool showLoadingMask = false, showGameRemind = false, yetOpenADPage = false;

void CoverManager::_Awake()
{
    // The exchange gives the old value, so the mask is up the first time and down on later covers.
    loadingMask->setActive(!std::exchange(showLoadingMask, true));
    start(raiseCurtain());
}

Routine CoverManager::raiseCurtain()
{
    if (UIGameManager::Instance().isVIPVersion)
        co_await nextFrame();
    else if (Scene::name() != "start")
        co_await loadScene("start");
    loadingMask->get<DOAlpha>()->setEnabled(true);
    // The empty tween is only a timer of 3 seconds. The callback holds the mask itself, so it
    // doesn't need this window.
    Tween::run(*loadingMask, 3, [](float) {}).onEnd([mask = loadingMask] { mask->setActive(false); });
}

void CoverManager::_OnEnable()
{
    const bool isVip = UIGameManager::Instance().isVIPVersion;
    normalBG->setActive(!isVip);
    vipBG->setActive(isVip);
    if (HubState::ConsumeAndSetting)
        HubState::ConsumeAndSetting->setActive(false);
    SceneChanges::SetCover_MainMask(false);
    // Called by name: renaming the method means changing this string, too.
    invoke("UpdateUID", 2);
    GetMailNum();
    whileShown(MailNews::onUpdateMail, [this] { GetMailNum(); });
    // The flag is spent only on the channels that show the reminder, since the exchange is reached
    // only there.
    if ((LChannelID::IsCU() || LChannelID::IsCT()) && !std::exchange(showGameRemind, true))
        gameRemind->setActive(true);
}

void CoverManager::firstFrame()
{
    LLog::SetPrintLogTypes(PrintLogLevel::NONE);
    AudioManager::Instance().PlayBGM(AudioName::主界面开场);
    InitBtn();
    // A first value; UpdateUID() writes it again later.
    uid->set("UID:" + UID());
    if (HubServices::IsAndroid() || HubServices::IsiOS())
        InitOperator();
    if (LQorvane::Instance() && !std::exchange(yetOpenADPage, true))
        LQorvane::Instance()->GetAdPage();
    if (OnStart)
        OnStart();
    DelayAction(1, [this] { DelayCheckArchive(); });
}

// By now the servers have answered.
void CoverManager::UpdateUID()
{
    uid->set("UID:" + UID());
    for (const Ref<Object> &late : {cdkeyObj, delayShowObject, BtnStartGame})
        late->setActive(true);
}

void CoverManager::GetMailNum()
{
    AnalysisMail(MailNews::GetNotReadMailNum());
}

void CoverManager::AnalysisMail(int unread)
{
    mailNum->set(toText(unread));
    // The parent goes with the number, so that no empty badge is left at 0.
    mailNum->object().parent()->setActive(unread > 0);
}

void CoverManager::DelayCheckArchive()
{
    // Either a copy is asked for or the reports of lost orders are taken now; EnterGame() takes
    // them in any case.
    gameArchiveButton->setActive(isArchiveOpen());
    if (isArchiveOpen())
        askForCopy();
    else
        LostOrders::takeReports();
}

// --- Into the game

void CoverManager::BtnOfStartGame()
{
    // Both are needed: a connection and a clock that was set by the server.
    if (SdkHost::isOnline() && TimeDataManager::isServerTime)
        return EnterGame();
    MDebug::Log(SdkHost::isOnline());
    toast("kqe_286");
}

void CoverManager::EnterGame()
{
    // Values of FirstCG: 0 plays the intro, 1 goes on to the choice of a role, and others go to
    // the main panel.
    enum { NewPlayer, SawTheIntro };
    // More taps during a load are dropped, so that it isn't begun twice.
    if (GameManager::Instance().isLoading)
        return;
    if (GameManager::Instance().isAssetbundlePool && !AssetBundles::isLoaded("mrole_prefabs"))
        return toast("kqe_307");

    LostOrders::takeReports();
    const int progress = TutorialRecord::GetTutorial("FirstCG");
    if (progress == NewPlayer) {
        SendPageJumpManager::SendPageJump("初始CG场景");
        SceneChanges::EnterLevel("CGtest_G", GameType::UI);
        HidePanelSelf();
    } else if (progress == SawTheIntro) {
        start(enterTown(PanelName::SelectDefaultRole));
    } else {
        // showLoading is used up here, so the loading way out of a level is taken once for each
        // time it is set.
        if (std::exchange(showLoading, false))
            SceneChanges::ExitLevel(true);
        else
            start(enterTown(PanelName::MainPanel));
        SendData::SendDatas(10);
    }
}

// Further taps on "Start" weren't meant for what comes up below it.
static Routine awaitLastTap()
{
    constexpr double rest = 0.4, mostPatience = 1.5;
    constexpr float sameSpot = 60;
    // Holds the input for as long as this routine lives.
    const InputHold hold(UIGameManager::Instance().FinalMask);
    const Vec2 spot = EventSystem::position();
    const double began = Time::sinceStart;
    // Each tap near the first spot grants another 0.4 seconds: one at 0.3 moves the end to 0.7.
    // After 1.5 seconds it ends regardless, so a restless finger can't lock the game.
    for (double last = began; Time::sinceStart < std::min(last + rest, began + mostPatience);
         co_await nextFrame())
        if (EventSystem::wentDown() && (EventSystem::position() - spot).length() < sameSpot)
            last = Time::sinceStart;
}

Routine CoverManager::enterTown(PanelName window)
{
    SceneChanges::SetCover_MainMask(true);
    AudioManager::Instance().StopBGM();
    co_await loadScene("0-0");
    SceneChanges::SetCover_MainMask(false);
    // Started on the manager and not on this window, and before the next one opens, which is what
    // the taps would hit.
    UIGameManager::Instance().start(awaitLastTap());
    ShowPanel(window);
}

// --- Out of it

void CoverManager::OpenExitSure()
{
    // One press closes one thing: an open box first, then a tips window, which is answered with
    // no. Only with neither open is the player asked about leaving.
    for (const Ref<Object> &box : {CDKeyWindow, AboutBox, HelpBox})
        if (box->isActive())
            return box->setActive(false);
    if (TipsWindow::isHaveWindow)
        return TipsWindow::Instance().BtnSure(false);
    confirm("Rv_exit1", [self = Ref(*this)] { self->ExitGame(); });
}

void CoverManager::ExitGame()
{
    // While the reminder is open, leaving only closes it.
    if (gameRemind->isActive())
        return BtnOfCloseGameRemind();
    MDebug::Log("exit");
    VOZAManager::Instance()->sdkInstance->ExitGame();
}

void CoverManager::CloseBox()
{
    AboutBox->setActive(false);
    HelpBox->setActive(false);
}

void CoverManager::BtnOfCloseGameRemind()
{
    gameRemind->setActive(false);
}

// --- The drawer

void CoverManager::OpenButtons()
{
    constexpr float apart = 50, eachTakes = 0.05f;
    // The old value is taken, so isOpenButton tells what the next press will do: true spreads the
    // buttons.
    const bool spreads = std::exchange(isOpenButton, !isOpenButton);
    drawer->setActive(true);
    float place = 0;
    for (Object *button : drawer->children())
        if (button->isActive()) {
            // Only active buttons count, so hidden ones leave no gap. The third goes to 150 in
            // 0.15 seconds, and all go back to 0 when closing.
            ++place;
            // Stops a move still under way, so that quick presses don't pull a button both ways.
            Tween::kill(*button);
            Tween::moveToX(*button, spreads ? apart * place : 0, eachTakes * place);
        }
    Tween::kill(*ButtonImage);
    Tween::rotateTo(*ButtonImage, {0, 0, spreads ? 0.f : 180.f}, eachTakes * place, RotateMode::FastBeyond360)
        .onEnd([this, spreads] { drawer->setActive(spreads); });
}

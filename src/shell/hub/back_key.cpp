// The device's back key, which is Escape on a desktop, and the pause of a fight when the app is left.
#include "combat/core/scene/player_manager.h"
#include "economy/videos/video_play_manager.h"
#include "engine/stage/stage.h"
#include "engine/ui/event_system.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "shell/hub/ui_game_manager.h"
#include "windows/ui_manager_base.h"

// The first of these windows that is shown, or none.
static Object *shownOf(std::initializer_list<PanelName> names)
{
    // The order of the names decides when two windows are shown. A window that find() doesn't know
    // is passed over, so callers may ask for one that isn't there.
    for (const PanelName name : names)
        if (Object *window = UIManagerBase::Instances->find(name); window && window->isShown())
            return window;
    return nullptr;
}

static void goBackInBattle()
{
    using enum PanelName;
    UIManagerBase &windows = *UIManagerBase::Instances;
    // Looked up once, before anything closes. A pop-up takes the key for itself in the HUD and
    // result branches, so it needs a second press to reach what lies below.
    const Object *popUp = windows.JudgeHavePopUpWindow();
    if (shownOf({FightPanel})) {
        if (popUp)
            windows.HidePanel(parsePanelName(popUp->name()));
        else if (GameManager::Instance().gamestate == GameState::GameRun) // a pause would undo a win
            windows.OpenPanel(Setting_Window);
    } else if (shownOf({MonthCardDemoPanel})) { // in the HUD's place
        windows.MyReturn();
    } else if (Object *result = shownOf({SuccessPanel, NormalFailPanel, PVPEndPanel, PoliceSuccessPanel})) {
        if (popUp)
            windows.MyReturn();
        else
            result->send("BtnExit");
    }
}

static void goBackInMenu()
{
    // The celebration is left by its own exit button, but only once no pop-up is left to close;
    // until then the key goes to MyReturn() like that of any other menu.
    if (Object *celebration = shownOf({PanelName::CompleteAdvance, PanelName::GetHero});
        celebration && !UIManagerBase::Instances->hasPopUpToLeave())
        celebration->send("BtnExit");
    else
        UIManagerBase::Instances->MyReturn();
}

static void pauseFight()
{
    // frame() calls this on every frame without focus, so the test for Setting_Window keeps it
    // from being opened again and again. The game state is tested too, since the HUD alone doesn't
    // prove that the fight is running.
    const GameType type = HubState::gameType;
    const bool canPause = type != GameType::Tutorial && type != GameType::PVP && type != GameType::MultiPvp;
    if (GameManager::Instance().gamestate == GameState::GameRun && HubState::isCanReturn && canPause &&
        shownOf({PanelName::FightPanel}) && !shownOf({PanelName::Setting_Window}))
        UIManagerBase::Instances->OpenPanel(PanelName::Setting_Window);
}

void UIGameManager::frame()
{
    if (EventSystem::wentDown(Key::Back))
        Return();
    if (!Stage::hasFocus && !PlayerManager::isAutomod) // heroes who fight by themselves need nobody
        pauseFight();
}

void UIGameManager::Return()
{
    // These guards stand before everything else, so while a video plays or a tutorial runs the key
    // doesn't even answer an open tip.
    if (!isCanReturn || VideoPlayManager::isPlaying())
        return;
    if (TutorialState::TutorialPlaying)
        return MDebug::Log("教程中不执行");
    if (gameType == GameType::Tutorial)
        return;
    TipsWindow &tips = TipsWindow::Instance();
    // An open tip is answered with false and uses up the key. It is asked before isLoading, so it
    // can be dismissed during loading, while windows can't.
    if (tips.GameWindow && tips.GameWindow->isActive())
        tips.BtnSure(false);
    else if (!GameManager::Instance().isLoading)
        isInGame ? goBackInBattle() : goBackInMenu();
}

void UIGameManager::appPaused(bool paused)
{
    MDebug::LogError("IsCUEnter");
    if (GameManager::Instance().gamestate != GameState::GameRun)
        return;
    // Only leaving opens the settings; coming back closes nothing, so the player resumes the fight
    // by hand.
    if (paused)
        pauseFight();
    MDebug::LogError("IsCUExit");
}

/*
 * Turns a press of the back key into one step back: an open tips window is answered with false
 * first, otherwise the UI manager goes back. Tutorials and screens that forbid returning ignore
 * it.
 */
#include "shell/back_key.h"
#include "engine/ui/event_system.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "windows/ui_manager_base.h"

COMPONENT(BackKey)

void BackKey::frame()
{
    if (EventSystem::wentDown(Key::Back))
        Return();
}

void BackKey::Return()
{
    const bool isTutorial = TutorialState::TutorialPlaying || HubState::gameType == GameType::Tutorial;
    if (!HubState::isCanReturn || isTutorial)
        return;
    TipsWindow &tips = TipsWindow::Instance();
    if (tips.GameWindow && tips.GameWindow->isActive())
        return tips.BtnSure(false);
    UIManagerBase::Instances->MyReturn();
}

#include "windows/ends_with.h"
#include "data/clock/occasion.h"
#include "data/clock/time_data_manager.h"
#include "engine/core/time.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "framework/notice/tips_window.h"
#include "windows/panel.h"
#include "windows/ui_manager_base.h"

COMPONENT(EndsWith)

static std::vector<Ref<EndsWith>> shownNow; // what lies above another comes after it

void EndsWith::shown()
{
    running = Occasion::of(occasion).running();
    shownNow.emplace_back(this);
}

void EndsWith::hidden()
{
    std::erase(shownNow, this);
}

bool EndsWith::isOver() const
{
    return running.empty() || Occasion::of(occasion).running() != running;
}

// Not on the cover, nor in the middle of a lesson or of a way to another scene.
static bool mayLeave()
{
    return TimeDataManager::isServerTime && UIManagerBase::Instances->find(PanelName::MainPanel) &&
           !TutorialState::TutorialPlaying && !UIManagerBase::IsInCoroutine &&
           !GameManager::Instance().isLoading;
}

// The lowest closes first and takes the others along, so the player is told once.
void EndsWith::frame()
{
    constexpr int sometimes = 16;
    if (Time::frame % sometimes != 0 || !mayLeave() || !isOver())
        return;
    const char *const words = Occasion::of(occasion).over;
    for (const Ref<EndsWith> &each : std::vector(shownNow))
        if (each && each->isShown() && each->isOver())
            each->close();
    toast(words);
}

// A window's own way back may stop at a question, or on another of its pages.
static void leave(Object &window)
{
    const auto panel = window.get<Panel>();
    if (!panel)
        return window.setActive(false);
    for (const Call &call : std::vector(panel->function))
        call(window);
    TipsWindow::Instance().BtnSure(false);
    if (window.isActive())
        UIManagerBase::Instances->leave(panel->CurrentPanelName);
}

void EndsWith::close()
{
    Object *window = &object();
    while (window && !window->get<Panel>())
        window = window->parent();
    if (!window)
        return object().setActive(false);
    TipsWindow::Instance().BtnSure(false);
    for (Object *top; (top = UIManagerBase::Instances->JudgeHavePopUpWindow()) && top != window;)
        leave(*top);
    if (onEnded.empty())
        return leave(*window);
    for (const Call &call : std::vector(onEnded))
        call(object());
}

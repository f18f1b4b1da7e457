// Words for steps files: windows by their names, as menus and the device's back key reach them.
#include "engine/core/resources.h"
#include "engine/steps/steps.h"
#include "engine/ui/event_system.h"
#include "framework/notice/tips_window.h"
#include "windows/ui_manager_base.h"

static UIManagerBase &windowManager()
{
    if (!UIManagerBase::Instances)
        throw StepFailed("no scene with windows is open yet");
    return *UIManagerBase::Instances;
}

static void open(const StepWords &given)
{
    const PanelName name = parsePanelName(given[0]);
    if (name == PanelName::Null)
        throw StepFailed("no window has this name");
    windowManager().OpenPanel(name);
}

// For a pop-up that has no PanelName: it is put beside one that has.
static void makePopUp(const StepWords &given)
{
    Resources::make(given[0], windowManager().windowOf(PanelName::ReceiveReward_Window).parent());
}

static void goBack(const StepWords &)
{
    for (const auto kind : {InputEvent::Kind::KeyDown, InputEvent::Kind::KeyUp})
        EventSystem::handle({.kind = kind, .key = Key::Back});
}

static void ask(const StepWords &given)
{
    TipsWindow::Instance().CreatPopWindow(given[0], nullptr);
}

static const StepWord words[] = {
    {"question", "TEXT", ask, StepWord::Move},
    {"open", "WINDOW", open, StepWord::Move},
    {"pop-up", "TEMPLATE", makePopUp, StepWord::Move},
    {"back", "", goBack, StepWord::Move},
};

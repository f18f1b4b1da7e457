#include "windows/waitting_window.h"
#include "engine/core/time.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "windows/base_panel.h"
#include "windows/ui_manager_base.h"

WINDOW(WaittingWindow, Waitting_Window)

void WaittingWindow::OnShow(std::function<void()> then, float seconds)
{
    action = std::move(then);
    endTime = seconds;
}

void WaittingWindow::shown()
{
    backKey.set(true);
    beginTiem = 0;
}

void WaittingWindow::frame()
{
    beginTiem += Time::unscaledDelta;
    if (beginTiem <= endTime)
        return;
    if (const auto giveUp = action) {
        giveUp();
    } else {
        toast("kqe_321");
        UIManagerBase::Instances->MyReturn();
    }
    UIManagerBase::Instances->HidePanel(PanelName::Waitting_Window);
}

void WaittingWindow::hidden()
{
    backKey.set(false);
    OnShow(nullptr, usualTime);
}

/*
 * Counts unscaled seconds while it is shown and, once the limit is passed, runs the given action
 * or steps back, then hides itself. Action and limit are static, so they are set before the
 * showing, and hiding puts the usual ones back.
 */
#include "windows/waitting_window.h"
#include "engine/core/time.h"
#include "framework/core/state.h"
#include "framework/notice/notices.h"
#include "sdk/common/sdk_host.h"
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
    // A copy is called, because the action may itself lead to OnShow, which would replace the
    // function while it runs.
    if (const auto giveUp = action) {
        giveUp();
    } else {
        toast("kqe_321");
        UIManagerBase &windows = *UIManagerBase::Instances;
        // The back key does nothing without a network, and a window that knows nothing must not stay.
        SdkHost::isOnline() ? windows.MyReturn() : windows.goBack();
    }
    UIManagerBase::Instances->HidePanel(PanelName::Waitting_Window);
}

void WaittingWindow::hidden()
{
    backKey.set(false);
    OnShow(nullptr, usualTime);
}

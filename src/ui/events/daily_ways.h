#pragma once
#include "features/events/daily_tasks.h"
#include "windows/panel_name.h"

// How a window shows a mode that is worth a visit each day, and where it leads.
struct DailyWay {
    const char *name, *sign, *place;
    PanelName window;
};

const DailyWay &wayTo(DailyMode mode);
std::string whyNotToday(DailyMode mode);

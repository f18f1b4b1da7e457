#pragma once
#include "engine/text/dates.h"

// How long something takes or lasts, as the player reads it: "12d 5h 30m", "05:20:00", "19:59".
std::string timeText(int64_t seconds);
std::string dayText(DateTime day); // "12 May"

// What keeps a day from being paid twice, and anybody from waiting for a clock that was wrong.
#pragma once
#include "engine/text/dates.h"

// The publisher tells the time. Its answer may have been long under way, or was meant for another question:
// then the clock runs on. One that is wrong by a day or more is set right.
void takeTime(DateTime told);

// Seconds of a wait that is never longer than `longest`. When more is left, the clock that set it ran ahead.
int secondsLeft(DateTime end, int longest);

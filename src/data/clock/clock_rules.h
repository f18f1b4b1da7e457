// What keeps a day from being paid twice, and anybody from waiting for a clock that was wrong.
#pragma once
#include "engine/text/dates.h"
#include <optional>
#include <string>

// The publisher tells the time. Its answer may have been long under way, or was meant for another question:
// then the clock runs on. One that is wrong by a day or more is set right.
void takeTime(DateTime told);

// A moment from which somebody waits. One ahead of now was set by a clock that was wrong, or further east:
// the wait begins now. True then, and the caller saves it.
bool bringBack(DateTime &since);

// By how many seconds the clock has gone back since TimeDataManager::RecordTime noted this: it was wrong, or
// further east. Work that goes back as far has as much left as before.
std::int64_t secondsTakenBack(const std::string &latest);

// The end of what lasts so many days. One further off was noted by a clock that was wrong, or is wrong now:
// so it is kept under this name, and holds again once it can be true.
DateTime rightEnd(const std::string &name, DateTime noted, int days);
// The same for what began on the day in this entry of MPlayerPrefs; none before that.
std::optional<DateTime> endSince(const std::string &entry, int days);

// Seconds of a wait that TimeDataManager::RecordTime noted by its end. It is never longer than `longest`.
int secondsLeft(const std::string &key, int longest);

// What keeps a day from being paid twice, and anybody from waiting for a clock that was wrong.
#pragma once
#include "engine/text/dates.h"
#include <optional>
#include <string>

// The publisher tells the time, and the clock follows, but for an answer that was under way over midnight.
void takeTime(DateTime told);

// A moment from which somebody waits. One ahead of now was set by a clock that was wrong, or further east:
// the wait begins now. True then, and the caller saves it.
bool bringBack(DateTime &since);

// The end of what lasts so many days from the one in this entry of MPlayerPrefs; none before that.
std::optional<DateTime> endSince(const std::string &entry, int days);

// Seconds of a wait that TimeDataManager::RecordTime noted by its end. It is never longer than `longest`.
int secondsLeft(const std::string &key, int longest);

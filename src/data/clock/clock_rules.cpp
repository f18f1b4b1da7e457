/*
 * Decides which time the clock takes and how long a wait still lasts, measured against
 * TimeDataManager's NowTime().
 */
#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"

// An answer that was under way over midnight would bring back a day that has been paid.
static bool isLate(DateTime told, DateTime now)
{
    // With the clock at 00:01:00, an answer of 23:59:30 lies 90 seconds back on another day and is
    // late; one 300 seconds back is not.
    constexpr int longest = 300; // seconds
    const int back = TimeDataManager::GetDeltaTime(now, told);
    return !isSameDay(told, now) && back > 0 && back < longest;
}

void takeTime(DateTime told)
{
    static bool isFirst = true; // until then it is the device's clock
    const DateTime now = TimeDataManager::NowTime();
    TimeDataManager::setNowTime(!std::exchange(isFirst, false) && isLate(told, now) ? now : told);
}

bool bringBack(DateTime &since)
{
    const DateTime now = TimeDataManager::NowTime();
    const bool isAhead = TimeDataManager::isServerTime && since > now;
    if (isAhead)
        since = now;
    return isAhead;
}

std::optional<DateTime> endSince(const std::string &entry, int days)
{
    const auto day = DateTime::parse(MPlayerPrefs::GetString(entry));
    return day ? std::optional(day->addDays(days)) : std::nullopt;
}

int secondsLeft(const std::string &key, int longest)
{
    // With `longest` 600 and an end noted 900 seconds ahead, the start lies 300 ahead. Under
    // server time it moves to now, the end is noted anew, and 600 are left.
    DateTime since = TimeDataManager::GetRecordTime(key).addSeconds(-longest);
    if (bringBack(since))
        TimeDataManager::RecordTime(key, longest);
    const int left = TimeDataManager::GetDeltaTime(since.addSeconds(longest), TimeDataManager::NowTime());
    return std::clamp(left, 0, longest);
}

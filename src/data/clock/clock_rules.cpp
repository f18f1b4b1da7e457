#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"

// A minute or two set the clock right. More would bring back hours in which something has grown already, and
// any step over midnight a day that has been paid.
static bool isLate(DateTime told, DateTime now)
{
    constexpr int ordinary = 120; // seconds
    const int back = TimeDataManager::GetDeltaTime(now, told);
    return back > (isSameDay(told, now) ? ordinary : 0) && back < TimeSpan::day;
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
    DateTime since = TimeDataManager::GetRecordTime(key).addSeconds(-longest);
    if (bringBack(since))
        TimeDataManager::RecordTime(key, longest);
    const int left = TimeDataManager::GetDeltaTime(since.addSeconds(longest), TimeDataManager::NowTime());
    return std::clamp(left, 0, longest);
}

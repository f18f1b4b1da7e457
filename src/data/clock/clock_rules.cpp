#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"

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

int secondsLeft(DateTime end, int longest)
{
    const int left = TimeDataManager::GetDeltaTime(end, TimeDataManager::NowTime());
    return left > longest ? 0 : std::max(0, left);
}

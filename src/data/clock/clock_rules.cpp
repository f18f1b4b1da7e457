#include "data/clock/clock_rules.h"
#include "data/clock/time_data_manager.h"

void takeTime(DateTime told)
{
    static bool isFirst = true; // until then it is the device's clock
    const DateTime now = TimeDataManager::NowTime();
    const bool isLate = !std::exchange(isFirst, false) && told < now && (now - told).totalDays() < 1;
    TimeDataManager::setNowTime(isLate ? now : told);
}

int secondsLeft(DateTime end, int longest)
{
    const int left = TimeDataManager::GetDeltaTime(end, TimeDataManager::NowTime());
    return left > longest ? 0 : std::max(0, left);
}

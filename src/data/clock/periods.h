// The days and weeks by which modes count their tries, on the trusted clock.
#pragma once
#include "data/clock/time_data_manager.h"

namespace periods {

inline int weekdayFromMonday()
{
    return TimeDataManager::GetChineseWeek(TimeDataManager::NowTime().dayOfWeek()) - 1;
}

inline DateTime weekOf(DateTime day) // its Monday
{
    return day.date().addDays(-(day.dayOfWeek() + 6) % 7);
}

inline DateTime nextDay()
{
    return TimeDataManager::NowTime().date().addDays(1);
}

inline DateTime nextWeek()
{
    return nextDay().addDays(6 - weekdayFromMonday());
}

// By the day of the year alone, as most saves have always been judged. An unset date is never today.
inline bool isToday(DateTime day)
{
    return day.isSet() && day.dayOfYear() == TimeDataManager::NowTime().dayOfYear();
}

// For a record that knows the day of its tries: true when that day is over, and it is today's from now on.
inline bool beginsNewDay(DateTime &day)
{
    if (TimeDataManager::IsSameDay(day))
        return false;
    day = TimeDataManager::NowTime();
    return true;
}

}

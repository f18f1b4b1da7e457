// What lasts for a day ends, as it does at midnight.
#pragma once
#include "data/clock/time_data_manager.h"

inline void beginNextDay()
{
    TimeDataManager::setNowTime(TimeDataManager::NowTime().addDays(1));
    TimeDataManager::ClearData();
}

// What lasts for a day ends, as it does at midnight.
#pragma once
#include "data/clock/dated_entries.h"
#include "data/clock/time_data_manager.h"

inline void beginNextDay()
{
    DatedPart::turnAll(); // notes the day that ends
    TimeDataManager::setNowTime(TimeDataManager::NowTime().addDays(1));
    DatedPart::turnAll();
    TimeDataManager::ClearData();
}

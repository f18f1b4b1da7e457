#pragma once
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"

// A number that the player uses up during a day: free draws, tries, adverts. The feature's ClearData resets
// it.
class DailyCounter {
public:
    constexpr DailyCounter(const char *key, int start) : key(key), start(start) {}

    int left() const { return MPlayerPrefs::GetInt(key, start); }
    void set(int value) const { MPlayerPrefs::SetInt(key, value); }
    bool use() const // false when there is none left
    {
        const int now = left();
        if (now > 0)
            set(now - 1);
        return now > 0;
    }
    void reset() const { set(start); }

private:
    const char *const key;
    const int start;
};

// Whether something was already done today.
class DayStamp {
public:
    constexpr explicit DayStamp(const char *key) : key(key) {}

    bool isToday() const
    {
        const auto day = DateTime::parse(MPlayerPrefs::GetString(key));
        return day && TimeDataManager::IsSameDay(*day);
    }
    void set() const { MPlayerPrefs::SetString(key, TimeDataManager::NowTime().shortText()); }

private:
    const char *const key;
};

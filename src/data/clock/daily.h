#pragma once
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"

// A number of the day: tries that are left, or videos that were seen. The feature's ClearData begins it anew.
class DailyCounter {
public:
    constexpr explicit DailyCounter(const char *key, int start = 0) : key(key), start(start) {}

    int today() const { return MPlayerPrefs::GetInt(key, start); }
    void set(int value) const { MPlayerPrefs::SetInt(key, value); }
    void add(int more) const { set(today() + more); }
    bool use() const // false when there is none left
    {
        const int now = today();
        if (now > 0)
            set(now - 1);
        return now > 0;
    }
    void reset() const { set(start); }
    void erase() const { MPlayerPrefs::DeleteKey(key); } // the same, and leaves nothing in the save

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

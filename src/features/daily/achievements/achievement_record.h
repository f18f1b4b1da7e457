#pragma once
#include "engine/text/dates.h"
#include <array>
#include <map>

// The deeds by which achievements are judged.
struct AchievementRecord {
    struct Times {
        int total = 0, today = 0;
    };
    using ByQuality = std::array<int, 5>; // every piece that was made at a quality or raised to it

    DateTime currentTime; // the day of the counts of today
    int CurrentDailyAchievementCount = 0;
    std::map<int, Times> done; // by Deed::Kind
    int WinPVPTimesTotal = 0, WinPVPTimesToday = 0;
    int EquipmentNumber = 0, RuneNumber = 0, CardNumber = 0, ZecterNumber = 0;
    ByQuality EquipmentQualityNumber{}, RuneQualityNumber{}, CardQualityNumber{}, ZecterQualityNumber{};
    bool endJoureny = false;
    int selectRoleId = 0; // the journey's hero, by its base id

    Times timesOf(int deed) const;
    void beginDay(DateTime now);

    std::string ToString() const;
    static std::optional<AchievementRecord> Parse(const std::string &text);
    static AchievementRecord InitOld(); // of the values that older versions kept each under its name
};

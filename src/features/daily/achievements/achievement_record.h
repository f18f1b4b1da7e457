#pragma once
#include "engine/text/dates.h"
#include <array>

// The deeds by which achievements are judged.
struct AchievementRecord {
    using ByQuality = std::array<int, 5>; // every piece that was made at a quality or raised to it

    DateTime currentTime; // the day of the counts of today
    int CurrentDailyAchievementCount = 0;
    int FinishStoryModeTimesTotal = 0, FinishStoryModeTimesToday = 0;
    int EnterPVPTimesTotal = 0, EnterPVPTimesToday = 0;
    int WinPVPTimesTotal = 0, WinPVPTimesToday = 0;
    int FinishPrisionTimesTotal = 0, FinishPrisionTimesToday = 0;
    int FinishFCTowerTimesTotal = 0, FinishFCTowerTimesToday = 0;
    int EquipmentLevelUpTimesTotal = 0, EquipmentLevelUpTimesToday = 0;
    int EquipmentNumber = 0, RuneNumber = 0, CardNumber = 0, ZecterNumber = 0;
    ByQuality EquipmentQualityNumber{}, RuneQualityNumber{}, CardQualityNumber{}, ZecterQualityNumber{};
    bool endJoureny = false;
    int selectRoleId = 0; // the journey's hero, by its base id

    void beginDay(DateTime now);

    std::string ToString() const;
    static std::optional<AchievementRecord> Parse(const std::string &text);
    static AchievementRecord InitOld(); // of the values that older versions kept each under its name
};

#pragma once
#include "features/daily/achievements/achievement_record.h"
#include "features/daily/achievements/deeds.h"
#include "features/daily/common/rewards.h"
#include <memory>

struct Achievement;
struct HeroData;

enum class AchievementType { equipment = 1, role, rune, card, player, level, daily };

// Counts the player's deeds, judges the achievements by them, and keeps the hero journey: a chain of steps
// for new players, which are rows of the same table. What a player has reached lies on those rows.
struct AchievementDataManager {
    using Row = std::shared_ptr<Achievement>;
    using Rows = std::vector<Row>;

    static constexpr int dailyTag = 1, journeyTag = 5;
    enum JourneyStep { Strengthen = 1, GrowHero, Bless, RaiseCard, WinStage = 6, Lesson = 8 };

    // --- Counting. A quality outside 1 to 5 is not counted.

    static const AchievementRecord &counters();
    static void countDeed(Deed::Kind kind, int times = 1, bool send = true);
    static void CountStoryMode() { countDeed(Deed::Story, 1, false); }
    static void CountFinishFCTowerTimes() { countDeed(Deed::Tower); }
    static void CountFinishPrisionTimes() { countDeed(Deed::Prison); }
    static void CountEnterPVPTimes() { countDeed(Deed::Arena); }
    static void CountEquipmentLevelUpTimes(int levels) { countDeed(Deed::EquipmentLevels, levels); }
    static void CountWinPVPTimes();
    static void CountEquipmentNumber(bool send = true);
    static void CountEquipmentQualityNumber(int quality, bool send = true);
    static void CountRuneNumber();
    static void CountRuneQualityNumber(int quality);
    static void CountZecterNumber();
    static void CountZecterQualityNumber(int quality);
    static void CountCardNumber();
    static void CountCardQualityNumber(int quality);
    static void ClearData(); // a new day

    // --- Judging and claiming

    static const Rows &getAchievementList();
    static void sortAchievementList(); // what waits to be claimed, what is open, what is done
    static Rows ScreenMissionList(AchievementType type); // the permanent ones that are still open
    static Rows ScreenAchieveList(int missionTag);
    static int getRoleNumberOfLevel(int level); // owned or not
    static int getRoleNumberOfQuality(int quality);
    static daily::Goal progressOf(const Achievement &row); // as the player sees it; none is 0 of 0

    static void CheckMissionAchievement();
    static void CheckMissionAchievement(AchievementType type);
    static void CheckAchievement();                   // judges, and marks what was reached as announced
    static bool CheckAch(bool isAll, int missionTag); // whether something waits to be claimed
    static void setShowComplete();
    static void setAwardGot(Achievement &row);
    static void AddAchievementAward(const Achievement &row);

    // --- The hero journey: hero_journey.cpp. Only its current step moves.

    static Rows getHeroJourneyList(); // the steps that are not claimed
    static Row getCurrentHeroJourney();
    static void CheckHeroJourney();
    static void FinishLevel(int levelType, int mapId);
    static void FinishIntensify(int missionType);
    static void FinishTeach(int teachId);

    static int GetSelectHeroId() { return counters().selectRoleId; }
    static bool IsEndJoureny() { return counters().endJoureny; }
    static void SaveSelectHeroId(int id);
    static void SaveEndJoureny();
    static std::shared_ptr<HeroData> SelecteRole(); // none before one is chosen

    static daily::Goal progressOfStep(const Achievement &step); // 0 of 0 where there is none to show
    static GoodsInfo rewardOfStep(const Achievement &step);     // the first that its row names
    static bool chooseJourneyHero(const HeroData &hero);        // grants it; once only
    static bool claimStep();                                    // the current one, if it is reached

private:
    static AchievementRecord &record();
    static void ReadAchievementData();
    static void SaveAchievementData(bool send = true);
    static void saveList(bool send = true);
    static void count(int &number, bool send = true);
    static void countQuality(AchievementRecord::ByQuality &counts, int quality, bool send = true);
    static void judge(AchievementType type);
    static void judgeDaily(AchievementType type);
};

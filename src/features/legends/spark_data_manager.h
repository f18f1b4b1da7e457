#pragma once
#include "data/tables/rows/challenges.h"
#include "features/modes/common/multi_hero_data.h"
#include "inventory/stages/stage_drops.h"
#include <memory>
#include <optional>

struct HeroData;

// This week's climb.
struct SparkRecord {
    int currentLayer = 0;
    int currentLevelId = 0; // the one to fight next; 0 at the top
    int currentScore = 0, lastLevel = 0;
    std::vector<std::pair<int, int>> useHeroDic; // who has fought, and how often it still may

    static std::optional<SparkRecord> AnaysisData(const std::string &data);
    std::string ToString() const;
};

// The spark trial: eight layers of steps, to be climbed anew each week. A step lets in only heroes of
// some kind, and no hero wins more than three times a week.
struct SparkDataManager {
    using Level = std::shared_ptr<const SparkLevel>;
    using Heroes = std::vector<std::shared_ptr<HeroData>>;
    static constexpr int topLayer = 8, topPoint = 6, usesAWeek = 3, leastHeroLevel = 20;
    static constexpr const char *DATA_SPARK = "sparkdata", *DATA_SPARK_FIRST_GIFT = "dsfg";

    // --- The tables
    static std::shared_ptr<const SparkData> GetSparkData(int level); // 0: the first
    static std::vector<Level> GetSparkLevelList(int layerId);
    static Level GetSparkLevel(int levelId);
    static int GetSparkLevel(); // the map to fight next
    static Level GetSparkLevelForMapId(int mapId);
    static int GetMapLevelId(int mapId);
    static std::vector<std::string> GetNeeds(const SparkLevel &level); // as sprites

    // --- The climb
    static int CurrentLayer() { return ReadData().currentLayer; }
    static int CurrentLevelId() { return ReadData().currentLevelId; }
    static int CurrentLevelPoint();
    static int CurrentScore() { return ReadData().currentScore; } // spare
    static int LastLevel() { return ReadData().lastLevel; }       // spare
    static bool isAtTop() { return CurrentLayer() == topLayer && CurrentLevelId() == 0; }
    static bool IsPass(int levelId); // by its step, whatever its layer
    static bool MapIsPass(int mapId) { return IsPass(GetMapLevelId(mapId)); }

    static void chooseBranch(int levelId) { ReadData().currentLevelId = levelId; }
    static void SetPassLevel(int levelId);
    static void recordWin(const Heroes &heroes);
    static void ClearData(); // a new week

    // --- Who may go
    static bool CheckNeedRace(const HeroData &hero);
    static bool CheckNeedAtkType(const HeroData &hero);
    static bool CheckCanUse(const HeroData &hero) { return CheckNeedRace(hero) && CheckNeedAtkType(hero); }
    static bool CheckHeroLevel(const HeroData &hero);
    static bool CheckHeroWear(const HeroData &hero) { return !GetHeroWear(hero).isSpent(); }
    static MultiHeroData GetHeroWear(const HeroData &hero);
    static Heroes GetDataList(); // first those who may go, then the tired, then those of another kind
    static void SetSparkLevelPass(const Heroes &heros);
    static void UpToUseList(const std::vector<int> &heroList);

    // --- Drops. The first gift of a map comes once for ever.
    static std::vector<SparkDropItem> rollDrops(int mapId);
    static std::vector<int> FirstGiftMapList();
    static void SetFirstGiftMapData(int mapID);

private:
    static SparkRecord &ReadData();
    static void SaveData();
    static void DefaultData();
};

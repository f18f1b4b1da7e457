#pragma once
#include "data/tables/rows/hometown.h"
#include "features/hometown/home_save_data.h"
#include "inventory/pay.h"
#include <optional>

namespace hometown {

// What the slots of a building's effects mean.
enum TowerEffect { FuelAnHour, PotCapacity, CrateMinutes };
enum FurnaceEffect { RunMinutes, RunDiamonds, FlareChance, FlareFactor };
enum CabinEffect { OpenSlots, CoreCut };
enum AirportEffect { QuestCut, BestQuality = 2, QuestsAtOnce = 4 };

inline bool isAirport(HomeBuildingType type)
{
    return type >= HomeBuildingType::第一空港 && type <= HomeBuildingType::第三空港;
}
std::string questQualityName(int quality);

// Each finds the first row that fits, or none.
struct Tables {
    static const BuildLevel *GetBuildingLevel(int id, int level);
    static const BuildBreak *GetBuildingBreak(int id, int changeLv);
    static const BuildEffect *GetBuildingEffect(int id, int level);
    static const BuildReward *GetCCandSFBuildingReward(int id, int level);
    static const BuildCore *GetRCBuildingReward(int id);
    static std::vector<const BuildCore *> GetBuildCores();
    static const BuildQuest *GetBuildingQuestForID(int id);
    static std::vector<const BuildQuest *> GetBuildingQuestForBuildID(int id); // of all levels
    static std::vector<const BuildQuest *> GetBuildingQuestForBuildID(int id, int level, bool down);
};

}

// The effects of a building.
struct BuildPro {
    static constexpr size_t proCount = 5;
    std::vector<float> proValue;

    int GetPorpCount() const { return int(proValue.size()); }
    float effect(int slot) const { return size_t(slot) < proValue.size() ? proValue[size_t(slot)] : 0; }
    std::pair<std::string, std::string> GetPropetyInShow(HomeBuildingType type,
                                                         int slot) const; // name, value
};

struct HomeBuildingData : BuildPro {
    static constexpr int highestLevel = 30;

    int id = 0, level = 1, changeLv = 0;
    int maxLv = 0, breakMax = 0;
    int tarLv = 0; // the level of the command tower that opens it
    std::string curName, desc;

    HomeBuildingData(HomeBuildingType type, int level, int changeLv = 0);

    HomeBuildingType type() const { return HomeBuildingType(id); }
    std::string langueageName() const { return tableText(curName); }
    std::string langueageDesc() const { return tableText(desc); }
    HomeTaskType nextStep() const; // none at its very best
    std::string ToString() const;
};

// What the next level or the next remake costs.
struct BuildAdvance {
    std::vector<int> ItemId, ItemNum;
    int PriceType = 0, Price = 0, Time = 0, VipLv = 0;

    static std::optional<BuildAdvance> of(const HomeBuildingData &building, HomeTaskType step);
    std::vector<ItemAmount> materials() const;
    bool canStart() const; // the player has all that it takes
};

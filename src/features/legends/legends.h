#pragma once
#include "inventory/stages/fight_state.h"
#include <span>

struct EpicMissionInfo;
struct LegendExchange;

// The four heroes who have a mode of their own.
struct Legends {
    static constexpr int heroes[] = {5025, 5036, 5040, 5050};
    static constexpr int forlansLevel = 15; // from which the player may visit him without having him

    static bool isForlanInReach();
    static bool isOpen(int legend);
};

// The stages of Forlan's or of Pellan's legend, which share five wins a day.
struct LegendStages {
    static LegendStages forlan, pellan;

    std::span<const int> mapId;
    std::span<const int> mapLimit; // the mission of Pellan's chain after which each opens; none: all are open
    RewardMode levelType;
    int (*GetRemainNum)();
    const char *noTries; // the key of its text
    int index = 0;       // of the chosen one

    int chosenMap() const { return mapId[size_t(index)]; }
    const EpicMissionInfo *missionBefore(int stage) const; // none: it is open
};

// Pellan turns what his stages leave into the fragments of skins.
struct LegendExchanges {
    static int getSkinID(int SkinDebrisID); // 0: nobody's
    static bool exchange(const LegendExchange &row);
};

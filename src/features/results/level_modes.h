// All that differs between the modes once a fight is over: one row for each, and what a mode has to tell for
// its row to work.
#pragma once
#include "features/results/loot.h"
#include "inventory/pay.h"
#include "inventory/stages/fight_state.h"
#include "inventory/stages/stage_drops.h"

// What the failure window offers.
enum class DefeatConsolation {
    Revive, // with a countdown, a retry and the ways to grow
    Advice, // only the ways to grow
    None,
};

struct LevelMode {
    using Step = std::function<void(const MapData &stage)>;

    RewardMode mode;
    const char *dropTemplate;
    OUTPUTTYPE output;         // of its gold and its stage fragments
    int energyWon, energyLost; // as the play log has it
    FightLoot (*drops)(const MapData &, bool IsAddData);
    DefeatConsolation consolation;
    std::vector<Step> onWin{}, onLoss{}; // in this order, before anything is granted

    static const LevelMode &current();                         // the story's for an unknown one
    bool isChase() const { return mode == RewardMode::Chase; } // gives neither gold nor experience
    void sendPlayLog(bool isWin, int level) const;
};

struct TowerFloor {
    std::vector<GoodsInfo> zecters; // rolled for its special heroes
    std::vector<GoodsInfo> goods;
    int AwardGold = 0;
};

struct ChaseLevel {
    ItemAmount cost{0, 0}; // paid when the fight ends, either way
    int level = 0;         // from 0
    float multi = 1;
    bool isFirstWin = false;
    int ratePool = 0, rateProgress = 0; // for developers
};

// A mode fills its own in its wiring, before it starts any fight.
struct ModeHooks {
    // Its own books: tries, passed levels, heroes used. `paid` comes after the drops.
    static inline std::map<RewardMode, LevelMode::Step> won, paid, lost;

    static inline std::function<TowerFloor()> towerFloor;
    static inline std::function<ChaseLevel()> chaseLevel;
    static inline std::function<std::vector<GoodsInfo>()> chaseDrops; // the base reward first
    static inline std::function<std::vector<SparkDropItem>(const MapData &)> sparkDrops;
};

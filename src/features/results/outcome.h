// The end of a fight as the books have it. The windows only show what comes back from here.
#pragma once
#include "features/results/loot.h"

// What the field tells of a won fight.
struct FightReport {
    int coins = 0;              // picked up
    std::vector<bool> survived; // of the heroes who fought, in the line-up's order
};

// An experience bar before and after.
struct ExpGain {
    struct Stand {
        int level = 1;
        float part = 0; // of the way to the next level
    };
    Stand before, after;
    int maxLevel = 1;
    int exp = 0; // what the fight gave
};

struct HeroOutcome {
    std::shared_ptr<HeroData> hero;
    ExpGain exp;
    bool survived = true;
};

struct Victory {
    std::shared_ptr<const MapData> FightMapData;
    int stars = 0, gold = 0, seconds = 0;
    ExpGain player;
    std::vector<HeroOutcome> heroes;
    FightLoot loot;
    int betterPiece = 0;   // the id of gear that came and is better than what is worn
    bool isNewest = false; // the story goes on, and is told
    int tutorial = 0;      // with which the rewards are shown

    // Counts the win of the current level for its mode, grants all that it gives, and opens the next stage.
    static Victory settle(const FightReport &report);
};

// Counts the loss, and tells what the stage could have given.
FightLoot settleDefeat();

// What the latest fight has left, for the windows that show it.
struct LatestFight {
    static inline Victory victory;
    static inline FightLoot missed;
};

// How near a hero is to being called, or to its next star.
struct FragmentGoal {
    int owned = 0, need = 0;

    static FragmentGoal of(const HeroData &hero);
    bool isReached() const { return need > 0 && owned >= need; } // a hero with all stars needs none
};

// Spends the fragments of a hero who is not owned yet. False when they don't suffice.
bool callByFragments(const HeroData &hero);

#pragma once
#include "engine/core/event.h"
#include "inventory/stages/fight_state.h"

struct MapData;

// All that differs between the ways into the stage entry window.
struct EntryRow {
    // One difficulty. Zeros stand for what the map's own row says.
    struct Level {
        int map = 0, boss = 0, stars = 0, level = 0;
    };

    RewardMode levelType = RewardMode::Story;
    int EnterNeedEnerys = 20;
    bool send = false;                                // the payment is saved at once
    std::string pageLog{};                            // none: the publisher is not told
    std::vector<Level> levels{};                      // none: the story's current stage
    std::string bossName{}, bossTitle{}, prizeName{}; // keys of table texts, in place of the usual names

    // The mode that owns the row fills these in.
    std::function<int()> chosenLevel{};        // none: the first
    std::function<bool()> isOpen{};            // none: always
    std::function<int(int level)> triesLeft{}; // none: the mode is closed
    std::function<void(int level)> spendTry{}; // before the fight; none: its result spends one
};

// The rules of entering the stage that `tollType` and `CurrentLevel` name. WSweepManager inherits them.
struct StageEntry : EntryState {
    static EntryRow &rowOf(EntryMode mode);
    static void OnShow(EntryMode mode) { tollType = mode; }

    static bool isStory() { return tollType == EntryMode::Story; }
    static EntryRow::Level stage(); // without zeros for map and boss, if there is such a map
    static std::shared_ptr<const MapData> map();
    static int triesLeft(); // today; of a story stage, how often it still drops fragments

    static const char *whyNotEnter(); // the key of what to tell the player; none: the way is free
    // Pays, and tells the fight what it is. The caller has to enter it in the same frame.
    static bool payForFight();
    static Event<> storyEntered; // by the line-up: the hero event's tasks count it
};

// Today's tries at Narvok. Only a won fight uses one up.
struct NarvokTries {
    static int remainNum();
    static void ReduceRemainNum();
    static void ClearData(); // a new day
};

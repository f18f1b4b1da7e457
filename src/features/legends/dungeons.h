#pragma once
#include "engine/core/fields.h"
#include "engine/text/dates.h"
#include "inventory/stages/fight_state.h"
#include <array>

// What a dungeon's shop sells for its coin.
struct VelloraShopCard {
    int id = 0, num = 1, cellPriceNum = 0;
    FIELDS(id, num, cellPriceNum)
};

// The dungeon of a hero's event: three levels, each to be entered three times a day, and a coin of its own.
struct EventDungeon {
    using Counts = std::array<int, 3>;
    static constexpr const char *SAVE_VELLORA_COUNT = "vives", *SAVE_QUENADRA_COUNT = "quena";
    static EventDungeon vellora, quenadra;

    const char *saveKey;
    EntryMode tollType;
    int coin;
    const char *lackOfCoins; // the key of its text
    const DateTime &beginTime, &endTime;
    int currentSelectedLevel = 0;

    bool isOpen() const;
    Counts GetRemainEnterCount() const;
    void SetRemianEnterCount(int pos, int value) const;
    void ClearData() const; // a new day

    bool BuyIt(const VelloraShopCard &card) const;
};

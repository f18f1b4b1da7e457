#pragma once
#include "data/tables/rows/fight_attribute.h"
#include "ui/kit/fwd.h"
#include <string>
#include <vector>

struct EquipmentData;

// What the backpack tells of the chosen entry.
struct BackpackDetail {
    struct Line {
        std::string name, value;
    };
    std::string name{}, about{};
    std::vector<Line> lines{};
    const char *action = nullptr; // the key of its button's text
    FightAttribute stats{};
    bool isPercent = false;               // what a zecter adds
    const EquipmentData *piece = nullptr; // what it has gained stands below
};

// The backpack is one list. This is how each of its tabs differs; entries are named by their place.
struct BackpackTab {
    enum Id { Equipment, Props, Fragments, Zecters, Runes, GiftBags, Count };
    static const BackpackTab all[Count];

    // Pieces are marked, and then sold together.
    struct Sale {
        bool (*isMarked)(int entry);
        void (*mark)(int entry); // or no longer
        int (*price)(int entry);
        void (*sell)();
        void (*cancel)();
        const char *soldText;
    };

    int (*size)();
    void (*show)(ItemCell &cell, int entry);
    BackpackDetail (*describe)(int entry);
    int capacity;
    const Sale *sale = nullptr;
};

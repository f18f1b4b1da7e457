#pragma once
#include "engine/text/delimited.h"
#include "engine/text/numbers.h"

// What is left of a hero in a mode that lasts for several fights.
struct MultiHeroData {
    int ID = 0;
    float HP = 0;
    int wearCount = 0; // fights
    int worldBossCount = 0;

    MultiHeroData(int id, float hp, int wearCount) : ID(id), HP(hp), wearCount(wearCount) {}
    explicit MultiHeroData(int id) : MultiHeroData(id, -100, 5) {} // one that the mode does not list
    explicit MultiHeroData(const std::string &text)
    {
        std::vector<std::string> parts = split(text, "_");
        parts.resize(3);
        ID = toInt(parts[0]).value_or(0);
        HP = toFloat(parts[1]).value_or(0);
        wearCount = toInt(parts[2]).value_or(0);
    }

    bool isSpent() const { return wearCount <= 0 || HP <= 0 || worldBossCount > 0; }
    std::string Format() const { return toText(ID) + '_' + toText(HP) + '_' + toText(wearCount); }
};

#pragma once
#include "inventory/gear/card_data_manager.h"
#include <string>

// What may be done with a card, and what it costs. Each deed looks first whether it can be done, then pays,
// then has the CardDataManager do it.
struct CardCraft {
    using Card = CardDataManager::Card;
    using Cards = CardDataManager::Cards;

    static constexpr int breakingQuality = 5, flashQuality = 6;
    static constexpr size_t ownAttributes = 2; // the first ones, which never change
    static constexpr size_t levelMaterials = 5, breakMaterials = 4;
    static constexpr int pyrelle = 2032, breakPyrelle = 10000, rerollDiamonds = 300;

    static bool isSpare(const Card &card);
    static bool isOwned(const Card &card);

    // No two of one name are worn together.
    static bool HaveSameCard(const std::string &name);
    static bool fits(const CardData &card, int slot);

    static int teamPowerWith(const Card &card, const Card &worn); // in its place

    static bool hasLevelMaterials(const Card &card); // in the CardQualityUpList
    static bool levelUp(const Card &card);
    static bool breakThrough(const Card &card, Cards materials);
    static bool reroll(const Card &card);
};

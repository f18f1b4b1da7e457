// Items, and the rules for what may become of them.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// An ordinary item: currency, fragment, material, box key, experience chip.
struct ItemData {
    int ItemID = 0, ItemType = 0;
    std::string ItemName, ItemIcon, Describe;
    int CanBeUsed = 0, PileAmount = 0, ForHero = 0, NeedQuality = 0, ToQuality = 0, SellPrice = 0, Value = 0,
        ForRoleID = 0, GiftID = 0;
    // Where a fragment is to be had: stages, and below 0 the places that `FragmentWay` lists.
    std::vector<int> SceneID;
    // How the main menu leads to where the player earns it: "InterfaceJump WINDOW", or another operation.
    std::string Source;
    int Quality = 0, Amount = 0;
    FIELDS(ItemID, ItemType, ItemName, ItemIcon, Describe, CanBeUsed, PileAmount, ForHero, NeedQuality,
           ToQuality, SellPrice, Value, ForRoleID, GiftID, SceneID, Source, Quality, Amount)

    std::string LItemName() const { return tableText(ItemName); }
    std::string LDescribe() const { return tableText(Describe); }
};

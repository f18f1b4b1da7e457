#pragma once
#include "data/tables/all_items.h"
#include <string>

enum class ItemType { Icon, Name, End };

// All goods of the game share one space of ids, in which each kind has its range. This tells how any of them
// looks and what it is called, for lists that hold nothing but ids.
struct EnumOfItems {
    // Empty for an id that nothing has.
    static std::string GetItemsType(int ItemsID, ItemType type);
    static std::string GetItemsType(AllItems item, ItemType type) { return GetItemsType(int(item), type); }
    static bool exists(int id);
};

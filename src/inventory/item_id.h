#pragma once

enum class AllItems;

// An item by its number or by its name.
struct ItemId {
    int id;
    ItemId(int id) : id(id) {}
    ItemId(AllItems item) : id(int(item)) {}
    operator int() const { return id; }
};

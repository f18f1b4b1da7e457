// What the player's unions have had from him, and keep when an older copy of his save brings the price back.
// The device counts it, and so does the save: one that has paid less owes the rest.
#pragma once
#include "inventory/pay.h"

struct UnionDues {
    using Price = std::vector<ItemAmount>;

    // A new game owes nothing, and counts from its first main menu on: so all copies of it do.
    static Price owed();
    static void charge(const Price &price);   // is owed from now on
    static void notePaid(const Price &price); // was taken already
    static bool payWhatIsOwed();              // false, and told, while it is too much
};

#pragma once
#include <string>

// How goods of any kind look in a cell, for lists that hold nothing but ids.
struct GoodsLook {
    std::string icon, name; // empty for an id that nothing has
    int quality = 1;        // of its frame, 1 to 6
    int stars = 0;          // of heroes, zecters and cards

    // `granted` is the quality that a reward names. It counts for the kinds that come in several.
    static GoodsLook of(int id, int granted = 0);
};

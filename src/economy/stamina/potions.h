#pragma once

struct ItemData;

// Potions give stamina; how many a day may be drunk rises with the VIP level. Their window inherits this.
struct StaminaPotions {
    static int RemainTimes();
    static bool drink(const ItemData &potion, int count); // all of them or none
    static void refuseMore();                             // tells why, and offers a way
    static void ClearData();                              // a new day
};

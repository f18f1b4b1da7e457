// What happens to the player's goods, for the floors above that count it: achievements, seven-day tasks,
// missions. Each listens to what it needs; the app subscribes them in their order.
#pragma once
#include "engine/core/event.h"

struct InventoryEvents {
    enum class Gear { Equipment, Rune, Zecter, Card };

    // A piece was made for the player, by a draw, a gift or a merge. What counts it is saved at once when
    // `send` is set.
    static inline Event<Gear, int /*quality*/, bool /*send*/> made;
    static inline Event<Gear, int /*quality*/> obtained; // and now lies in the backpack
    // Pieces became one of a higher quality, or of the same.
    static inline Event<Gear, int /*quality*/, bool /*for the seven-day tasks, too*/> raised;
    static inline Event<Gear, int /*level; of runes and zecters their quality*/, int /*times*/> levelled;

    static inline Event<int /*quality*/, int /*level*/> heroGrew; // by a star, or was won
    static inline Event<int /*the skin that it wears*/> heroGotStar;
};

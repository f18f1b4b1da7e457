#pragma once

// Offers that come by themselves: the server may spare a player's first days, and ask for a pause after each.
struct OfferPeace {
    static bool holds();
    static void begin(); // one has come
};

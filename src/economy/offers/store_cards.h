#pragma once
#include "engine/text/dates.h"
#include <functional>

// A card that is sold for thirty days. The store knows those that it has sold. One that came by a letter or a
// gift code runs until the end that the game has noted, and while the store can't tell, so does any other.
struct StoreCard {
    static constexpr int days = 30;
    static void askWhetherItRuns(int payItem, std::optional<DateTime> notedEnd,
                                 std::function<void(bool)> answer);
};

// The chances of the events' draws, for the window of odds.
#pragma once
#include "inventory/gifts/gift_odds.h"

struct EventOdds {
    enum Number { LuckyDraw = 9, DailyWishBoard = 14, Bags };

    static std::vector<OddsTable> ofLuckyDraw(), ofDailyWish(), ofLuckyBags();
};

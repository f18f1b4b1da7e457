// What events sell for money.
#pragma once
#include "economy/offers/offers.h"

// Their rows of the table of offers. Some take their goods from the static tables.
struct EventOffers {
    static Offer secondRow(); // of the festival's seven days
    static Offer heroBox();
    static Offer blessTokens();
    static Offer bundle();
    static Offer pack(int pack);       // by its place in the table
    static Offer gift648(), gift328(); // of the hero event
    static std::vector<Offer> all();

    // Pages and hero windows hear of it once the goods are there.
    static void sell(const Offer &offer, std::function<void()> then = nullptr);
};

// Each of them a few times a day.
struct FestivalPacks {
    static int buyTime(int pack);
    static bool isSoldOut(int pack);
    static void buy(int pack);
    static void AddBuyTime(int pack);
    static bool ShowpackRedPoint();
};

// The box that is opened once a day in the backpack. It is sold once in a player's life.
struct HeroBoxSale {
    static constexpr const char *SAVE_BUY_BOX = "wn8wjyivskgf";
    static constexpr int gift = 4015;

    static bool yetBuy();
    static void buy();
    static void grantAnew();
};

// What gives a gift every day for as long as the publisher or the store says that it is paid for.
#pragma once
#include "economy/offers/store_cards.h"
#include "inventory/goods_info.h"
#include <functional>

struct StoreMembership {
    static StoreMembership domestic, legend; // the second is that of the iOS builds

    const int payItem;
    const char *const SAVE_GIFT_DATE, *const SAVE_TODAY_GOT; // only their presence counts
    const std::vector<GoodsInfo> daily;
    bool status = false; // the platform has confirmed it in this run, or it was just bought
    RunQuestion question{};

    bool hasBuy() const;
    bool todayGot() const;
    bool isMember() const { return status && hasBuy(); }

    // Asks the platform, or for the second the store. A no ends the membership, and silence ends none.
    void InitMonthCardStatus(std::function<void()> action);
    void SaveBuy() const;
    void join();
    void claim() const;
    void ClearData() const; // a new day
    void ClearBuyMonthCard() const;

    static constexpr const char *FIRST_BUY_LENGED_GIFT = "fblg";
    static void joinLegends();
    static void welcomeLegend(std::vector<GoodsInfo> &goods); // adds the gift for the first time
};

// The subscription. One store sells it for good; all others are asked whether it still runs.
struct SubscribeGiftManager {
    static constexpr int payItem = 90066;
    static constexpr const char *ISBuySubscribe = "ISBuySubscribe";
    static const std::vector<GoodsInfo> daily;

    static bool GetIsBuySubscribe();
    static void SaveData();
    static void askWhetherItRuns(std::function<void(bool)> answer);

    static void begin();                                          // it was paid
    static void welcomeSubscriber(std::vector<GoodsInfo> &goods); // adds the gift for the first time
    static void welcomeOnce();                                    // for one that was bought elsewhere
    static bool isClaimedToday();
    static void claim();
};

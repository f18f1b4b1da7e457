#pragma once
#include "engine/core/event.h"
#include "inventory/item_id.h"
#include <string>

struct PayResult;

// The one entry for all that is sold for real money. It grants nothing itself: the seller does, when it hears
// of the success. What is sold once is refused while the store still owes the answer to an earlier purchase.
struct PayManager {
    using Action = std::function<void()>;

    // The game stands still until the store answers. Without a network neither action runs. What the goods
    // depend on besides the charge is the order's purpose, since they may come without PaySuccess.
    static void RVDealBuy(ItemId item, int buyCount, Action PaySuccess, Action PayFail = nullptr,
                          const std::string &purpose = "");
    static void DealBuy(ItemId item, int buyCount, bool /*needWindow*/, Action paySuccess,
                        Action payFail = nullptr);
    static std::string priceOf(ItemId item, int buyCount = 1); // as the store writes it; empty: not for sale
    static void OnPaySuccess(int chargeId, const Action &PaySuccess);
    // Keeps the books of a purchase that the servers start, with goods of its own or those of the charge.
    // What it gives hears of the end.
    static std::function<void(const PayResult &)> openDiscount(int chargeId, const std::string &goods);
    static int GetVipExp(int chargeId); // the amount that all counters count
    static void SaveTodayPay(int delta);

    // In this order.
    static Event<int /*amount*/> charged;   // the festival's total and its days; lost orders count too
    static Event<int /*amount*/> paidToday; // the gift centre's sum, then that of the advert gifts
    static Event<> delivered;               // red dots

    // For the page of web activities.
    static void SaveTodayPayId(int id); // spare
    static std::vector<int> ReadTodayPayIds();
    static std::string GetTodayPayIds(); // "7|9", or "0"
    static void ClearData();             // a new day
};

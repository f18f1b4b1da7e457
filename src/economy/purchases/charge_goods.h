#pragma once
#include "engine/core/event.h"
#include "inventory/goods_info.h"
#include <string>
#include <vector>

struct Order;

// What a charge gives when no window is there to grant it: for orders that were lost on the way, and for
// those that come by mail.
struct ChargeGoods {
    using Tally = std::vector<std::pair<int, int64_t>>; // item or pack, and count; in the order of coming
    static void give(int chargeId, Tally &tally);
    // What was promised with it, or what the charge sells.
    static void give(const Order &order, Tally &tally);

    // What give() would bring, as far as it can be told beforehand.
    struct Preview {
        std::vector<GoodsInfo> goods;
        int pack = 0;
    };
    static Preview preview(int chargeId);

    // What is sold only once is used up by such an order too.
    static Event<int /*slot*/> smallPackPaid, bundlePaid;
    static Event<> skarnelPaid;

    // What features keep themselves. Each grants the goods that belong to it.
    static Event<int /*0: diamonds, 1: fragments*/> monthCardBought;
    static Event<int /*which*/> valuePackBought;
    static Event<> skinCardBought;
    static Event<bool /*to the super track*/> medalAdvanced;
    static Event<int /*experience*/> medalExpBought;
    static Event<> loginTierBought;
    // Grants a charge that has no row here, and tells what came; or only tells what would come.
    static inline std::vector<GoodsInfo> (*giveUnlisted)(int chargeId) = nullptr;
    static inline std::vector<GoodsInfo> (*previewUnlisted)(int chargeId) = nullptr;
};

#pragma once
#include "engine/text/dates.h"
#include "inventory/goods_info.h"
#include "inventory/output_type.h"
#include <functional>

struct GiftBoxData;

struct ValuePackRecord {
    DateTime currentDate;
    std::vector<int> buyTotalNum, buyDailyNumList; // by pack

    static std::optional<ValuePackRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// Fixed bundles for diamonds or for money. A pack is a row of the gift boxes, and its limits are those of the
// shop's row in the same place.
struct AllValuePromotionManager {
    using Goods = std::vector<GoodsInfo>;

    static int MaxShopCount();
    static const GiftBoxData &box(int pack);
    static bool isForMoney(int pack);
    static bool hasTotalLimit(int pack);
    static std::optional<int> buysLeft(int pack); // none without a limit
    static Goods goodsOf(int pack);               // with something else in place of what the player owns
    static int packWith(int item);                // the first that is still sold; -1 for none
    static bool replaceOwnedSkin(Goods &goods);

    // Shows the gains, too. `bought` runs once they are granted, which the store may take its time with.
    static void buy(int pack, std::function<void()> bought);
    static void BuyGift(int pack); // was paid for elsewhere

    static void RecordBuyGorthiaGift() { count(1); }
    static void RecordBuySkarnel() { count(12); }
    static bool isBuyGrtGift(); // spare

private:
    static void grant(int pack, const Goods &goods, OUTPUTTYPE source);
    static void count(int pack);
};

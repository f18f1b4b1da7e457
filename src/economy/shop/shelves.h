#pragma once
#include "engine/core/event.h"
#include "engine/text/dates.h"
#include "inventory/shop_data_manager.h"

struct GroupShop;

namespace shop {

// The ShopID of the table's rows. The first three are tabs of the shop window, too.
enum Id { Limited = 1, Packs, Honour, Skins, SkinFragments };

// Takes the price of goods in any currency. What has none is not for sale; who is short may be offered a
// video.
bool payFor(int goods, int currency, int64_t price);

}

struct LimitedGoodsRecord {
    using Counts = std::vector<std::pair<int, int>>; // by goods id, in the order of coming

    DateTime currentDate;
    std::vector<int> goodsId;
    Counts dayBuyNum, totalBuyNum;

    static std::optional<LimitedGoodsRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// A shelf that is filled anew each day, with limits on how often each of its goods is bought.
struct LimitedGoods {
    static ShopDataManager::Goods LimitedGoodDataList(); // today's
    static int currencyOf(const ShopData &row);
    static std::optional<int> buysLeft(const ShopData &row); // today, or at all; none without a limit
    static bool MaxBuyNum(const ShopData &row);
    static bool buy(const ShopData &row);
    static void RecordYetBuyNum(int goodsId);
    static void ClearData(); // a new day: the next look reads the record again
};

// Goods without limits: those of the honour mall, and of any other shop that takes a single currency.
struct PlainShelf {
    static constexpr int mostAtOnce = 50;

    static ShopDataManager::Goods goodsOf(int shopId);
    static bool buy(const ShopData &row, int times);
};

// The sale of the union's goods. Its shop keeps the limits.
struct UnionSale {
    static inline Event<const GroupShop &> bought;

    static int currencyOf(const GroupShop &good);
    static int priceOf(const GroupShop &good, float discount);
    static bool buy(const GroupShop &good, float discount);
};

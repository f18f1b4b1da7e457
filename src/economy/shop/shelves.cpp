/*
 * Sells goods from three kinds of shelf: one with limits per day and in all, plain ones without,
 * and the union's. Each sale takes the payment first and grants the goods only if that succeeds.
 * The limited shelf rests on a single saved record that holds the day's goods and both counts;
 * limitedToday replaces its daily part when the date has changed, so code that needs today's state
 * has to go through it.
 */
#include "economy/shop/shelves.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/rows/shops.h"
#include "data/tables/rows/union.h"
#include "economy/shop/shop_day.h"
#include "framework/notice/notices.h"
#include "inventory/gear/power_gem_data_manager.h"
#include "inventory/grants/grants.h"
#include "inventory/pay.h"
#include "inventory/support_offer.h"
#include <cmath>

bool shop::payFor(int goods, int currency, int64_t price)
{
    // The price comes in 64 bits so that a caller's product can't wrap before it is checked. 50
    // pieces at 50,000,000 make 2,500,000,000, which is above INT32_MAX and is refused; after this
    // test the casts to int lose nothing.
    if (price <= 0 || price > INT32_MAX) {
        toast("shop_not_for_sale");
        return false;
    }
    const auto onShort = SupportOffer::forCurrency(currency);
    if (currency == Currencies::Diamond || currency == Currencies::Gold)
        return pay({{currency, int(price)}}, PayPurpose::buying(goods), onShort);
    // No shop sells it, so the player is told what it is that lacks.
    return ItemsManager::Instances().UseItem(currency, int(price), {}, onShort, true);
}

static bool isGiftPack(const ShopData &row)
{
    // Goods in this range cost diamonds whatever their PriceType says, and are granted once
    // whatever their Num says.
    return row.GoodsID >= 4001 && row.GoodsID <= 4014;
}

// --- The record

using BuyCounts = LimitedGoodsRecord::Counts;

static std::optional<std::pair<int, int>> parseBuyCount(const std::string &text)
{
    RecordReader pieces(text, "_");
    // Braces evaluate from left to right, so the id is read before the count: "12_3" is goods 12,
    // bought 3 times.
    const std::pair entry{pieces.number(), pieces.number()};
    return pieces.sound() && entry.second >= 0 ? std::optional(entry) : std::nullopt;
}

static std::string formatBuyCounts(const BuyCounts &counts)
{
    std::vector<std::string> entries;
    for (const auto &[id, count] : counts)
        entries.push_back(toText(id) + "_" + toText(count));
    return join(entries, ",");
}

// A damaged day is drawn anew, and what was bought in all stays bought.
std::optional<LimitedGoodsRecord> LimitedGoodsRecord::Parse(const std::string &text)
{
    RecordReader pieces(text, ";");
    LimitedGoodsRecord record{
        pieces.date(), pieces.list("_", shop::parseNumber), pieces.list(",", parseBuyCount), {}};
    if (!pieces.sound())
        record = {};
    // The totals get a reader of their own, so damage in the three pieces before them doesn't
    // count against them. Only damaged totals or a text of fewer than four pieces cost the whole
    // record.
    RecordReader totals(pieces.text(), ";");
    record.totalBuyNum = totals.list(",", parseBuyCount);
    return totals.sound() && pieces.size() >= 4 ? std::optional(record) : std::nullopt;
}

std::string LimitedGoodsRecord::ToString() const
{
    // Has to keep the order in which Parse reads. With goods 5 and 6 on the shelf, 5 bought once
    // today and three times in all, the text is the date followed by ";5_6;5_1,6_0;5_3".
    return join(std::vector{currentDate.text(), join(goodsId, "_"), formatBuyCounts(dayBuyNum),
                            formatBuyCounts(totalBuyNum)},
                ";");
}

static int buysOf(const BuyCounts &counts, int id)
{
    const auto entry = std::ranges::find(counts, id, &BuyCounts::value_type::first);
    return entry == counts.end() ? 0 : entry->second;
}

static void addBuys(BuyCounts &counts, int id, int more)
{
    const auto entry = std::ranges::find(counts, id, &BuyCounts::value_type::first);
    // A first purchase adds the entry, and so does a step of 0. The cap below keeps a count from
    // overflowing as long as steps are at most 1, which holds for the callers here.
    if (entry == counts.end())
        counts.emplace_back(id, more);
    else if (entry->second < INT32_MAX)
        entry->second += more;
}

static Saved<LimitedGoodsRecord> limitedRecord(SaveKey::SAVE_COMM_DATA);

static LimitedGoodsRecord &limitedToday()
{
    constexpr int drawnSlots = 4;
    LimitedGoodsRecord &record = *limitedRecord;
    if (shop::isToday(record.currentDate))
        return record;

    // The new record is complete before it is assigned, so the old totals can still be read from
    // the one it replaces.
    record = {TimeDataManager::NowTime(), {}, {}, record.totalBuyNum};
    for (int order = 1; auto row : ShopDataManager::getShopList(shop::Limited)) {
        // The first four slots are drawn by their number and the rest keep the row of the list:
        // with six rows, 1 to 4 are drawn, 5 and 6 stay. Goods that turn up twice share one count,
        // as adding 0 to an existing entry changes nothing.
        if (order <= drawnSlots)
            row = ShopDataManager::RefreshShopData(shop::Limited, order++);
        record.goodsId.push_back(row->GoodsID);
        addBuys(record.dayBuyNum, row->GoodsID, 0);
    }
    limitedRecord.save();
    return record;
}

// --- Limited goods

void LimitedGoods::ClearData()
{
    limitedRecord.forget();
}

static constexpr size_t cells = 6; // of both shelves

// Other slots and other shops may sell the same goods at another price.
static ShopDataManager::Good limitedRowOf(int goodsId, int order)
{
    ShopDataManager::Good found;
    // Takes the first row with these goods, but lets one with the right Order replace it; once
    // that is held, no later row does. The table of all shops is the last resort.
    for (const auto &row : ShopDataManager::getShopListWithShopID(shop::Limited))
        if (row->GoodsID == goodsId && (!found || (row->Order == order && found->Order != order)))
            found = row;
    return found ? found : ShopDataManager::getShopData(goodsId);
}

ShopDataManager::Goods LimitedGoods::LimitedGoodDataList()
{
    ShopDataManager::Goods rows;
    // The slot number advances even if no row is found, so later goods keep their own slot.
    for (int order = 1; const int id : limitedToday().goodsId)
        if (const auto row = limitedRowOf(id, order++))
            rows.push_back(row);
    rows.resize(std::min(rows.size(), cells));
    return rows;
}

int LimitedGoods::currencyOf(const ShopData &row)
{
    return isGiftPack(row) ? Currencies::Diamond : row.PriceType;
}

std::optional<int> LimitedGoods::buysLeft(const ShopData &row)
{
    // -1 means no limit. The daily limit goes first: with BuyMaxDaily 3 and one bought today, 2
    // are left, whatever the total says.
    if (row.BuyMaxDaily != -1)
        return row.BuyMaxDaily - buysOf(limitedToday().dayBuyNum, row.GoodsID);
    if (row.BuyMax != -1)
        return row.BuyMax - buysOf(limitedToday().totalBuyNum, row.GoodsID);
    return {};
}

bool LimitedGoods::MaxBuyNum(const ShopData &row)
{
    // The second test is needed for rows with both limits, since buysLeft then looks at the day
    // alone. If 2 are left today but 10 of a BuyMax of 10 have been bought, the row is sold out.
    return buysLeft(row).value_or(1) <= 0 ||
           (row.BuyMax != -1 && buysOf(limitedToday().totalBuyNum, row.GoodsID) >= row.BuyMax);
}

bool LimitedGoods::buy(const ShopData &row)
{
    if (MaxBuyNum(row)) {
        toast("rvo_154");
        return false;
    }
    if (!shop::payFor(row.GoodsID, currencyOf(row), row.Price))
        return false;
    Grants::AddAllData(row.GoodsID, isGiftPack(row) ? 1 : row.Num, OUTPUTTYPE::货币兑换);
    RecordYetBuyNum(row.GoodsID);
    return true;
}

void LimitedGoods::RecordYetBuyNum(int goodsId)
{
    // limitedToday comes first, as it may replace the record; the totals are then added to the one
    // in force and both are saved together.
    addBuys(limitedToday().dayBuyNum, goodsId, 1);
    addBuys(limitedRecord->totalBuyNum, goodsId, 1);
    limitedRecord.save();
}

// --- Goods without limits

ShopDataManager::Goods PlainShelf::goodsOf(int shopId)
{
    ShopDataManager::Goods rows = ShopDataManager::getShopList(shopId);
    rows.resize(std::min(rows.size(), cells));
    return rows;
}

bool PlainShelf::buy(const ShopData &row, int times)
{
    // The cast widens the price before the multiplication, so payFor gets the true product.
    if (times < 1 || times > mostAtOnce || !shop::payFor(0, row.PriceType, int64_t(row.Price) * times))
        return false;
    Grants::AddAllData(row.GoodsID, row.Num * times, OUTPUTTYPE::货币兑换);
    return true;
}

// --- The union's goods

int UnionSale::currencyOf(const GroupShop &good)
{
    return good.cost_type == 1 ? Currencies::Diamond : Currencies::Gold;
}

int UnionSale::priceOf(const GroupShop &good, float discount)
{
    // Rounds to the nearest whole price instead of cutting off: 0.8 of 96 is 76.8 and costs 77.
    return int(std::lround(discount * float(good.cost)));
}

bool UnionSale::buy(const GroupShop &good, float discount)
{
    const int price = priceOf(good, discount);
    if (price <= 0 || !pay({{currencyOf(good), price}}, PayPurpose::buying(good.itemid),
                           SupportOffer::forCurrency(Currencies::Diamond)))
        return false;
    Grants::AddAllData(good.itemid, good.number, OUTPUTTYPE::货币兑换);
    // Fires after payment and grant, because nothing here counts the purchase; listeners must do
    // that.
    bought(good);
    return true;
}

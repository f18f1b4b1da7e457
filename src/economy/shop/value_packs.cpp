/*
 * Sells fixed packs: checks the limit, takes diamonds or real money, grants the goods and counts
 * the purchase. buy works out the goods at delivery, grant hands them over, and count then saves
 * the record. The counts are reached through packsToday, which first brings them up to the day and
 * to the length of the shop list. One pack number indexes the gift boxes, the shop rows and both
 * count lists, so their order must agree.
 */
#include "economy/shop/value_packs.h"
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/save/saved.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "data/tables/rows/shops.h"
#include "economy/purchases/pay_manager.h"
#include "economy/shop/shelves.h"
#include "economy/shop/shop_day.h"
#include "framework/notice/notices.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skins.h"
#include "inventory/pay.h"

using ValuePacks = AllValuePromotionManager;

// --- The record

// A damaged day begins anew, and what was bought in all stays bought.
std::optional<ValuePackRecord> ValuePackRecord::Parse(const std::string &text)
{
    RecordReader pieces(text, ",");
    ValuePackRecord record{
        DateTime::parse(pieces.text()).value_or(DateTime()), pieces.list("_", shop::parseNumber), {}};
    // This check stands before the daily list is read, so a fault in that list can't reject the
    // record and lose the totals with it.
    if (!pieces.sound())
        return {};
    record.buyDailyNumList = pieces.list("_", shop::parseNumber);
    return record;
}

std::string ValuePackRecord::ToString() const
{
    return currentDate.text() + "," + join(buyTotalNum, "_") + "," + join(buyDailyNumList, "_");
}

static Saved<ValuePackRecord> packRecord(SaveKey::SAVE_GIFT_DATA);

static ValuePackRecord &packsToday()
{
    ValuePackRecord &record = *packRecord;
    const DateTime now = TimeDataManager::NowTime();
    const bool isFirst = !record.currentDate.isSet() && record.buyTotalNum.empty();
    if (isFirst)
        record = {now, readOldSave<std::vector<int>>("saveBuyPromotionGiftNum"),
                  readOldSave<std::vector<int>>("saveBuyDailyPromotionGiftNum")};
    else if (!shop::isToday(record.currentDate))
        record = {now, record.buyTotalNum, {}};
    // The lists grow with the shop: 10 counts and 13 packs give 13, the new ones 0. Without this,
    // at() would throw for a pack added later.
    for (std::vector<int> *counts : {&record.buyTotalNum, &record.buyDailyNumList})
        counts->resize(std::max(counts->size(), size_t(ValuePacks::MaxShopCount())));
    // A change of day isn't written here; count saves it with the next purchase.
    if (isFirst)
        packRecord.save();
    return record;
}

void ValuePacks::count(int pack)
{
    ++packsToday().buyDailyNumList.at(size_t(pack));
    ++packsToday().buyTotalNum.at(size_t(pack));
    packRecord.save();
}

bool ValuePacks::isBuyGrtGift()
{
    return packsToday().buyTotalNum.at(1) > 0;
}

// --- The packs

int ValuePacks::MaxShopCount()
{
    return int(ShopDataManager::getShopList(shop::Packs).size());
}

const GiftBoxData &ValuePacks::box(int pack)
{
    return *DataManager::giftBoxData[size_t(pack)];
}

bool ValuePacks::isForMoney(int pack)
{
    return box(pack).CostType == 100;
}

static ShopData limitsOfPack(int pack)
{
    return *ShopDataManager::getShopList(shop::Packs).at(size_t(pack));
}

bool ValuePacks::hasTotalLimit(int pack)
{
    return limitsOfPack(pack).BuyMax != -1;
}

std::optional<int> ValuePacks::buysLeft(int pack)
{
    // The daily limit matters only where BuyMax is -1. With BuyMax 3 and one bought so far, 2 are
    // left.
    const ShopData limits = limitsOfPack(pack);
    if (limits.BuyMax != -1)
        return limits.BuyMax - packsToday().buyTotalNum.at(size_t(pack));
    if (limits.BuyMaxDaily != -1)
        return limits.BuyMaxDaily - packsToday().buyDailyNumList.at(size_t(pack));
    return {};
}

static ValuePacks::Goods listedGoods(int pack)
{
    const GiftBoxData &box = ValuePacks::box(pack);
    ValuePacks::Goods goods;
    for (size_t i = 0; i < box.Good.size(); ++i)
        goods.emplace_back(box.Good[i], box.GoodNum.at(i));
    return goods;
}

static bool replaceGoods(ValuePacks::Goods &goods, int id, const GoodsInfo &other)
{
    const auto found = std::ranges::find(goods, id, &GoodsInfo::Type);
    if (found != goods.end())
        *found = other;
    return found != goods.end();
}

bool ValuePacks::replaceOwnedSkin(Goods &goods)
{
    constexpr int skin = 5120;
    return HeroSkins::FindSkin(skin)->isOwn && replaceGoods(goods, skin, {Currencies::Diamond, 1000});
}

ValuePacks::Goods ValuePacks::goodsOf(int pack)
{
    constexpr int hero = 5052, fragments = 2063;
    Goods goods = listedGoods(pack);
    replaceOwnedSkin(goods);
    if (HeroRoster::Instance().IsOwnRole(hero))
        replaceGoods(goods, hero, {fragments, 630});
    return goods;
}

int ValuePacks::packWith(int item)
{
    // A pack without a limit gives an empty optional, which also differs from 0, so it counts as
    // on sale. An owned hero isn't found, since goodsOf has swapped it.
    for (int pack = 0; pack < MaxShopCount(); ++pack)
        if (buysLeft(pack) != 0 && std::ranges::count(goodsOf(pack), item, &GoodsInfo::Type))
            return pack;
    return -1;
}

void ValuePacks::grant(int pack, const Goods &goods, OUTPUTTYPE source)
{
    for (const GoodsInfo &each : goods)
        Grants::AddAllData(each.Type, each.Num, source);
    count(pack);
}

void ValuePacks::BuyGift(int pack)
{
    Goods goods = listedGoods(pack);
    if (replaceOwnedSkin(goods))
        toast("kqe_351");
    grant(pack, goods, OUTPUTTYPE::充值);
}

void ValuePacks::buy(int pack, std::function<void()> bought)
{
    if (buysLeft(pack).value_or(1) <= 0)
        return toast("rvo_154");
    // Copies what it needs, since the store may call it after buy has returned. The goods are
    // worked out once, so the window shows what is granted. An empty bought would throw here.
    const auto deliver = [=] {
        const Goods goods = goodsOf(pack);
        GainedGoods::SetGetWindowUI(goods);
        // A throwaway copy, swapped just to learn whether the notice is due, and before the grant
        // can change what is owned.
        if (Goods listed = listedGoods(pack); replaceOwnedSkin(listed))
            toast("kqe_351");
        grant(pack, goods, isForMoney(pack) ? OUTPUTTYPE::充值 : OUTPUTTYPE::货币兑换);
        bought();
    };
    const int price = int(box(pack).Price);
    // Money is settled first, so the price test below concerns diamonds alone. There a price of 0
    // or less is refused, not given away.
    if (isForMoney(pack))
        PayManager::DealBuy(box(pack).ID, 1, false, deliver);
    else if (price <= 0)
        toast("shop_not_for_sale");
    else if (pay({{Currencies::Diamond, price}}, PayPurpose::buying(box(pack).ID)))
        deliver();
}

/*
 * Works out the chances shown for a pack. drawsByPool() tells how many draws each pool gets on
 * average, OddsTable::of() shares them out evenly among the ids of the pool, and numbered() finds
 * the packs of a page or tag. The averages repeat the conditions of the draws in GiftDataManager,
 * so the two must change together.
 */
#include "inventory/gifts/gift_odds.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include <algorithm>
#include <array>

namespace {
// A page that sells one draw from two pools, and with the next pack ten from three.
struct CallPage {
    int id, single;
};
constexpr CallPage callPages[] = {{0, 4011}, {1, 4013}, {12, 4016}, {13, 4018}};
}

static bool isCall(int gift)
{
    return std::ranges::any_of(callPages,
                               [=](CallPage page) { return gift == page.single || gift == page.single + 1; });
}

// How often each pool is drawn from, on average.
static std::array<double, 3> drawsByPool(const GiftData &gift)
{
    constexpr int heroes = 1, heroBox = 6, capsule = 8, luckyBag = 10;
    const auto either = [](double first) { return std::array{first, 1 - first, 0.}; };
    const bool isSingle = std::ranges::count(callPages, gift.ID, &CallPage::single);
    // The draw takes 0 to 100 and accepts values up to the chance: a chance of 9 gives 10 of 101.
    if (isSingle && gift.Tag == heroes)
        return either(std::min(1., (gift.GoodChance.at(0) + 1) / 101.));
    if (isSingle || gift.Tag == capsule)
        return either(gift.GoodChance.at(0) / 100.);
    if (gift.Tag == heroBox)
        return either(90 / 101.);
    // GetLuckyBagGift() draws from the third pool for 4026 and 4027 only; for other lucky bags it
    // must not lower the shares.
    const bool hasThird = gift.Tag != luckyBag || isCall(gift.ID) || gift.ID == 4026 || gift.ID == 4027;
    return {double(gift.GoodNum_1), double(gift.GoodNum_2), hasThird ? gift.GoodNum_3 : 0.};
}

void OddsTable::add(int id, double share, int quality)
{
    const auto isSame = [=](const Prize &prize) { return prize.id == id && prize.quality == quality; };
    if (const auto known = std::ranges::find_if(prizes, isSame); known != prizes.end())
        known->share += share;
    else if (share > 0)
        prizes.push_back({id, quality, share});
}

OddsTable OddsTable::of(const GiftData &gift)
{
    constexpr int zecters = 3, cards = 4; // their pools name a quality
    const std::array ids{&gift.GoodID_1, &gift.GoodID_2, &gift.GoodID_3};
    const std::array values{&gift.GoodLv_1, &gift.GoodLv_2, &gift.GoodLv_3};
    const auto draws = drawsByPool(gift);
    const double all = draws[0] + draws[1] + draws[2];

    // Adding 0.5 rounds, so that a sum a trace below 1 still counts as one draw.
    OddsTable table{gift.ID, int(all + 0.5)};
    // With 9 and 1 draws and three ids in the first pool, each of them gets 9 / 10 / 3 = 0.3.
    for (size_t pool = 0; pool < ids.size(); ++pool)
        if (draws[pool] > 0)
            for (const int id : *ids[pool])
                table.add(id, draws[pool] / all / double(ids[pool]->size()),
                          gift.Tag == zecters || gift.Tag == cards ? values[pool]->at(0) : 0);
    return table;
}

std::vector<OddsTable> OddsTable::numbered(int id)
{
    if (owners.contains(id))
        return owners.at(id)();
    if (const auto page = std::ranges::find(callPages, id, &CallPage::id); page != std::end(callPages))
        return {of(*DataManager::GiftBags.at(page->single)), of(*DataManager::GiftBags.at(page->single + 1))};

    std::vector<OddsTable> tables;
    // Call packs are left out, as they belong to the pages above.
    for (const auto &[giftId, gift] : DataManager::GiftBags)
        if (gift->Tag == id && !isCall(giftId))
            tables.push_back(of(*gift));
    return tables;
}

/*
 * Sells skins whole, at a price that is halved once, as fragments on a daily shelf, and through a
 * draw paid in stones. Nothing is given before the payment, where one is due, has gone through.
 * The shelf's offers are saved as copies of shop rows whose BuyMaxDaily counts down, while the
 * legend's draw, discount and purchase are marks in MPlayerPrefs. A new day needs the ClearData of
 * both the fragments and the draw; the next look at the shelf then fills it again.
 */
#include "economy/shop/skins.h"
#include "data/clock/daily.h"
#include "data/save/careful_reading.h"
#include "data/save/record_reader.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/shop/shelves.h"
#include "economy/vip/vip_tower_sys.h"
#include "framework/notice/notices.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/heroes/skins.h"
#include "inventory/item_data_manager.h"
#include "inventory/odds.h"
#include "inventory/pay.h"
#include <cmath>

// --- Whole skins

std::vector<int> SkinSale::offered(bool ofOwnHeroesOnly)
{
    std::vector<int> skins;
    for (const auto &row : ShopDataManager::getShopList(shop::Skins))
        if (const auto hero = HeroRoster::Instance().FindRoleInRolelist(row->GoodsID);
            hero && (hero->isOwn || !ofOwnHeroesOnly))
            skins.push_back(row->GoodsID);
    return skins;
}

int SkinSale::priceOf(int skin)
{
    // Stays 0 for a skin that isn't on the shelf, which payFor then refuses. If a skin is listed
    // twice, the last row sets the price.
    int price = 0;
    for (const auto &row : ShopDataManager::getShopList(shop::Skins))
        if (row->GoodsID == skin)
            price = row->Price;
    return price;
}

bool SkinSale::isOwned(int skin)
{
    // The result is used at once, so the id has to be that of a skin HeroSkins can find.
    return HeroSkins::FindSkin(skin)->isOwn;
}

bool SkinSale::buy(int skin)
{
    if (isOwned(skin) || !shop::payFor(skin, Currencies::Diamond, priceOf(skin)))
        return false;
    HeroSkins::BuySkin(skin);
    return true;
}

bool TrialDiscount::FristDiscount()
{
    // Only the presence of the key counts, not what is stored under it.
    return MPlayerPrefs::HasKey(SAVE_FRIST_DISCOUNT);
}

void TrialDiscount::SaveFristDiscount()
{
    MPlayerPrefs::SetString(SAVE_FRIST_DISCOUNT, "b");
}

int TrialDiscount::priceOf(const HeroData &skin)
{
    // A negative price becomes 0, which buy refuses. Until the discount is used the rest is halved
    // in whole numbers, so 301 costs 150.
    return std::max(0, SkinRules::GetSkinMoney(skin)) / (FristDiscount() ? 1 : 2);
}

bool TrialDiscount::buy(const HeroData &skin, const std::function<void()> &onShort)
{
    if (priceOf(skin) == 0 || SkinSale::isOwned(skin.RoleID)) {
        toast("shop_not_for_sale");
        return false;
    }
    if (!pay({{Currencies::Diamond, priceOf(skin)}}, PayPurpose::buying(skin.RoleID), onShort))
        return false;
    HeroSkins::BuySkin(skin.RoleID);
    // Comes after the payment because priceOf reads this mark. A skin of 600 is paid with 300, and
    // the next one of 600 then costs the full price.
    SaveFristDiscount();
    return true;
}

// --- The day's fragments

static constexpr const char *discountKey = "SkinDebrisDiscount", *legendKey = "Discount_Skin_ID",
                            *drawnKey = "Open_Debris_Start_Time", *legendBoughtKey = "DailyPurchaseTimes",
                            *redrawsKey = "DailyLegendDebrisRefreshTime";
static std::vector<ShopData> fragmentRows(bool legends)
{
    std::vector<ShopData> rows;
    for (const auto &row : ShopDataManager::getShopListWithShopID(shop::SkinFragments))
        if (legends ? SkinFragments::isLegend(*row) : row->Order > 0)
            rows.push_back(*row);
    return rows;
}

static std::vector<ShopData> GetRandomNoramlDebris()
{
    std::vector<ShopData> pool = fragmentRows(false), offers;
    // Each drawn row leaves the pool, so none comes twice; a pool of fewer than twelve simply
    // gives a shorter shelf.
    while (offers.size() < 12 && !pool.empty()) {
        const auto drawn = pool.begin() + Draws::below(0, int(pool.size()));
        offers.push_back(*drawn);
        pool.erase(drawn);
    }
    // Sorts by rising quality, and offers of equal quality stay in the order in which they were
    // drawn.
    std::ranges::stable_sort(offers, {}, [](const ShopData &offer) {
        return ItemDataManager::GetSkinDebrisQuality(offer.GoodsID);
    });
    return offers;
}

static std::optional<ShopData> parseFragmentOffer(const std::string &text)
{
    RecordReader pieces(text, "_");
    // The numbers are read only to check them. ShopData::Parse gets the text once eleven sound
    // ones are found in it.
    for (int number = 0; number < 11; ++number)
        pieces.number();
    return pieces.sound() ? std::optional(ShopData::Parse(text)) : std::nullopt;
}

static void saveFragmentOffers(const std::vector<ShopData> &offers)
{
    std::vector<std::string> texts;
    for (const ShopData &offer : offers)
        texts.push_back(offer.ToString());
    SaveDataManager::SaveData(SaveKey::LimitPurchaseData, join(texts, ";"));
}

std::vector<ShopData> SkinFragments::GetDailyGoodsData()
{
    std::vector<ShopData> offers = readRecords(SaveKey::LimitPurchaseData, ";", parseFragmentOffer);
    // An empty list means that the day hasn't been drawn yet. Offers that are sold out stay in the
    // list with 0 left, so buying everything doesn't bring new ones.
    if (offers.empty())
        saveFragmentOffers(offers = GetRandomNoramlDebris());
    return offers;
}

bool SkinFragments::MaxBuyNum(const ShopData &offer)
{
    // A legend can be bought only after today's draw, once per draw, and only if it is the one
    // drawn.
    if (isLegend(offer))
        return isCanRefresh() || isLegendBought() || offer.GoodsID != DiscountSkinID();
    // Looks the offer up in the saved list, as the one passed in may be a copy from before the
    // last purchase.
    const std::vector<ShopData> offers = GetDailyGoodsData();
    const auto today = std::ranges::find(offers, offer.GoodsID, &ShopData::GoodsID);
    return today == offers.end() || today->BuyMaxDaily < 1;
}

void SkinFragments::RecordYeyBuyNum(const ShopData &shop)
{
    std::vector<ShopData> offers = GetDailyGoodsData();
    if (const auto offer = std::ranges::find(offers, shop.GoodsID, &ShopData::GoodsID); offer != offers.end())
        --offer->BuyMaxDaily;
    saveFragmentOffers(offers);
    changed();
}

int SkinFragments::priceOf(const ShopData &offer, float discount)
{
    // The discount applies to legends alone, rounded to the nearest: 0.6 of 499 is 299.4 and costs
    // 299. Common offers ignore it.
    return isLegend(offer) ? int(std::lround(discount * float(offer.Price))) : offer.Price;
}

bool SkinFragments::buy(const ShopData &offer, float discount)
{
    if (MaxBuyNum(offer)) {
        toast("qy_skin_04");
        return false;
    }
    if (!shop::payFor(offer.GoodsID, Currencies::Diamond, priceOf(offer, discount)))
        return false;
    Grants::AddAllData(offer.GoodsID, offer.Num, OUTPUTTYPE::货币兑换);
    isLegend(offer) ? RecordLegendBuyNum() : RecordYeyBuyNum(offer);
    return true;
}

void SkinFragments::ClearData()
{
    // The discount and the legend's id stay stored, but without the drawn mark CurrentLegendDebris
    // no longer shows them.
    for (const char *key : {drawnKey, legendBoughtKey, redrawsKey})
        MPlayerPrefs::DeleteKey(key);
    // The empty list makes the next GetDailyGoodsData draw a new shelf.
    saveFragmentOffers({});
    changed();
}

// --- The legend's fragments

bool SkinFragments::isCanRefresh()
{
    // ClearData deletes this key, so a missing one has to read as 0 for the free draw to come
    // back.
    return MPlayerPrefs::GetInt(drawnKey) == 0;
}

float SkinFragments::DebrisDiscount()
{
    return MPlayerPrefs::GetFloat(discountKey, 1);
}

int SkinFragments::DiscountSkinID()
{
    return MPlayerPrefs::GetInt(legendKey, 2106);
}

std::optional<ShopData> SkinFragments::CurrentLegendDebris()
{
    // Gives nothing before today's draw, nor when the drawn legend no longer has a row in the
    // table.
    for (const ShopData &row : fragmentRows(true))
        if (row.GoodsID == DiscountSkinID() && !isCanRefresh())
            return row;
    return {};
}

bool SkinFragments::isLegendBought()
{
    return MPlayerPrefs::GetInt(legendBoughtKey) == 1;
}

void SkinFragments::RecordLegendBuyNum()
{
    MPlayerPrefs::SetInt(legendBoughtKey, 1);
    changed();
}

float SkinFragments::GetSellDiscount()
{
    // The odds add up to 100, the range of the draw, and each belongs to the factor at the same
    // place. A 65 lies beyond 30 + 30 but within the next 20, which gives 0.7.
    static constexpr int odds[] = {30, 30, 20, 10, 5, 3, 2};
    static constexpr float factors[] = {0.9f, 0.8f, 0.7f, 0.6f, 0.5f, 0.4f, 0.3f};
    return factors[placeInShares(Draws::below(0, 100), odds)];
}

static void GetRandomLegendSkinDebris()
{
    MPlayerPrefs::SetFloat(discountKey, SkinFragments::GetSellDiscount());
    const std::vector<ShopData> rows = fragmentRows(true);
    // The shares are measured against their own sum, so AppearOdds needn't add up to 100. The
    // table has to hold a legend, or there is no row to pick.
    int total = 0;
    for (const ShopData &row : rows)
        total += row.AppearOdds;
    const int place =
        placeInShares(Draws::below(0, total), rows, [](const ShopData &row) { return row.AppearOdds; });
    MPlayerPrefs::SetInt(legendKey, rows.at(size_t(place)).GoodsID);
    MPlayerPrefs::SetInt(drawnKey, 1);
    // Without this a legend drawn after a purchase would count as bought already.
    MPlayerPrefs::DeleteKey(legendBoughtKey);
    SkinFragments::changed();
}

bool SkinFragments::drawFree()
{
    // Asks for the legend itself and not just for the mark, so one whose row has gone from the
    // table can be replaced without paying.
    if (CurrentLegendDebris())
        return false;
    GetRandomLegendSkinDebris();
    return true;
}

std::optional<int> SkinFragments::redrawPrice()
{
    // The number of redraws made is the index of the next price: 0 gives 200, 8 gives 1000, and 9
    // gives none. A negative number turns into a huge index and gives none as well.
    const size_t made = size_t(MPlayerPrefs::GetInt(redrawsKey));
    return made < std::size(ResetDebrisPrice) ? std::optional(ResetDebrisPrice[made]) : std::nullopt;
}

bool SkinFragments::redraw()
{
    const int made = MPlayerPrefs::GetInt(redrawsKey);
    // Two limits hold at once, the length of the price list and the redraws that the VIP level
    // allows.
    if (!redrawPrice() || made >= VipTowerSys::GetCurrentVipInfo().addSkinRefreshTimes) {
        toast("qy_skin_03");
        return false;
    }
    if (!shop::payFor(0, Currencies::Diamond, *redrawPrice()))
        return false;
    MPlayerPrefs::SetInt(redrawsKey, made + 1);
    GetRandomLegendSkinDebris();
    return true;
}

// --- The call

static constexpr DailyCounter freeSkinCallsMade("scf"), skinCallsLeft("scn", 50);

bool SkinCall::isFree()
{
    return freeSkinCallsMade.today() == 0;
}

int SkinCall::remainNum()
{
    return skinCallsLeft.today();
}

void SkinCall::ClearData()
{
    freeSkinCallsMade.reset();
    skinCallsLeft.reset();
}

std::vector<int> SkinCall::showPool()
{
    constexpr int legend = 4;
    const GiftData &bag = *DataManager::GiftBags.at(tenBag);
    std::vector<int> pool;
    for (const std::vector<int> *group : {&bag.GoodID_1, &bag.GoodID_2, &bag.GoodID_3})
        for (const int id : *group)
            if (ItemDataManager::GetSkinDebrisQuality(id) == legend && !std::ranges::count(pool, id))
                pool.push_back(id);
    return pool;
}

static std::vector<SummonResult> drawSkinFragments(bool isTen)
{
    const GiftData &bag = *DataManager::GiftBags.at(isTen ? SkinCall::tenBag : SkinCall::singleBag);
    std::vector<SummonResult> drawn;
    // Prizes are picked independently, so the same id may come again. GoodNum tells how many are
    // drawn from a group, while the first number of GoodLv is the amount in each prize.
    const auto draw = [&](const std::vector<int> &ids, int times, const std::vector<int> &counts) {
        for (int i = 0; i < times; ++i) {
            const int id = anyOf(ids);
            drawn.push_back({id, {id, counts.at(0), 1}});
        }
    };
    if (isTen) {
        draw(bag.GoodID_1, bag.GoodNum_1, bag.GoodLv_1);
        draw(bag.GoodID_2, bag.GoodNum_2, bag.GoodLv_2);
        draw(bag.GoodID_3, bag.GoodNum_3, bag.GoodLv_3);
    } else {
        // GoodChance is out of 100: with 30, draws of 0 to 29 take the first group and the others
        // the second.
        draw(Draws::below(0, 100) < bag.GoodChance.at(0) ? bag.GoodID_1 : bag.GoodID_2, 1, bag.GoodLv_1);
    }
    return drawn;
}

std::vector<SummonResult> SkinCall::call(bool isTen, const std::function<void()> &onShort)
{
    // Comes first, so even the free draw needs one of the day's calls to be left.
    if (remainNum() < 1) {
        toast("qy_skin_21");
        return {};
    }
    if (!isTen && isFree())
        freeSkinCallsMade.set(1);
    else if (!pay({{stone, isTen ? 10 : 1}}, {}, onShort))
        return {};
    // Called once for ten prizes just as for one, and also for the free draw.
    skinCallsLeft.use();
    const std::vector<SummonResult> drawn = drawSkinFragments(isTen);
    // The prizes are already granted when the caller gets the list, which is there to be shown. An
    // empty list means that nothing was drawn or paid.
    for (const SummonResult &each : drawn)
        Grants::AddAllData(each.goods.Type, each.goods.Num);
    return drawn;
}

#include "economy/offers/offers.h"
#include "data/clock/occasion.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/hero_packs.h"
#include "economy/offers/memberships.h"
#include "economy/offers/month_card_system.h"
#include "economy/offers/skin_month_card.h"
#include "economy/offers/store_cards.h"
#include "economy/purchases/charge_goods.h"
#include "economy/purchases/orders.h"
#include "economy/purchases/pay_manager.h"
#include "economy/shop/value_packs.h"
#include "engine/text/numbers.h"
#include "framework/core/state.h"
#include "inventory/grants/gains.h"
#include "inventory/grants/grants.h"
#include "inventory/heroes/hero_steps.h"
#include "inventory/heroes/roster.h"
#include "inventory/pay.h"
#include "sdk/pay/pay_config.h"
#include <algorithm>

// --- The table

namespace {
using Goods = std::vector<GoodsInfo>;

template<void (*save)()> constexpr auto noting = [](Goods &) { save(); };
template<int card> constexpr auto notingCard = [](Goods &) {
    MonthCardSystem::SaveBuyMonthCard(card);
    StoreCard::noteBought(MonthCardSystem::payItems[card]);
};
template<int nth> constexpr auto notingAdvance = [](Goods &) { GiftCenterRecord::noteAdvanceGift(nth); };

void deliveringLevels(Goods &)
{
    if (const std::string rest = HeroSteps::deliverLevels(Delivery::purpose()); !rest.empty())
        Delivery::postpone(rest);
}

void withoutOwnedSkin(Goods &goods)
{
    AllValuePromotionManager::replaceOwnedSkin(goods);
}

Offer diamondPack(int count, Offer::Shown shown = Offer::Everything)
{
    return {Currencies::Diamond, count, {{Currencies::Diamond, count}}, nullptr, shown};
}

Offer goldPack(int count)
{
    return {Currencies::Gold, count, {{Currencies::Gold, count}}};
}

Goods heroesOf(std::initializer_list<int> ids, int stars)
{
    Goods heroes;
    for (const int id : ids)
        heroes.emplace_back(id, 1, stars);
    return heroes;
}
}

std::span<const Offer> Offers::all()
{
    using enum Offer::Shown;
    using Packs = DravikGiftDataManager;
    constexpr bool unlogged = false;
    // clang-format off
    static const Offer offers[] = {
        // The window of charges, the rebate, and the two that unlock a VIP level
        diamondPack(96), diamondPack(416), diamondPack(1200), diamondPack(3682), diamondPack(6232), diamondPack(13440),
        goldPack(124800), goldPack(189000), goldPack(318000), goldPack(727600), goldPack(1382400),
        diamondPack(2176), diamondPack(4096), diamondPack(12416), diamondPack(18816), diamondPack(20736),
        diamondPack(1408, Nothing), diamondPack(2688, Nothing),

        // What gives something every day
        {90001, 1, {{1, 200}}, notingCard<0>, Everything, 95002},
        {90002, 1, {{1, 300}}, notingCard<1>, Everything, 95003},
        {90037, 1, {{1, 300}}, [](Goods &) { StoreMembership::domestic.join(); }},
        {90041, 1, {}, noting<StoreMembership::joinLegends>, Everything, 0, unlogged,
         StoreMembership::welcomeLegend},
        {90038, 1, {{1, 300}}, noting<SkinMonthCard::noteBought>, Everything, 95004, unlogged},
        {90066, 1, {}, noting<SubscribeGiftManager::begin>, Everything, 64, unlogged,
         SubscribeGiftManager::welcomeSubscriber},

        // Materials
        {90012, 1, {{7, 200}, {8, 200}, {18, 200}, {19, 200}}},
        {90018, 1, {{16, 1}, {2, 300000}}, notingAdvance<1>},
        {90019, 1, {{15, 1}, {8, 80}}, notingAdvance<2>},
        {95008, 1, {{110, 1}, {108, 2}}},
        {95009, 1, {{110, 10}, {108, 22}}},
        {95010, 1, {{110, 50}, {108, 120}}},

        // Heroes
        {90006, 1, heroesOf({5022, 5023, 5021}, 3)},
        {90007, 1, heroesOf({5002, 5003, 5001}, 3)},
        {90008, 1, heroesOf({5016, 5017, 5015}, 4)},
        {90009, 1, {{5010, 1, 1}, {1, 100}, {5, 20}, {18, 20}}, nullptr, Everything, 95001},
        {90016, 1, {{5006, 15, 2}}, nullptr, WithoutHeroes},
        {90017, 1, {{5010, 15, 2}}, nullptr, WithoutHeroes, 95001, true, nullptr, "xendrel"},
        {7002, 1, {{2018, 300}, {5120, 1}, {8, 500}, {2032, 20000}}, noting<AllValuePromotionManager::RecordBuyGorthiaGift>,
         Everything, 0, true, withoutOwnedSkin},
        {90034, 1, heroesOf({5036}, 1), nullptr, WithoutHeroes},
        {90052, 1, heroesOf({5050}, 1), nullptr, WithoutHeroes},
        {90045, 1, {{1, 300}, {5046, 1, 6}}, noting<Packs::SaveBuySelvoGift>, WithoutHeroes},
        {90046, 1, {{1, 300}, {5045, 1, 6}}, noting<Packs::SaveBuyDravikGift>, WithoutHeroes},
        {90047, 1, {{1, 600}, {5046, 1, 6}, {5045, 1, 6}}, noting<Packs::SaveBuyBrotheGrift>, WithoutHeroes},
        {90011, 1, {}, deliveringLevels}, // the hero's window sells them
    };
    // clang-format on
    return offers;
}

const Offer &Offers::of(int payItem, int count)
{
    for (const Offer &offer : all())
        if (offer.payItem == payItem && offer.count == count)
            return offer;
    throw std::out_of_range("no offer " + toText(payItem) + " of " + toText(count));
}

int Offer::itemOfThisStore() const
{
    return samsungItem && HubState::IsSamsungPlatform() ? samsungItem : payItem;
}

int Offer::charge() const
{
    const auto sold = LPaymentConfigManager::GetPayConfigItem(itemOfThisStore(), count, DealPayReason::购买);
    return sold ? sold->chargeId : 0;
}

const Occasion *Offer::occasion() const
{
    return Occasion::ofCharge(charge());
}

std::string Offer::price() const
{
    return PayManager::priceOf(itemOfThisStore(), count);
}

std::vector<int> Offer::heroes() const
{
    std::vector<int> heroes;
    for (const GoodsInfo &each : goods)
        if (Offers::isHero(each.Type))
            heroes.push_back(each.Type);
    return heroes;
}

bool Offer::hasOwnedHero() const
{
    return std::ranges::any_of(heroes(), [](int id) { return HeroRoster::Instance().IsOwnRole(id); });
}

std::vector<GoodsInfo> Offer::goodsNow() const
{
    std::vector<GoodsInfo> now = goods;
    if (suit)
        suit(now);
    return Grants::asTheyCome(now);
}

// --- Selling

OfferReceipt Offers::deliver(const Offer &offer)
{
    OfferReceipt receipt{offer.goodsNow(), {}};
    if (offer.record)
        offer.record(receipt.goods);
    for (GoodsInfo &goods : receipt.goods) {
        goods = Grants::give(goods, offer.isLogged ? OUTPUTTYPE::充值 : OUTPUTTYPE::不发送);
        goods.Quality = std::max(goods.Quality, 1);
        if (isHero(goods.Type)) {
            receipt.newHeroes.push_back(goods.Type);
            goods.Num = 1;
        }
    }
    return receipt;
}

// Where several share a charge, as in Samsung's store, the order's purpose tells which was bought.
static std::optional<Offer> offerOfCharge(int chargeId)
{
    std::vector<Offer> offers(Offers::all().begin(), Offers::all().end());
    for (const auto rowsOfFeature : Offers::ofFeatures)
        std::ranges::copy(rowsOfFeature(), std::back_inserter(offers));
    std::erase_if(offers, [chargeId](const Offer &offer) { return offer.charge() != chargeId; });
    if (offers.empty())
        return {};
    const auto ordered = std::ranges::find(offers, Delivery::purpose(), &Offer::purpose);
    return ordered == offers.end() ? offers.front() : *ordered;
}

std::vector<GoodsInfo> Offers::deliverLostOrder(int chargeId)
{
    const auto offer = offerOfCharge(chargeId);
    if (!offer)
        return {};
    return deliver(*offer).goods;
}

std::vector<GoodsInfo> Offers::goodsOfCharge(int chargeId)
{
    const auto offer = offerOfCharge(chargeId);
    return offer ? offer->goodsNow() : Goods();
}

static const bool bringsLostOrders = [] {
    ChargeGoods::giveUnlisted = Offers::deliverLostOrder;
    ChargeGoods::previewUnlisted = Offers::goodsOfCharge;
    return true;
}();

void sellOffer(const Offer &offer, std::function<void(const OfferReceipt &)> then,
               std::function<void()> failed)
{
    const auto paid = [offer, then] {
        OfferReceipt receipt = Offers::deliver(offer);
        if (then)
            then(receipt);
        if (offer.shown == Offer::WithoutHeroes)
            std::erase_if(receipt.goods, [](const GoodsInfo &goods) { return Offers::isHero(goods.Type); });
        if (offer.shown != Offer::Nothing && !receipt.goods.empty())
            GainedGoods::SetGetWindowUI(receipt.goods);
    };
    PayManager::RVDealBuy(offer.itemOfThisStore(), offer.count, paid, std::move(failed), offer.purpose);
}

void handOut(const std::vector<GoodsInfo> &goods)
{
    for (const GoodsInfo &each : goods)
        Grants::AddAllData(each.Type, each.Num, OUTPUTTYPE::充值);
    GainedGoods::SetGetWindowUI(goods);
}

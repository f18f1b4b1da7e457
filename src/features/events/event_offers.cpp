/*
 * Builds the offers that events sell for money and keeps count of what was bought. An offer may
 * carry a function that records the purchase or changes the goods; sell passes the offer to
 * sellOffer and afterwards tells medals and pages. Pack counts live in the festival record, the
 * hero box's flag in the player prefs.
 */
#include "features/events/event_offers.h"
#include "data/clock/time_data_manager.h"
#include "data/save/m_player_prefs.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/shops.h"
#include "economy/backpack/backpack.h"
#include "features/daily/medal/medal_data_manager.h"
#include "features/events/festival_gifts.h"
#include "features/events/hero_event.h"
#include "framework/core/m_debug.h"
#include "inventory/gifts/gift_data_manager.h"
#include "inventory/heroes/roster.h"
#include "windows/ui_manager_base.h"

using events::Festivals;

Offer EventOffers::secondRow()
{
    return {90065, 1, {}, [](events::Goods &) { SevenDayLoginManager::SetHigh(); }};
}

Offer EventOffers::heroBox()
{
    const auto note = [](events::Goods &) {
        // The flag that yetBuy reads, so buy offers the box no second time.
        MPlayerPrefs::SetInt(HeroBoxSale::SAVE_BUY_BOX, 1);
        SpecialBox::SaveTamSVRemianTimes();
    };
    return {HeroBoxSale::gift, 1, {{HeroBoxSale::gift, 1}}, note, Offer::Nothing};
}

Offer EventOffers::blessTokens()
{
    return {95013, 1, {{88, 15}}, {}, Offer::Nothing};
}

Offer EventOffers::bundle()
{
    return {95017, 1, {{2073, 300}, {2211, 50}, {24, 10}, {1, 50}, {2032, 100}}};
}

Offer EventOffers::pack(int pack)
{
    const AnniversaryPack &row = *DataManager::AnniversaryPacks[size_t(pack)];
    // The lambda copies the pack's number, since it runs after this method has returned.
    return {row.itemId, 1, daily::goodsOf(row.Item, row.Num),
            [pack](events::Goods &) { FestivalPacks::AddBuyTime(pack); }};
}

static Offer offerOfBox(int id)
{
    // An id that the table lacks gives an offer without goods, and the loops in gift648 and
    // gift328 then change nothing.
    const auto box = DataManager::giftBoxData.find(&GiftBoxData::ID, id);
    return {id, 1, box ? daily::goodsOf(box->Good, box->GoodNum) : events::Goods()};
}

Offer EventOffers::gift648()
{
    Offer offer = offerOfBox(7023);
    for (GoodsInfo &goods : offer.goods)
        goods.Quality = 6;
    return offer;
}

// Who lacks the hero gets him in place of his fragments.
Offer EventOffers::gift328()
{
    Offer offer = offerOfBox(7024);
    // Ownership is asked when this runs, not when the offer is built. An entry of fragments,
    // whatever its number, becomes one hero; an owner keeps the fragments.
    offer.suit = [](events::Goods &all) {
        constexpr int fragments = 2010;
        for (GoodsInfo &goods : all)
            if (goods.Type == fragments && !HeroRoster::Instance().IsOwnRole(HeroKavroManager::hero))
                goods = {HeroKavroManager::hero, 1, 1};
    };
    return offer;
}

std::vector<Offer> EventOffers::all()
{
    std::vector offers{secondRow(), heroBox(), blessTokens(), bundle(), gift648(), gift328()};
    // The loop's variable hides the method of the same name, hence the full EventOffers::pack.
    for (int pack = 0; pack < int(DataManager::AnniversaryPacks.size()); ++pack)
        offers.push_back(EventOffers::pack(pack));
    return offers;
}

void EventOffers::sell(const Offer &offer, std::function<void()> then)
{
    // The caller's step comes first and onChange last, so pages that redraw find everything done.
    sellOffer(offer, [then](const OfferReceipt &) {
        if (then)
            then();
        MedalDataManager::runRewardActions();
        events::onChange();
    });
}

// --- Packs

static int &packsBoughtToday(int pack)
{
    std::vector<int> &bought = Festivals::ReadData().buyTime;
    // Fits the saved list to the table: if that grows from 3 rows to 5, two zeros are added. As
    // this can move the list, do not keep the reference over another call.
    bought.resize(DataManager::AnniversaryPacks.size());
    return bought.at(size_t(pack));
}

int FestivalPacks::buyTime(int pack)
{
    return packsBoughtToday(pack);
}

bool FestivalPacks::isSoldOut(int pack)
{
    return buyTime(pack) >= DataManager::AnniversaryPacks[size_t(pack)]->Times;
}

void FestivalPacks::AddBuyTime(int pack)
{
    // The right side is evaluated first, so its call is over before the reference on the left is
    // taken.
    packsBoughtToday(pack) = daily::addCapped(buyTime(pack), 1);
    Festivals::SaveData();
}

void FestivalPacks::buy(int pack)
{
    if (isSoldOut(pack))
        return;
    const Offer offer = EventOffers::pack(pack);
    MDebug::Log(offer.payItem);
    EventOffers::sell(offer, [] { UIManagerBase::Instances->HidePanel(PanelName::GiftCenter_Window); });
}

bool FestivalPacks::ShowpackRedPoint()
{
    for (int pack = 0; pack < int(DataManager::AnniversaryPacks.size()); ++pack)
        if (!isSoldOut(pack))
            return true;
    return false;
}

// --- The hero's box

bool HeroBoxSale::yetBuy()
{
    // True once the box has been bought, that is when the flag is no longer 0.
    return MPlayerPrefs::GetInt(SAVE_BUY_BOX) != 0;
}

void HeroBoxSale::buy()
{
    MDebug::LogError("购买宝箱");
    if (!yetBuy())
        EventOffers::sell(EventOffers::heroBox());
}

void HeroBoxSale::grantAnew()
{
    // Removed before the grant; the other way round, the removal could take the new box. The flag
    // of the sale is not touched.
    GiftDataManager::Instance().RemoveTamsivarBox();
    events::grant({{gift, 1}}, OUTPUTTYPE::充值);
    SpecialBox::SaveTamSVRemianTimes();
}

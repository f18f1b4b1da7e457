#include "app/wiring/wiring.h"
#include "data/clock/time_data_manager.h"
#include "data/tables/all_items.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/hero_packs.h"
#include "economy/offers/memberships.h"
#include "economy/offers/month_card_system.h"
#include "economy/offers/store_cards.h"
#include "economy/purchases/charge_goods.h"
#include "economy/purchases/pay_manager.h"
#include "economy/vip/vip_gifts.h"
#include "framework/core/state.h"
#include "inventory/grants/grants.h"
#include "shell/hub/default_sdk_inf_impl.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/offers/offer_card.h"

// Lost orders, mails and gift codes.
static void wireOffersWithoutWindows()
{
    ChargeGoods::bundlePaid.listen(DiamondBundles::notePaid);
    ChargeGoods::monthCardBought.listen(MonthCardSystem::SaveBuyMonthCard);

    static constexpr const char *thirtyDays = "29.23:59:59";
    Grants::owners[90001] = [](int) {
        GiftCenterRecord::SetMonthCardDiamondBuyDate(thirtyDays);
        StoreCard::noteGranted(90001);
    };
    Grants::owners[90002] = [](int) {
        GiftCenterRecord::SetMonthCardDebrisBuyDate(thirtyDays);
        StoreCard::noteGranted(90002);
    };
    DefaultSDKInfImpl::commands[DefaultSDKInfImpl::Membership] = [] {
        StoreMembership::domestic.SaveBuy();
        Grants::AddAllData(AllItems::钻石, 300);
    };
}

static void wireOffersIntoMenu()
{
    MenuRows::facts[MenuFact::GiftCenterDot] = GiftCenterTabs::CanShowRedDot;
    MenuRows::facts[MenuFact::VipDot] = VipPacks::HaveNotGot;
    MenuRows::facts[MenuFact::HeroPacksLeft] = [] { return !DravikGiftDataManager::BuyAllGift(); };
    MenuRows::facts[MenuFact::RebateRuns] = [] { return GiftCenterRecord::GetRemainMinutes() > 0; };
    MenuRows::askSubscription = SubscribeGiftManager::askWhetherItRuns;
    MenuRows::askMembership = [](std::function<void(bool)> answer) {
        StoreMembership::domestic.InitMonthCardStatus(
            [answer] { answer(StoreMembership::domestic.hasBuy()); });
    };
}

static const Wiring offersWiring(WiredFeature::Economy, [] {
    Wiring::everyDay[DailyReset::Charging] = CoinExchange::ClearData;
    Wiring::everyDay[DailyReset::MembersGift] = [] { StoreMembership::domestic.ClearData(); };
    Wiring::everyDay[DailyReset::LegendMemberGift] = [] { StoreMembership::legend.ClearData(); };
    TimeDataManager::newDay.listen([] { GiftCenterRecord::onChange(); });
    VipTowerSys::OnVipUpgradeEvent.listen(CoinExchange::AddExchangeRemainTimes);
    PayManager::paidToday.listen(GiftCenterRecord::SetTodayPay);
    wireOffersWithoutWindows();
    wireOffersIntoMenu();
});

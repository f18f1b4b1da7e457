#include "app/wiring/wiring.h"
#include "economy/backpack/backpack.h"
#include "economy/offers/daily_offers.h"
#include "economy/offers/gift_center_record.h"
#include "economy/offers/skin_month_card.h"
#include "economy/purchases/charge_goods.h"
#include "economy/shop/shelves.h"
#include "economy/shop/skins.h"
#include "economy/shop/value_packs.h"
#include "economy/videos/video_gifts.h"
#include "inventory/grants/grants.h"
#include "inventory/items_manager.h"
#include "shell/hub/due_tutorials.h"
#include "shell/hub/services.h"
#include "shell/main_menu/menu_rows.h"
#include "ui/offers/pop_up_offers.h"
#include "ui/shop/shop_args.h"
#include "ui/skin_shop/skin_shop_manager.h"
#include "windows/ui_manager_base.h"

static void goToLegendFragments()
{
    UIManagerBase::Instances->leaveFor(PanelName::SkinShopPanel);
    if (const auto shop = SkinShopManager::Instance())
        shop->BtnOfSelectGift(SkinShopManager::fragmentsPage);
}

static const Wiring shopWiring(WiredFeature::Shop, [] {
    Wiring::everyDay[DailyReset::MonthCardGift] = MonthCardGift::ClearData;
    Wiring::everyDay[DailyReset::Backpack] = Backpack::ClearData;
    Wiring::everyDay[DailyReset::SkinMonthCard] = SkinMonthCard::ClearData;
    Wiring::everyDay[DailyReset::SkinFragments] = SkinFragments::ClearData;
    Wiring::everyDay[DailyReset::SkinCall] = SkinCall::ClearData;
    Wiring::everyDay[DailyReset::LimitedGoods] = LimitedGoods::ClearData;

    MenuRows::facts[MenuFact::FreeSummon] = Summons::CanShowRedpoint;
    MenuRows::facts[MenuFact::BackpackDot] = Backpack::CanShowRedPoint;
    GiftCenterTabs::dots[GIFT_ENUM::充值好礼] = DayCharging::CanShowRedpoint;
    GiftCenterTabs::dots[GIFT_ENUM::礼包136] = SmallCharging::CanShowRedPoint;
    HubServices::hasFreeSummon = Summons::CanShowRedpoint;
    DueTutorials::summonsTaught.listen(Summons::ResetTeach);

    ChargeGoods::valuePackBought.listen(AllValuePromotionManager::BuyGift);
    ChargeGoods::skarnelPaid.listen(AllValuePromotionManager::RecordBuySkarnel);
    ChargeGoods::smallPackPaid.listen(SmallCharging::RecordPayOnPayFailed);
    ChargeGoods::skinCardBought.listen(SkinMonthCard::SaveSkinMCard);
    Grants::owners[SkinMonthCard::payItem] = [](int) { SkinMonthCard::PaySuccess(); };
    Grants::owners[SkinMonthCard::samsungPayItem] = [](int) { SkinMonthCard::SanXingPaySuccess(); };

    SkinTrial::accepted.listen([](const auto &skin) { TestSkinEndArgs::OnShow(skin, nullptr); });

    for (const int cloth : {2136, 2137, 2138, 2139, 2140, 2175, 2193})
        ItemsManager::sources[cloth] = goToLegendFragments;
});

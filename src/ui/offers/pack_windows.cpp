#include "ui/offers/pack_windows.h"
#include "data/tables/rows/shops.h"
#include "economy/offers/hero_packs.h"
#include "economy/purchases/pay_manager.h"
#include "economy/shop/value_packs.h"
#include "inventory/window_pages.h"
#include "ui/kit/kit.h"
#include "ui/offers/gift_pages.h"
#include "windows/ui_manager_base.h"

WINDOW(AstralonBrotherGiftManager, AstralonBrotherGift_Window)
WINDOW(BigMonsterGiftManager, BigMonsterGift_Window)
WINDOW(RanveilsTeamGiftManager, RanveilsTeamGift_Window)
WINDOW(FirstChargeGiftManager, FirstChargeGift_Window)
WINDOW(SixtyYuanGiftManager, SixtyYuanGift_Window)
WINDOW(BuyStarKeyPanel, BuyStarKey_Window)
WINDOW(ChargeRebateWindow, ActivityChargeRebate_Window)
WINDOW(VelmirBreskGift_Window, VelmirBresk_Window)
WINDOW(DravikSelvoGiftWindow, DravikSelvoGift_Window)

static void leaveForWelfare(Panel &window)
{
    window.HidePanelSelf();
    WelfareCenterPage::nextGiftId = 1;
    window.ShowPanel(PanelName::WelfareCenter_Window);
}

void SixtyYuanGiftManager::BtnOfBuy()
{
    sellOffer(Offers::of(SixtyYuanGift::payItem));
}

// --- Diamond bundles

void ChargeRebateWindow::refresh()
{
    showCurrencyPacks(*packs, Currencies::Diamond, DiamondBundles::diamondCount);
    for (int slot = 0; slot < packs->count(); ++slot)
        packs->cell<OfferCard>(slot).setSold(DiamondBundles::isBoughtInWindow(slot));
}

void ChargeRebateWindow::BtnOfBuyDiamond(int slot)
{
    if (!DiamondBundles::isBoughtInWindow(slot))
        sellOffer(DiamondBundles::offerOf(slot, DiamondBundles::window),
                  answer([slot](const OfferReceipt &) { DiamondBundles::notePaid(slot); },
                         [this](const OfferReceipt &) { refresh(); }));
}

void ChargeRebateWindow::BtnOfNextPage()
{
    leaveForWelfare(*this);
}

// --- The way to the value packs

void VelmirBreskGift_Window::_OnEnable()
{
    using Packs = AllValuePromotionManager;
    int pack = 0;
    while (pack + 1 < Packs::MaxShopCount() && !(Packs::isForMoney(pack) && Packs::buysLeft(pack) != 0))
        ++pack;
    const GiftBoxData &box = Packs::box(pack);
    Packs::Goods goods = Packs::goodsOf(pack);
    goods.resize(std::min<size_t>(goods.size(), 4));
    sample->showGoods(goods);
    sampleName->set(box.LInfo());
    samplePrice->set(PayManager::priceOf(box.ID));
}

void VelmirBreskGift_Window::GoToShop()
{
    ShopPage::leaveFor(ShopPage::Packs);
}

void VelmirBreskGift_Window::exit()
{
    leaveForWelfare(*this);
}

// --- The brothers

void DravikSelvoGiftWindow::_OnEnable()
{
    SelvoGift->setSold(DravikGiftDataManager::CheckSelvoGift());
    DravikGift->setSold(DravikGiftDataManager::CheckDravikGift());
    BrotherGift->setSold(DravikGiftDataManager::CheckBrotherBuy());
}

void DravikSelvoGiftWindow::buy(int pack)
{
    if (DravikGiftDataManager::isBought(pack))
        return;
    sellOffer(Offers::of(DravikGiftDataManager::payItems[pack]), answer([this](const OfferReceipt &receipt) {
                  HidePanelSelf();
                  presentHeroes(receipt.newHeroes, PanelName::MainPanel);
              }));
}

void DravikSelvoGiftWindow::BtnOfExit()
{
    HidePanelSelf();
    passOn();
}

/*
 * Runs three windows around the sale of skins: the confirmation of a purchase, the choice of the
 * month card's fragments, and the offer made when a trial ends. The confirmation and the trial
 * window work on a subject that was set before they opened. A purchase that fails leaves its
 * window open, while the choice closes before it claims.
 */
#include "ui/skin_shop/skin_windows.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "economy/offers/offers.h"
#include "economy/offers/skin_month_card.h"
#include "economy/shop/shelves.h"
#include "engine/text/amounts.h"
#include "framework/core/m_debug.h"
#include "framework/notice/tips_window.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/skin_rules.h"
#include "inventory/support_offer.h"
#include "ui/kit/kit.h"

WINDOW(PurchaseConfirmManager, PurchaseConfirm_Window)
WINDOW(SkinShopMonthCardSelect, SkinShopMonthCardSelect_Window)
WINDOW(TestSkinEndManager, TestSkinEnd_Window)

// --- The confirmation

void PurchaseConfirmManager::ShowPurchaseGood()
{
    // Shared by both kinds of goods: fragments cost diamonds, while union goods name their own
    // currency, which also picks the closing words.
    const auto show = [this](int item, int count, int currency, int price) {
        goods->show(item, count);
        goods->about->hide(); // the shop has told it
        makeSureBuy->set(text("qy_miss_11") + amountText(price) +
                         text(currency == Currencies::Diamond ? "qy_miss_12" : "qy_miss_13"));
        godPrice->show(currency, price);
    };
    if (currentData)
        show(currentData->GoodsID, currentData->Num, Currencies::Diamond,
             SkinFragments::priceOf(*currentData, Discount));
    else if (shopData)
        show(shopData->itemid, shopData->number, UnionSale::currencyOf(*shopData),
             UnionSale::priceOf(*shopData, Discount));
}

void PurchaseConfirmManager::_OnDisable()
{
    // Empties both subjects, so the next opening cannot show what was confirmed or cancelled here.
    OnShow({}, {});
    SupportOffer::endVisit();
}

void PurchaseConfirmManager::ClickBtnSure()
{
    // Works on a local copy, because hiding the window leads to _OnDisable(), which empties
    // currentData while the gains below still need it. The union branch does the same with
    // shopData.
    if (const auto offer = currentData; offer && SkinFragments::buy(*offer, Discount)) {
        HidePanelSelf();
        if (!SkinFragments::isLegend(*offer))
            GainedGoods::SetGetWindowUI(offer->GoodsID, offer->Num);
    } else if (const auto good = shopData; good && UnionSale::buy(*good, Discount)) {
        HidePanelSelf();
        GainedGoods::SetGetWindowUI(good->itemid, good->number);
    }
}

void PurchaseConfirmManager::ClickBtnCancel()
{
    MDebug::Log("取消购买当前物品");
    HidePanelSelf();
}

// --- The month card's choice

void SkinShopMonthCardSelect::SelectItem(int id)
{
    const auto list = DataManager::GetMonthCardDataByType(1);
    // The place counts in the whole list, without the quality filter of the month card page, so
    // the same id may mean another row there. The item id is kept for BtnOfSure().
    select = list.at(size_t(id))->ItemID;
    preview->show(list.at(size_t(id))->HeroId);
    itemList->fill<ItemCell>(list, [=](ItemCell &cell, const auto &row, int place) {
        cell.show(row->ItemID);
        cell.setChosen(place == id);
    });
}

void SkinShopMonthCardSelect::BtnOfSure()
{
    HidePanelSelf();
    // The window is already closed here; a refused claim just shows no gains.
    if (SkinMonthCard::claim(select))
        GainedGoods::SetGetWindowUI(select, SkinMonthCard::dailyFragments, 1);
}

// --- The end of a trial

void TestSkinEndManager::_OnEnable()
{
    discountTip->setActive(!FristDiscount());
    // Without a hero the window still opens, but its model and prices are not filled.
    if (!showHero)
        return;
    modelParent->show(showHero->RoleID);
    // The price asked now, set beside the full one below.
    price->show(Currencies::Diamond, priceOf(*showHero));
    fullPrice->set(SkinRules::GetSkinMoney(*showHero));
}

void TestSkinEndManager::_OnDisable()
{
    // Runs from a copy, so the action may itself replace or clear onClose.
    if (const auto action = onClose)
        action();
}

static void offerDiamonds(int shortfall)
{
    static constexpr int diamondNum[] = {96, 416, 1200};
    // Finds the smallest pack that covers the shortfall: 300 missing leads to 416, and exactly 416
    // leads there too.
    const int *enough = std::ranges::lower_bound(diamondNum, shortfall);
    Offer pack = Offers::of(Currencies::Diamond, enough == std::end(diamondNum) ? diamondNum[0] : *enough);
    pack.shown = Offer::Nothing;
    // The pack is captured by value, since the player answers after this function has returned.
    TipsWindow::Instance().CreatPopWindow(text("skin_top_up", pack.price(), pack.count), [pack] {
        sellOffer(
            pack, [](const OfferReceipt &) { toast("kqe_284"); }, [] { toast("kqe_295"); });
    });
}

void TestSkinEndManager::BtnOfBuy()
{
    const auto topUp = [] {
        // With a price of 500 and 380 diamonds in hand, 120 are missing and the pack of 416 is
        // offered.
        offerDiamonds(priceOf(*showHero) - ItemsManager::Instances().GetItems(Currencies::Diamond));
    };
    // The window stays open when the purchase fails, so the player can top up and press again.
    if (!showHero || !buy(*showHero, topUp))
        return;
    toast("kqe_294");
    HidePanelSelf();
}

// Pop-ups that sell a few fixed packs. Whose cards sell by themselves need no more than a class and its name.
#include "data/tables/rows/shops.h"
#include "economy/offers/hero_packs.h"
#include "economy/offers/offers.h"
#include "economy/purchases/pay_manager.h"
#include "economy/shop/value_packs.h"
#include "inventory/window_pages.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/kit/kit.h"
#include "ui/offers/gift_pages.h"
#include "ui/offers/offer_card.h"
#include "windows/base_panel.h"
#include "windows/ui_manager_base.h"

// Keys for the lucky draw, which opens it and hears of them from the ledger.
class BuyStarKeyPanel final : public BasePanel<BuyStarKeyPanel> {};
WINDOW(BuyStarKeyPanel, BuyStarKey_Window)

// The growth gift. It stays open for another one.
class SixtyYuanGiftManager final : public BasePanel<SixtyYuanGiftManager> {
public:
    void BtnOfBuy() { sellOffer(Offers::of(SixtyYuanGift::payItem)); }
    OPERATIONS(BtnOfBuy)
};
WINDOW(SixtyYuanGiftManager, SixtyYuanGift_Window)

// --- Heroes

// Sells the offer that its template names, and closes.
template<class T> class HeroPackWindow : public BasePanel<T> {
public:
    void BtnOfBuyGift()
    {
        sellOffer(Offers::of(card->payItem),
                  this->answer([this](const OfferReceipt &) { this->HidePanelSelf(); }));
    }
    OPERATIONS(BtnOfBuyGift)

    Ref<OfferCard> card;
    FIELDS(card)
};

class AstralonBrotherGiftManager final : public HeroPackWindow<AstralonBrotherGiftManager> {};
class BigMonsterGiftManager final : public HeroPackWindow<BigMonsterGiftManager> {};
class RanveilsTeamGiftManager final : public HeroPackWindow<RanveilsTeamGiftManager> {};
class FirstChargeGiftManager final : public HeroPackWindow<FirstChargeGiftManager> {};
WINDOW(AstralonBrotherGiftManager, AstralonBrotherGift_Window)
WINDOW(BigMonsterGiftManager, BigMonsterGift_Window)
WINDOW(RanveilsTeamGiftManager, RanveilsTeamGift_Window)
WINDOW(FirstChargeGiftManager, FirstChargeGift_Window)

// Selvo, Dravik or both: one of the offers that greet the player, until all three are bought.
class DravikSelvoGiftWindow final : public BasePanel<DravikSelvoGiftWindow>,
                                    public StartPopUp<PanelName::DravikSelvoGift_Window> {
public:
    void _OnEnable() override
    {
        SelvoGift->setSold(DravikGiftDataManager::CheckSelvoGift());
        DravikGift->setSold(DravikGiftDataManager::CheckDravikGift());
        BrotherGift->setSold(DravikGiftDataManager::CheckBrotherBuy());
    }
    void BtnOfBuySelvoGift() { buy(0); }
    void BtnOfDravikGift() { buy(1); }
    void BtnOfBrotherGift() { buy(2); }
    void BtnOfExit()
    {
        HidePanelSelf();
        passOn();
    }
    OPERATIONS(BtnOfBuySelvoGift, BtnOfDravikGift, BtnOfBrotherGift, BtnOfExit)

    Ref<OfferCard> SelvoGift, DravikGift, BrotherGift;
    FIELDS(SelvoGift, DravikGift, BrotherGift)

private:
    void buy(int pack)
    {
        if (DravikGiftDataManager::isBought(pack))
            return;
        const auto welcome = [this](const OfferReceipt &receipt) {
            HidePanelSelf();
            presentHeroes(receipt.newHeroes, PanelName::MainPanel);
        };
        sellOffer(Offers::of(DravikGiftDataManager::payItems[pack]), answer(welcome));
    }
};
WINDOW(DravikSelvoGiftWindow, DravikSelvoGift_Window)

// --- What leads on to the welfare centre

static void leaveForWelfare(Panel &window)
{
    window.HidePanelSelf();
    WelfareCenterPage::nextGiftId = 1;
    window.ShowPanel(PanelName::WelfareCenter_Window);
}

// The five amounts of the rebate, each once.
class ChargeRebateWindow final : public BasePanel<ChargeRebateWindow> {
public:
    void _OnEnable() override { refresh(); }
    void BtnOfBuyDiamond(int slot)
    {
        if (!DiamondBundles::isBoughtInWindow(slot))
            sellOffer(DiamondBundles::offerOf(slot, DiamondBundles::window),
                      answer([slot](const OfferReceipt &) { DiamondBundles::notePaid(slot); },
                             [this](const OfferReceipt &) { refresh(); }));
    }
    void BtnOfNextPage() { leaveForWelfare(*this); }
    OPERATIONS(BtnOfBuyDiamond, BtnOfNextPage)

    Ref<CellList> packs;
    FIELDS(packs)

private:
    void refresh()
    {
        showCurrencyPacks(*packs, Currencies::Diamond, DiamondBundles::diamondCount);
        for (int slot = 0; slot < packs->count(); ++slot)
            packs->cell<OfferCard>(slot).setSold(DiamondBundles::isBoughtInWindow(slot));
    }
};
WINDOW(ChargeRebateWindow, ActivityChargeRebate_Window)

// Points to the shop's value packs.
class VelmirBreskGift_Window final : public BasePanel<VelmirBreskGift_Window> {
public:
    Ref<CellList> sample; // what the first pack holds
    Ref<Text> sampleName, samplePrice;
    FIELDS(sample, sampleName, samplePrice)

    void _OnEnable() override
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
    void GoToShop() { ShopPage::leaveFor(ShopPage::Packs); }
    void exit() { leaveForWelfare(*this); }
    OPERATIONS(GoToShop, exit)
};
WINDOW(VelmirBreskGift_Window, VelmirBresk_Window)

// Pop-ups that sell a few fixed packs.
#pragma once
#include "economy/offers/offers.h"
#include "shell/main_menu/start_pop_ups.h"
#include "ui/offers/offer_card.h"
#include "windows/base_panel.h"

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

// The growth gift. It stays open for another one.
class SixtyYuanGiftManager final : public BasePanel<SixtyYuanGiftManager> {
public:
    void BtnOfBuy();
    OPERATIONS(BtnOfBuy)
};

// Keys for the lucky draw, which opens it and hears of them from the ledger.
class BuyStarKeyPanel final : public BasePanel<BuyStarKeyPanel> {};

// The five amounts of the rebate, each once. It leads on to the welfare centre.
class ChargeRebateWindow final : public BasePanel<ChargeRebateWindow> {
public:
    void _OnEnable() override { refresh(); }
    void BtnOfBuyDiamond(int slot);
    void BtnOfNextPage();
    OPERATIONS(BtnOfBuyDiamond, BtnOfNextPage)

    Ref<CellList> packs;
    FIELDS(packs)

private:
    void refresh();
};

// Points to the shop's value packs.
class VelmirBreskGift_Window final : public BasePanel<VelmirBreskGift_Window> {
public:
    Ref<CellList> sample; // what the first pack holds
    Ref<Text> sampleName, samplePrice;
    FIELDS(sample, sampleName, samplePrice)

    void _OnEnable() override;
    void GoToShop();
    void exit();
    OPERATIONS(GoToShop, exit)
};

// Selvo, Dravik or both: one of the offers that greet the player, until all three are bought.
class DravikSelvoGiftWindow final : public BasePanel<DravikSelvoGiftWindow>,
                                    public StartPopUp<PanelName::DravikSelvoGift_Window> {
public:
    void _OnEnable() override;
    void BtnOfBuySelvoGift() { buy(0); }
    void BtnOfDravikGift() { buy(1); }
    void BtnOfBrotherGift() { buy(2); }
    void BtnOfExit();
    OPERATIONS(BtnOfBuySelvoGift, BtnOfDravikGift, BtnOfBrotherGift, BtnOfExit)

    Ref<OfferCard> SelvoGift, DravikGift, BrotherGift;
    FIELDS(SelvoGift, DravikGift, BrotherGift)

private:
    void buy(int pack);
};

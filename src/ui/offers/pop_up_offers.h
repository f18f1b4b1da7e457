// Small windows that offer one thing for money, and close once it is bought.
#pragma once
#include "economy/offers/offers.h"
#include "ui/offers/offer_card.h"
#include "windows/base_panel.h"

// The hero comes first; after a moment, what it costs and what comes with it.
class HeroOfferView final : public Component {
public:
    int hero = 0, payItem = 0, count = 1;
    float delayTime = 1.2f; // of game time
    Ref<OfferCard> card;
    Ref<Object> UIObject;
    FIELDS(hero, payItem, count, delayTime, showsGains, card, UIObject)

    bool showsGains = true;
    Offer offer() const;
    void shown() override;

private:
    Routine reveal();
};

// What the family shares. Its members differ in their templates.
template<class Window> class PopUpOffer : public BasePanel<Window> {
public:
    static inline std::function<void()> onClose; // once, when it is hidden
    static void OnShow(std::function<void()> action) { onClose = std::move(action); }

    void _OnDisable() override
    {
        if (const auto action = std::exchange(onClose, nullptr))
            action();
    }
};

void buyHeroOffer(Panel &window);

class XendrelGift_Window final : public PopUpOffer<XendrelGift_Window> {
public:
    void BtnBuyXendrel() { buyHeroOffer(*this); }
    OPERATIONS(BtnBuyXendrel)
};

class IlvaneGift_Window final : public PopUpOffer<IlvaneGift_Window> {
public:
    void BtnBuyIlvane() { buyHeroOffer(*this); }
    OPERATIONS(BtnBuyIlvane)
};

class GorthiaGift_Window final : public PopUpOffer<GorthiaGift_Window> {
public:
    void BtnOfBuyGift() { buyHeroOffer(*this); }
    void ReWriteReturn() { BaseDebug("禁用返回键"); }
    OPERATIONS(BtnOfBuyGift, ReWriteReturn)
};

class KAvroGiftManager final : public PopUpOffer<KAvroGiftManager> {
public:
    void BtnOfBuyDiamondForVIP() { buyHeroOffer(*this); }
    void ReWriteReturn() { BaseDebug("禁用返回"); }
    OPERATIONS(BtnOfBuyDiamondForVIP, ReWriteReturn)
};

// The month card of fragments, at most four times a day.
class MonthCardGift final : public PopUpOffer<MonthCardGift> {
public:
    static constexpr const char *RECORD_TODAY_OPEN_NUM = "mcg";
    static bool CanShowGift(); // spare
    static int GetShowCount();
    static void ClearData(); // a new day

    Ref<Cost> price;
    FIELDS(price)

    void _OnEnable() override;
    void _OnDisable() override;
    void BtnIfBuyMonthCard();
    OPERATIONS(BtnIfBuyMonthCard)
};

// The packs of diamonds, on two pages.
class WChargingPanelManager final : public BasePanel<WChargingPanelManager> {
public:
    Ref<CellList> GoodsParent;
    Ref<Object> BtnLeft, BtnRight;
    FIELDS(GoodsParent, BtnLeft, BtnRight)

    void _OnEnable() override;
    void BtnOfRight(bool isRight);
    void BuyGoods(int index);
    OPERATIONS(BtnOfRight, BuyGoods)
};

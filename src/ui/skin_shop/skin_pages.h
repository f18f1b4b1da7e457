// The pages of the skin shop.
#pragma once
#include "economy/offers/skin_month_card.h"
#include "economy/shop/skins.h"
#include "ui/skin_shop/skin_shop_manager.h"
#include "windows/lasting.h"

// A skin, or fragments of one, with the price.
class SkinItem final : public Component {
public:
    Ref<ItemCell> HeadImage;
    Ref<Text> SkinName, HeroName;
    // Gives way to AllPurchased once the offer is gone.
    Ref<Cost> SkinPrice;
    Ref<Object> AllPurchased;
    FIELDS(HeadImage, SkinName, HeroName, SkinPrice, AllPurchased)

    void show(const HeroData &skin, int price, bool isGone);
};

// Sells whole skins. The tab decides what is listed, the list decides what is chosen, and the
// buttons act on the chosen skin.
class SkinShopPucharseSkin final : public Component, public SkinSale {
public:
    Ref<Tabs> SelectMenus;
    Ref<CellList> SkinItemList;
    Ref<SkinPreview> Model;
    Ref<Text> BattleAttribute;
    Ref<Cost> PurchaseBtn;
    // PlayBtn is for a skin not yet owned and OwnedGo for an owned one, so they exclude each
    // other. Wear follows the hero and may stand beside either.
    Ref<Object> PlayBtn, OwnedGo, Wear;
    FIELDS(SelectMenus, SkinItemList, Model, BattleAttribute, PurchaseBtn, PlayBtn, OwnedGo, Wear)

    void shown() override;
    void OnClickSelectMenu();
    void OnClickSkinItem(int index);
    void OnClickPurchaseSkin();
    void OnClickShowSkill();
    void OnClickWear();
    OPERATIONS(OnClickSelectMenu, OnClickSkinItem, OnClickPurchaseSkin, OnClickShowSkill, OnClickWear)

private:
    // Rebuilds the list, mends the choice if it is no longer listed, and then updates the preview.
    void refresh();
    // Takes an id without a row too, such as the 0 of an empty list, and then hides the buttons.
    void UpdatePreviewSkin(int skin);

    std::vector<int> listed; // by their ids; a hero who comes in the mail brings more
    // Both refer to values kept outside the page under these keys, so shown() can return to the
    // last tab and skin. The skin may have left the list since, which refresh() checks.
    int &menu = lasting<int>("SkinShop.menu"), &chosen = lasting<int>("SkinShop.skin");
};

// Sells the day's fragments, and beside them one legend at a discount that the player must first
// draw. Every purchase passes through the confirmation window.
class SkinShopPurchaseDebris final : public Component, public SkinFragments {
public:
    Ref<CellList> SkinDebrisItemList;
    // Mask covers the page after a draw, until it is confirmed or the page is hidden.
    // SellSkinDebrisGo and DiscountGo are opposites, switched by whether there is a legend.
    Ref<Object> Mask, SellSkinDebrisGo, DiscountGo, alreadyPurchaseGo;
    // Both show the skin of the same legend.
    Ref<SkinPreview> Model, drawnModel;
    Ref<Text> DiscountText, ShowDiscountText, drawDiscountText, DebrisCount, fullPrice;
    Ref<Countdown> legendCountDown;
    Ref<Cost> SellPrice, ResetPrice;
    FIELDS(SkinDebrisItemList, Mask, SellSkinDebrisGo, DiscountGo, alreadyPurchaseGo, Model, drawnModel,
           fullPrice, DiscountText, ShowDiscountText, drawDiscountText, DebrisCount, legendCountDown,
           SellPrice, ResetPrice)

    void shown() override;
    void hidden() override;

    void OnClickSkinItem(int index);
    void OnClickExtractDiscount();
    void OnClickResetDebrisDiscount();
    void OnClickConfirm();
    void OnClickPurchaseLegendDebris();
    static void DeleteTime() { ClearData(); } // spare
    void SetSpecialUIAdapte();                // spare: for a SpecialUIAdapte, where a language is wordy
    void SetNormalUIAdapte();                 // spare
    OPERATIONS(OnClickSkinItem, OnClickExtractDiscount, OnClickResetDebrisDiscount, OnClickConfirm,
               OnClickPurchaseLegendDebris, SetSpecialUIAdapte, SetNormalUIAdapte)

private:
    void refresh();
    // Called only when there is a legend; the discount is read from the base class.
    void ShowDiscountDebrisUI(const ShopData &legend);
};

// Calls for fragments with stones, one or ten at a time, or one for free while isFree() says so.
// The result is played by the SummonShow that belongs to the shop window.
class SkinShopCall final : public Component, public SkinCall {
public:
    Ref<CellList> showcase;
    Ref<Cost> stones, one, ten;
    Ref<Text> remainNumText;
    // Runs to the next day and is seen only while no free call is left.
    Ref<Countdown> nextFreeText;
    FIELDS(showcase, stones, one, ten, remainNumText, nextFreeText)

    void shown() override;
    void frame() override;
    void BtnOfCallOne() { callWithShow(false); }
    void BtnOfCallTen() { callWithShow(true); }
    void BtnOfShowProbability();
    OPERATIONS(BtnOfCallOne, BtnOfCallTen, BtnOfShowProbability)

private:
    // Has no end of its own: it changes the skins on display every five seconds.
    Routine showPrizes();
    // Does nothing while a show is on, or when the call yields nothing.
    void callWithShow(bool isTen);
};

// Sells a card that gives fragments day by day. What it shows hangs on runs and on whether today's
// were taken.
class SkinShopMonthCard final : public Component, public SkinMonthCard {
public:
    Ref<CellList> itemList;
    Ref<SkinPreview> modelParent;
    Ref<Cost> buyButton;
    // At most one of these is seen at a time: waiting before the store answers, then getButton or
    // yetGet if the card runs.
    Ref<Object> getButton, yetGet, waiting;
    Ref<Countdown> remainTime;
    FIELDS(itemList, modelParent, buyButton, getButton, yetGet, waiting, remainTime)

    void created() override;
    void shown() override;
    void frame() override;
    void SelectItem(int id);
    void BtnOfBuy();
    void BtnOfOpenSelect();
    OPERATIONS(SelectItem, BtnOfBuy, BtnOfOpenSelect)

private:
    // Drops the last answer and asks anew, on each visit and at a new day.
    void askStore();

    std::optional<bool> runs; // none until the store has answered
    // A place among the rows that SelectItem() lets through, not an item id.
    int selected = 0;
};

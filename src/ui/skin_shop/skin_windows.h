// The small windows that sell or give skins and their fragments.
#pragma once
#include "economy/shop/skins.h"
#include "ui/shop/goods_head.h"
#include "ui/shop/shop_args.h"
#include "ui/skin_shop/skin_shop_manager.h"

// Asks before a purchase of skin fragments, or of goods of the union's shop.
class PurchaseConfirmManager final : public BasePanel<PurchaseConfirmManager>, public PurchaseConfirmArgs {
public:
    Ref<GoodsHead> goods;
    Ref<Text> makeSureBuy;
    Ref<Cost> godPrice;
    FIELDS(goods, makeSureBuy, godPrice)

    void _OnEnable() override { ShowPurchaseGood(); }
    void _OnDisable() override;
    void ClickBtnSure();
    void ClickBtnCancel();
    OPERATIONS(ClickBtnSure, ClickBtnCancel)

private:
    void ShowPurchaseGood();
};

// Which skin today's fragments of the month card are for.
class SkinShopMonthCardSelect final : public BasePanel<SkinShopMonthCardSelect> {
public:
    Ref<CellList> itemList;
    Ref<SkinPreview> preview;
    FIELDS(itemList, preview)

    void _OnEnable() override { SelectItem(0); }
    void SelectItem(int id);
    void BtnOfSure();
    void BtnOfCancle() { HidePanelSelf(); }
    OPERATIONS(SelectItem, BtnOfSure, BtnOfCancle)

private:
    int select = 0; // the item
};

// Offers the skin that the player has just tried.
class TestSkinEndManager final : public BasePanel<TestSkinEndManager>,
                                 public TestSkinEndArgs,
                                 public TrialDiscount {
public:
    Ref<SkinPreview> modelParent;
    Ref<Object> discountTip;
    Ref<Text> fullPrice;
    Ref<Cost> price;
    FIELDS(modelParent, discountTip, fullPrice, price)

    void _OnEnable() override;
    void _OnDisable() override;
    void BtnOfBuy();
    OPERATIONS(BtnOfBuy)
};

// The pages of the shop that sell goods from a shelf, and the windows that confirm a purchase there.
#pragma once
#include "economy/shop/shelves.h"
#include "economy/shop/value_packs.h"
#include "ui/kit/fwd.h"
#include "ui/shop/goods_head.h"
#include "ui/shop/shop_args.h"
#include "windows/base_panel.h"

// A place on a shelf.
class GoodUI final : public Component {
public:
    Ref<ItemCell> goodIcon;
    Ref<Text> goodName, canBuyNum;
    Ref<Cost> goodPrice;
    Ref<Object> HaveBuyGood, shine;
    FIELDS(goodIcon, goodName, canBuyNum, goodPrice, HaveBuyGood, shine)

    void show(const ShopData &row, int currency, bool isBest, const std::string &left = "",
              bool isSoldOut = false);
};

class AllCommodityManager final : public Component, public LimitedGoods {
public:
    Ref<CellList> LimitedGoodList;
    FIELDS(LimitedGoodList)

    void shown() override;
    void ClickBuyGod(int slot);
    OPERATIONS(ClickBuyGod)
};

class MackSureBuyGodManager final : public BasePanel<MackSureBuyGodManager>, public ShelfChoice {
public:
    Ref<GoodsHead> goods;
    Ref<Cost> godPrice;
    Ref<Text> makeSureBuy;
    FIELDS(goods, godPrice, makeSureBuy)

    void _OnEnable() override;
    void _OnDisable() override;
    void ClickBtnSure();
    void ClickBtnCancel();
    OPERATIONS(ClickBtnSure, ClickBtnCancel)
};

// The honour mall, or any other shop without limits: the template says which.
class aLLGloryMallManager final : public Component, public PlainShelf {
public:
    Ref<CellList> GloryMallList;
    int ShopID = shop::Honour;
    FIELDS(GloryMallList, ShopID)

    ShopDataManager::Goods GloryMallDataList() const { return goodsOf(ShopID); }
    int currency() const { return GloryMallDataList().at(0)->PriceType; }
    void shown() override;
    void ClickBuyGloryMallGood(int slot);
    OPERATIONS(ClickBuyGloryMallGood)
};

class MakeSureBuyHorner final : public BasePanel<MakeSureBuyHorner>, public ShelfChoice {
public:
    Ref<GoodsHead> goods;
    Ref<AmountPicker> buyTimes;
    Ref<Cost> allPrice;
    FIELDS(goods, buyTimes, allPrice)

    void _OnEnable() override;
    void _OnDisable() override;
    void RefreshUI();
    void ClickBtnSure();
    void ClickBtnCancel();
    OPERATIONS(RefreshUI, ClickBtnSure, ClickBtnCancel)
};

class GoldButton;
class _ItemAllValue final : public Component {
public:
    Ref<Text> describ, left;
    Ref<ItemCell> picture;  // the first of its goods
    Ref<ModelStand> figure; // or who wears it
    Ref<Text> name;         // and what that is
    Ref<CellList> goods;
    Ref<Cost> price;
    Ref<GoldButton> Buy;
    Ref<Object> First; // worn by the one that the shop recommends
    FIELDS(describ, left, name, picture, figure, goods, price, Buy, First)

    void show(int pack);
};

class AllValuePromotionUI final : public Component {
public:
    Ref<CellList> ShopListUI;
    FIELDS(ShopListUI)

    void shown() override;
    void BtnOfBuyGift(int pack);
    OPERATIONS(BtnOfBuyGift)

private:
    void RefreshUI();
    Routine showSought();
};

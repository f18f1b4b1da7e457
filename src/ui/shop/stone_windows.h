#pragma once
#include "economy/shop/summons.h"
#include "ui/kit/fwd.h"
#include "ui/shop/goods_head.h"
#include "ui/shop/shop_args.h"
#include "windows/base_panel.h"

// Says which stone a summon lacks, and leads to where it is sold.
class NoEnoughStoneWindow final : public BasePanel<NoEnoughStoneWindow>, public StoneShortageArgs {
public:
    Ref<GoodsHead> stone;
    Ref<Text> missing;
    FIELDS(stone, missing)

    void _OnEnable() override;
    void BtnOfGoBuyStone();
    OPERATIONS(BtnOfGoBuyStone)
};

// Sells stones of one kind for diamonds.
class BuyLightStoneWindow final : public BasePanel<BuyLightStoneWindow>,
                                  public StonePurchaseArgs,
                                  public StoneSale {
public:
    Ref<GoodsHead> stone;
    Ref<AmountPicker> showBuyNum;
    Ref<Cost> showTotalPrice;
    FIELDS(stone, showBuyNum, showTotalPrice)

    void _OnEnable() override;
    void RefreshUI();
    void BtnOfSureBuy();
    OPERATIONS(RefreshUI, BtnOfSureBuy)
};

// A hero in person, as the rarest come.
class PreviewHero final : public Component {
public:
    Ref<ModelStand> stand;
    Ref<Text> heroName;
    FIELDS(stand, heroName)
};

class PreviewRank final : public Component {
public:
    Ref<Text> rankName;
    Ref<CellList> heroes;
    FIELDS(rankName, heroes)
};

// The rare heroes of a summon, by their rank.
class PreviewWindow final : public BasePanel<PreviewWindow>, public PreviewArgs {
public:
    Ref<CellList> best, gridList; // the first rank stands there, the others are portraits
    Ref<Text> note, bestRank;
    FIELDS(best, gridList, note, bestRank)

    void _OnEnable() override;
    void BtnOfRates() { ShowRateWindow(curId == Summons::Ten ? 0 : 1); }
    void ShowRateWindow(int id);
    OPERATIONS(BtnOfRates, ShowRateWindow)
};

// The small windows that ask how many of an item are to become gold, or fragments of a hero.
#pragma once
#include "data/tables/rows/items.h"
#include "ui/backpack/backpack_args.h"
#include "ui/shop/goods_head.h"
#include "windows/base_panel.h"

class BackpackSelectSell final : public BasePanel<BackpackSelectSell> {
public:
    static void OnShow(const ItemData &sold, int most) { item = sold, maxValue = most; }

    Ref<GoodsHead> goods;
    Ref<AmountPicker> amount;
    Ref<Slider> slider;
    Ref<Cost> numGoldText;
    FIELDS(goods, amount, slider, numGoldText)

    void _OnEnable() override;
    void _OnDisable() override { BackpackNews::changed(); }
    void Refresh();
    void BtnOfDragSlider();
    void BtnOfSureSell();
    void BtnOfCancelSell() { HidePanelSelf(); }
    OPERATIONS(Refresh, BtnOfDragSlider, BtnOfSureSell, BtnOfCancelSell)

private:
    static inline ItemData item;
    static inline int maxValue = 0;
};

// An item on one side, as many fragments of a hero on the other.
class FragmentSwap final : public Component {
public:
    Ref<ItemCell> given, taken;
    Ref<AmountPicker> amount;
    Ref<ProgressBar> toStar; // what the hero has then, of what the next star takes
    FIELDS(given, taken, amount, toStar)

    void begin(int item, std::shared_ptr<HeroData> hero);
    int swap(); // how many; tells why when it is none
    void refresh();
    OPERATIONS(refresh)

private:
    int itemId = 0;
    std::shared_ptr<HeroData> role;
};

// For the hero whom the player has picked from all. Opened by that choice.
class SwapDebrisWindow final : public BasePanel<SwapDebrisWindow>, public SwapDebrisArgs {
public:
    Ref<FragmentSwap> swap;
    FIELDS(swap)

    void _OnEnable() override { swap->begin(itemId, role); }
    void BtnOfSure();
    OPERATIONS(BtnOfSure)
};

// For the hero of the hero window, which opens it.
class UniversalDebrisManager final : public BasePanel<UniversalDebrisManager> {
public:
    Ref<FragmentSwap> swap;
    FIELDS(swap)

    void _OnEnable() override;
    void BtnOfSure();
    OPERATIONS(BtnOfSure)
};

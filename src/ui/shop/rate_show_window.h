#pragma once
#include "inventory/gifts/gift_odds.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// The prizes of a rank: how often any of them comes, and each by itself.
class OddsGroup final : public Component {
public:
    Ref<Text> rankName, share;
    Ref<CellList> goods;
    FIELDS(rankName, share, goods)
};

// The chances of every prize of a draw. Opened by the "Odds" button of whatever draws.
class RateShowWindow final : public BasePanel<RateShowWindow>, public RateShowPage {
public:
    static void OnShow(int id, int gift = 0) { curId = id, firstGift = gift; }

    Ref<CellList> packs, prizes, few; // a few, or prizes that all come equally often, need no table
    Ref<ItemCell> subject; // what is drawn from
    Ref<Text> packName, about;
    FIELDS(packs, prizes, few, subject, packName, about)

    void _OnEnable() override;
    void Choose(int index);
    OPERATIONS(Choose)

private:
    static inline int firstGift = 0; // whose table it opens with
    std::vector<OddsTable> Rates;
};

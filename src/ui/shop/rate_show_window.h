#pragma once
#include "inventory/gifts/gift_odds.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// Prizes that come equally often.
class OddsGroup final : public Component {
public:
    Ref<Text> share, each; // how many have it, or how seldom a single one comes
    Ref<CellList> goods;
    Ref<Text> only; // names a prize that comes by itself
    FIELDS(share, each, goods, only)
};

// The chances of every prize of a draw. Opened by the "Odds" button of whatever draws.
class RateShowWindow final : public BasePanel<RateShowWindow>, public RateShowPage {
public:
    static void OnShow(int id, int gift = 0) { curId = id, firstGift = gift; }

    Ref<CellList> packs, prizes;
    Ref<Text> packName, about;
    FIELDS(packs, prizes, packName, about)

    void _OnEnable() override;
    void Choose(int index);
    OPERATIONS(Choose)

private:
    static inline int firstGift = 0; // whose table it opens with
    std::vector<OddsTable> Rates;
};

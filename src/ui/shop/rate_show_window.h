#pragma once
#include "inventory/gifts/gift_odds.h"
#include "inventory/window_pages.h"
#include "ui/kit/fwd.h"
#include "windows/base_panel.h"

// How often any prize of a rank comes. A tap shows them.
class OddsRank final : public Component {
public:
    Ref<Text> rankName, share;
    FIELDS(rankName, share)
};

// The chances of every prize of a draw. Opened by the "Odds" button of whatever draws.
class RateShowWindow final : public BasePanel<RateShowWindow>, public RateShowPage {
public:
    static void OnShow(int id, int gift = 0) { curId = id, firstGift = gift; }

    Ref<CellList> packs, ranks, prizes; // a few need no ranks
    Ref<CellList> alike;                // in place of the prizes, when all of them come equally often
    Ref<ItemCell> subject;              // what is drawn from
    Ref<Object> picture;
    Ref<Text> packName, about;
    FIELDS(packs, ranks, prizes, alike, subject, picture, packName, about)

    void _OnEnable() override;
    void Choose(int index);
    void ChooseRank(int index);
    OPERATIONS(Choose, ChooseRank)

private:
    using Prizes = std::vector<OddsTable::Prize>;
    void showPrizes(const Prizes &shown);

    static inline int firstGift = 0; // whose table it opens with
    std::vector<OddsTable> Rates;
    std::vector<Prizes> byRank; // of the chosen table
};

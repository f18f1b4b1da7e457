#pragma once
#include "engine/ui/widget.h"
#include "ui/kit/fwd.h"
#include "windows/panel_name.h"

struct GoodsInfo;
struct Offer;

// An offer with its heroes or its picture, its goods and its price: the parts <offer> and <pack>. A window that
// composes its own picture leaves out what that tells already.
class OfferCard final : public Widget {
public:
    enum State { ForSale, Sold, Asking, Due, Claimed }; // the pages of its <till>
    static State ofDailyGift(bool runs, bool isClaimed)
    {
        return !runs ? ForSale : isClaimed ? Claimed : Due;
    }

    int payItem = 0; // the row that it shows by itself; none: its window tells it

    void show(const Offer &offer);
    void showGoods(const std::vector<GoodsInfo> &goods); // in place of the offer's own
    void showHeroes(const std::vector<int> &ids);
    void showHero(int id, const Offer &offer); // that brings him: first he and his skills, then the rest
    void recommend();                          // of several: in a light of its own, with the gold button
    void setState(State state);
    void setSold(bool isSold) { setState(isSold ? Sold : ForSale); }

    void created() override;
    Ref<CellList> Figures, Wares, Skills;
    Ref<Image> Picture;
    Ref<Text> Title, Price;
    Ref<Pages> Till;
    Ref<Object> Light, Best; // that a <pack> wears when it is recommended
    FIELDS(payItem, Figures, Wares, Skills, Picture, Title, Price, Till, Light, Best)
};

// A row of packs of one currency, each with a larger heap than the one before.
void showCurrencyPacks(CellList &packs, int currency, std::span<const int> counts);

// In the window of a new hero, the last one first. It leads to `next`.
void presentHeroes(const std::vector<int> &ids, PanelName next);

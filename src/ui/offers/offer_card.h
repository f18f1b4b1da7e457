#pragma once
#include "engine/ui/pointer.h"
#include "engine/ui/widget.h"
#include "ui/kit/fwd.h"
#include "windows/panel_name.h"

class CompentLanguageSet;
struct GoodsInfo;
struct Offer;

// An offer with its heroes or its picture, its goods and its price: the parts <offer> and <pack>. A window
// that composes its own picture leaves out what that tells already.
class OfferCard final : public Widget {
public:
    enum State { ForSale, Sold, Asking, Due, Claimed }; // the pages of its <till>
    static State ofDailyGift(bool runs, bool isClaimed)
    {
        return !runs ? ForSale : isClaimed ? Claimed : Due;
    }

    int payItem = 0;          // the row that it shows and sells by itself; none: its window does
    std::vector<Call> onSold; // once that was paid, while the card is still shown
    bool namesHeroes = false; // its goods stand below their heroes, so they go by the heroes' names

    void show(const Offer &offer);
    void showGoods(const std::vector<GoodsInfo> &goods); // in place of the offer's own
    void showHeroes(const std::vector<int> &ids);
    void showHero(int id, const Offer &offer); // that brings him: first he and his skills, then the rest
    void note(const std::string &key);
    void recommend(); // of several: in a light of its own, with the gold button
    void setState(State state);
    void setSold(bool isSold) { setState(isSold ? Sold : ForSale); }

    void Buy();
    OPERATIONS(Buy)

    void created() override;
    void shown() override; // with what the player has by now
    Ref<CellList> Figures, Wares, Skills;
    Ref<Image> Picture;
    Ref<Text> Title, Price;
    Ref<CompentLanguageSet> Note;
    Ref<Pages> Till;
    Ref<Object> Light, Best; // that a <pack> wears when it is recommended
    FIELDS(payItem, onSold, namesHeroes, Figures, Wares, Skills, Picture, Title, Note, Price, Till, Light, Best)
};

// To an offer that another window sells, and what that costs, or the first of its boxes.
class Invitation final : public Component {
public:
    int payItem = 0, box = 0;
    Ref<Text> Price;
    FIELDS(payItem, box, Price)

    void created() override;
    // Nobody is asked to greet a hero who is here; packs of several tell what comes instead.
    bool isOpen() const;
};

// A row of packs of one currency, each with a larger heap than the one before.
void showCurrencyPacks(CellList &packs, int currency, std::span<const int> counts);

// In the window of a new hero, the last one first. It leads to `next`.
void presentHeroes(const std::vector<int> &ids, PanelName next);

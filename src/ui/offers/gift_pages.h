// Pages of the gift centre.
#pragma once
#include "engine/core/component.h"
#include "ui/kit/fwd.h"
#include <array>

class OfferCard;

// The two month cards: each is bought here, and then gives its award here every day.
class MonthCardManager final : public Component {
public:
    void created() override;
    void shown() override;

    void BtnBuyCard(int ID);
    void BtnGetCard(int ID);
    void CardEnded(int ID);
    void BtnOfOpenUrl1(); // spare: the terms, for builds whose page has to show them
    void BtnOfOpenUrl2(); // spare
    OPERATIONS(BtnBuyCard, BtnGetCard, CardEnded, BtnOfOpenUrl1, BtnOfOpenUrl2)

    std::vector<Ref<OfferCard>> cards;
    Ref<Countdown> DiamondTime, DebrisTime;
    FIELDS(cards, DiamondTime, DebrisTime)

private:
    void ask(int ID);
    void askStore(int ID); // what was known stands until it answers
    void refresh();
    std::array<std::optional<bool>, 2> runs; // none: the store has not answered yet
};

// Growth materials, as often as the player likes.
class SixtyYuanGift final : public Component {
public:
    static constexpr int payItem = 90012;

    void shown() override;
    void BtnOfBuy();
    void BtnOfBuy11(); // spare: for developers: without paying
    OPERATIONS(BtnOfBuy, BtnOfBuy11)
};

// Five amounts of diamonds at half their price, each once, in the player's first week.
class ChargeRebate final : public Component {
public:
    void shown() override;
    void BtnOfBuyDiamond(int buyId);
    void OfferEnded();
    OPERATIONS(BtnOfBuyDiamond, OfferEnded)

    Ref<CellList> packs;
    Ref<Countdown> remainDay;
    FIELDS(packs, remainDay)

private:
    void refresh();
};

// Two packs, one after the other.
class AdvanceGift final : public Component {
public:
    void shown() override;
    void BtnBuy();
    OPERATIONS(BtnBuy)

    Ref<OfferCard> card;
    Ref<Stars> stars, now; // that the scroll brings a hero to, and that he has
    Ref<Object> arrow;
    Ref<ModelStand> Host;
    FIELDS(card, stars, now, arrow, Host)
};

// Sells the hero, or leads those who have him to his window.
class TamsivarGift final : public Component {
public:
    void shown() override;
    void BtnOfBuy();
    OPERATIONS(BtnOfBuy)

    Ref<OfferCard> card;
    FIELDS(card)
};

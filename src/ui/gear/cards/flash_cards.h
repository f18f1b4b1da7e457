// How a card reaches the highest quality, and what can be done with it there.
#pragma once
#include "ui/gear/cards/card_args.h"
#include "ui/gear/cards/card_views.h"
#include "windows/base_panel.h"

// A card of the fifth quality, four more of it and pyrelle.
class CardBreak final : public BasePanel<CardBreak>, public CardBreakArgs {
public:
    Ref<CardFace> mainCard, cardAfterwards;
    Ref<CellList> consumeCard, cardPackage;
    Ref<Cost> consumeMaterial, price; // what the player has, and what it takes
    Ref<Text> picked;
    FIELDS(mainCard, cardAfterwards, consumeCard, cardPackage, consumeMaterial, price, picked)

    void _OnEnable() override;

    void BtnOfSelectCard(int position);
    void BtnOfCancelSelectCard(int k);
    void BtnOfBreakCard();
    OPERATIONS(BtnOfSelectCard, BtnOfCancelSelectCard, BtnOfBreakCard)

private:
    void RefreshBreakUI();

    std::vector<std::shared_ptr<CardData>> packageCardData, consumeCardData;
};

// The card after it.
class CardBreakOverPanel_Window final : public BasePanel<CardBreakOverPanel_Window>,
                                        public CardBreakOverArgs {
public:
    Ref<CardSheet> sheet;
    FIELDS(sheet)

    void _OnEnable() override;

    void BtnOfExit() { HidePanelSelf(); }
    OPERATIONS(BtnOfExit)
};

// Draws the values of all but its first two attributes anew, for diamonds.
class CardRemould_Window final : public BasePanel<CardRemould_Window>, public CardRemouldArgs {
public:
    Ref<CardFace> cardIcon;
    Ref<Text> cardSkill;
    Ref<CellList> cardAttribute;
    Ref<Cost> price;
    FIELDS(cardIcon, cardSkill, cardAttribute, price)

    void _OnEnable() override;
    void _OnDisable() override;

    void BtnOfChange();
    void BtnOfExit() { HidePanelSelf(); }
    OPERATIONS(BtnOfChange, BtnOfExit)

private:
    void RefreshUI();

    bool isRerolled = false; // in this showing
};

// How a card gains a quality, up to the fifth.
#pragma once
#include "ui/gear/cards/card_args.h"
#include "ui/gear/cards/card_views.h"
#include "windows/base_panel.h"

// For five other cards of its quality, and gold. Opened by the card list and by a worn card's pop-up.
class CardLevelUpmanager final : public BasePanel<CardLevelUpmanager>, public CardLevelUpArgs {
public:
    Ref<CardFace> cardLevelShow, cardAfterwards;
    Ref<Text> cardName, picked;
    Ref<CellList> cardMateaiList, levelCardUIList;
    Ref<Cost> cardLevelUpPrice;
    Ref<Object> NotGetLevelUpBtn, Automatic;
    FIELDS(cardLevelShow, cardAfterwards, cardName, cardMateaiList, levelCardUIList, cardLevelUpPrice,
           NotGetLevelUpBtn, Automatic, picked)

    void _OnEnable() override;
    void _OnDisable() override;

    void ChoiceLevelUpCard(int candidate);
    void TakeOutMaterial(int slot);
    void ClickBtnAutomaticChoice();
    void ClickLevelUpBtn();
    OPERATIONS(ChoiceLevelUpCard, TakeOutMaterial, ClickBtnAutomaticChoice, ClickLevelUpBtn)

private:
    std::vector<std::shared_ptr<CardData>> cardMateaiDataList() const;
    bool hasGold() const;
    void refresh();
    void ShowLevelCard();
    void SetLevelUpActive();
};

// The card after it.
class LevelUpResultWindowManager final : public BasePanel<LevelUpResultWindowManager>, public CardResultArgs {
public:
    Ref<CardSheet> sheet;
    Ref<Stars> before, after;
    FIELDS(sheet, before, after)

    void _OnEnable() override;

    void ClickBtnSure();
    OPERATIONS(ClickBtnSure)
};

// A question before it, which nothing asks.
class MakeSureLevelUpManager final : public BasePanel<MakeSureLevelUpManager> {
public:
    Ref<CellList> materials;
    Ref<CardFace> raised, result;
    FIELDS(materials, raised, result)

    void _OnEnable() override;
    void ClickBtnSure();
    OPERATIONS(ClickBtnSure)
};

// The five cards that all heroes wear, and the pop-ups about them.
#pragma once
#include "ui/gear/cards/card_args.h"
#include "ui/gear/cards/card_views.h"
#include "windows/base_panel.h"

// The slots, and what their cards add together. Opened from the town's workshop, and by the card list with a
// card that waits for a slot.
class CardMainPanel final : public BasePanel<CardMainPanel>, public CardMainArgs {
public:
    Ref<CellList> cardObject;
    Ref<StatList> totals;
    Ref<Text> hint;
    Ref<Object> List;
    FIELDS(cardObject, totals, hint, List)

    void _OnEnable() override;
    void _OnDisable() override { inEquipSate = false; }
    void RefreshEquipCard();
    void GetCardNature();

    void BtnOfShowCardInfo(int id);
    void BtnTOCardListPanel();
    void BtnOfGet();
    OPERATIONS(BtnOfShowCardInfo, BtnTOCardListPanel, BtnOfGet)

private:
    void place(const std::shared_ptr<CardData> &card, int slot);
    void wear(const std::shared_ptr<CardData> &card, int slot);
};

// One worn card: to take it off, or to make it better.
class CardInfoManager final : public BasePanel<CardInfoManager>, public CardInfoArgs {
public:
    Ref<CardSheet> sheet;
    Ref<Text> levelUpButtonContent;
    FIELDS(sheet, levelUpButtonContent)

    void _OnEnable() override;
    void _OnDisable() override;

    void ClickBtnLevelUp();
    void RemoveCard();
    OPERATIONS(ClickBtnLevelUp, RemoveCard)

private:
    std::shared_ptr<CardData> card;
};

// Asks before a card takes the place of another.
class ReplaceCardWindowManager final : public BasePanel<ReplaceCardWindowManager>, public ReplaceCardArgs {
public:
    Ref<CardFace> worn, next;
    Ref<StatList> loss, gain;
    Ref<StatLine> total;
    Ref<Object> wornLight, nextLight;
    FIELDS(worn, next, loss, gain, total, wornLight, nextLight)

    void _OnEnable() override;

    void ClickBtnSure();
    OPERATIONS(ClickBtnSure)
};

// What the worn cards add to the nine plain stats.
class CardEffectWindowManager final : public BasePanel<CardEffectWindowManager> {
public:
    Ref<CellList> cards;
    Ref<StatList> totals;
    FIELDS(cards, totals)

    void _OnEnable() override { GetCardNature(); }
    void GetCardNature();

    void ClickOpenCardEffect() { ShowPanel(PanelName::CardEffect_Window); } // spare
    OPERATIONS(ClickOpenCardEffect)
};

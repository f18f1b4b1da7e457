#pragma once
#include "ui/gear/cards/card_args.h"
#include "ui/gear/cards/card_views.h"
#include "windows/base_panel.h"
#include "windows/lasting.h"

// All cards that the player has, and the ways on from one of them: to wear it, to make it better, or to sell
// several. Opened by the card main window.
class CardListPanel final : public BasePanel<CardListPanel>, public CardListArgs {
public:
    Ref<CellList> cardListParent;
    Ref<StatList> beSelectCardAttribute;
    Ref<CardFace> beSelectCard;
    Ref<Text> beSelectCardName, cardSkillText, levelUpButtonText;
    Ref<Object> noCards, quicklySellButton, sureSellButton, cancelSellButton, Equip, Upgrade;
    Ref<Cost> proceeds;
    FIELDS(cardListParent, beSelectCardAttribute, beSelectCard, beSelectCardName, cardSkillText,
           levelUpButtonText, noCards, quicklySellButton, sureSellButton, cancelSellButton, Equip, Upgrade,
           proceeds)

    void _OnEnable() override;
    void _OnDisable() override { setReadySell(false); }

    void BtnOfSelectCard(int index);
    void BtnOfQuicklySell();
    void BtnOfSureSell();
    void BtnOfCancelSell();
    void BtnOfEquip();
    void BtnOfUpgrade();
    void OnValueChange(); // of the scrolling
    void TestAddCard();   // spare
    OPERATIONS(BtnOfSelectCard, BtnOfQuicklySell, BtnOfSureSell, BtnOfCancelSell, BtnOfEquip, BtnOfUpgrade,
               OnValueChange, TestAddCard)

private:
    using Card = std::shared_ptr<CardData>;

    void refresh();
    void RefreshCardListUI(bool sell);
    void UpdateSellButton();
    void setReadySell(bool isReady); // with no card picked
    void RefreshSeselectCardIfo(const Card &card);
    void ShowCardNature(const Card &card);
    void select(const Card &card); // wherever it lies now
    Card cardToUse();              // none, after telling the player why

    Card selected; // followed wherever it goes; a window made anew goes by the place
    int &currentSelectPos = lasting<int>("CardListPanel.currentSelectPos");
    bool readySell = false;
};

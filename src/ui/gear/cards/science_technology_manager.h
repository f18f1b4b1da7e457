// The plainer pair of card windows. A build that wants it lets windows/ScienceTechnologyPanel.xml begin as
// the template gear/CardSlots, and goes without the card list's way into the slots.
#pragma once
#include "ui/gear/cards/card_args.h"
#include "ui/gear/cards/card_views.h"
#include "windows/base_panel.h"

// The five slots on one tab, the spare cards on the other, where many are sold at once.
class ScienceTechnologyManager final : public BasePanel<ScienceTechnologyManager> {
public:
    using Cards = std::vector<std::shared_ptr<CardData>>;

    static inline int equipmentCardPos = 0; // the slot that was pressed last

    Ref<Tabs> tabs;
    Ref<CellList> cardDataList, backCardList;
    Ref<FactLine> havedCardNum;
    Ref<Object> jianTouImgs, btnCancelEquipment, btnCheckCard, sellSelectButton, sureButton, cancelButton;
    FIELDS(tabs, cardDataList, backCardList, havedCardNum, jianTouImgs, btnCancelEquipment, btnCheckCard,
           sellSelectButton, sureButton, cancelButton)

    void _OnEnable() override;

    void ChangeCardPanel(int tab);
    void ClickSlot(int slot);
    void CancelEquipmentCard();
    void BtnOfCreatData(int pos);
    void GoToCardInfoPanel();
    void CloseThis(); // spare
    void BtnOfOneKeySell();
    void BtnOfSureSell();
    void BtnOfCanel();
    void CreatMyCrad(int n); // spare
    void ClickAddCard();     // spare
    OPERATIONS(ChangeCardPanel, ClickSlot, CancelEquipmentCard, BtnOfCreatData, GoToCardInfoPanel, CloseThis,
               BtnOfOneKeySell, BtnOfSureSell, BtnOfCanel, CreatMyCrad, ClickAddCard)

private:
    enum Tab { Slots, Backpack };

    void refresh();
    void UpdateRealCardInfo(const Cards &list);
    void UpdateRealBackCardInfo(const Cards &list);
    void BtnOfSelectSell(int pos);
    void EquipmentORReplaceCard();
    static bool IsHaved(); // any card is worn
    void addTestCards(int count, int quality);

    bool isPointing = true; // at the slots
    bool canCheck = false;  // the way to the list; not before the player has turned a page
    bool isSelling = false;
    std::vector<int> wantSellList;
};

// Asks before one card is sold.
class CardSellWindowManager final : public BasePanel<CardSellWindowManager>, public CardSellArgs {
public:
    Ref<CardFace> face;
    Ref<Text> cardNum, warning;
    Ref<Cost> cardPrice;
    FIELDS(face, cardNum, warning, cardPrice)

    void _OnEnable() override;

    void ClickBtnSureSell();
    OPERATIONS(ClickBtnSureSell)
};

/*
 * Runs the card window with its two tabs, and the small window that sells a single card. The
 * presses change a few flags and the list of ticked positions, and refresh() then redraws both
 * tabs from them and from the lists of CardDataManager. Ticks are positions in cardList, not
 * cards, so they hold only while that list stays as it is. BtnOfCanel() is the common way back: it
 * ends the sale, drops the ticks and redraws.
 */
#include "ui/gear/cards/science_technology_manager.h"
#include "data/tables/rows/gear.h"
#include "engine/core/draws.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/power_news.h"
#include "inventory/inventory_events.h"
#include "shell/hub/displays.h"
#include "shell/hub/services.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

COMPONENT(ScienceTechnologyManager)
WINDOW(CardSellWindowManager, CardSell_Window)

static CardDataManager &cardManager()
{
    return CardDataManager::Instance();
}

void ScienceTechnologyManager::_OnEnable()
{
    isPointing = true;
    ChangeCardPanel(Slots);
    // ChangeCardPanel() has just set this to true, as it does for a page turned by the player. It
    // must be cleared after that call, and the window redrawn, or the check button would show from
    // the start.
    canCheck = false;
    refresh();
    cardDataList->flyIn();
    UIManagerBase::Instances->DeletePanel(PanelName::CardInfoPanel);
    UIManagerBase::Instances->DeletePanel(PanelName::CardLevelUpPanel);
    whileShown(InventoryEvents::obtained, [this](auto...) { BtnOfCanel(); }); // a mail moves what is picked
}

void ScienceTechnologyManager::refresh()
{
    UpdateRealCardInfo(cardManager().cardEquipList);
    UpdateRealBackCardInfo(cardManager().cardList);
    jianTouImgs->setActive(isPointing);
    btnCancelEquipment->setActive(isPointing);
    btnCheckCard->setActive(canCheck);
    sellSelectButton->setActive(!isSelling);
    sureButton->setActive(isSelling);
    cancelButton->setActive(isSelling);
}

void ScienceTechnologyManager::UpdateRealCardInfo(const Cards &list)
{
    cardDataList->fill<CardFace>(list, [](CardFace &face, const CardCraft::Card &card) {
        face.show(card);
        face.object().find("addTip")->setActive(!card);
    });
}

void ScienceTechnologyManager::UpdateRealBackCardInfo(const Cards &list)
{
    constexpr size_t row = 6;
    havedCardNum->set(list.size());
    // Whole rows of six, and at least two of them: no cards give 12 cells, 12 cards still 12, and
    // 13 cards (13 + 5) / 6 = 3 rows or 18 cells. The cells past the end of the list are filled
    // too, so pos may lie beyond the last card.
    backCardList->fill<ItemCell>(std::max<size_t>(2, (list.size() + row - 1) / row) * row,
                                 [&](ItemCell &cell, int pos) {
                                     cell.show(pieceAt(list, pos));
                                     cell.setTicked(isAmong(pos, wantSellList));
                                 });
}

void ScienceTechnologyManager::ChangeCardPanel(int tab)
{
    tabs->choose(tab);
    canCheck = true;
    // Turning a page ends a sale and drops its ticks; this call also does the redraw that shows
    // the new canCheck.
    BtnOfCanel();
    if (tab == Backpack)
        backCardList->reveal(0);
}

// --- The slots

bool ScienceTechnologyManager::IsHaved()
{
    return !HubServices::IsListEmpty(cardManager().cardEquipList);
}

void ScienceTechnologyManager::ClickSlot(int slot)
{
    // Kept before the branch, so the pressed slot is known on both ways, with a worn card or an
    // empty slot.
    equipmentCardPos = slot;
    if (const CardCraft::Card worn = pieceAt(cardManager().cardEquipList, slot)) {
        ReplaceCardArgs::OnShow(worn, nullptr, nullptr);
        return ShowPanel(PanelName::ReplaceCard_Window);
    }
    ChangeCardPanel(Backpack);
    EquipmentORReplaceCard();
    PowerNews::ShowPower();
}

void ScienceTechnologyManager::EquipmentORReplaceCard()
{
    IsHaved() ? toast("kqe_300") : CancelEquipmentCard();
}

void ScienceTechnologyManager::CancelEquipmentCard()
{
    // Stays false until the window is enabled again, as only _OnEnable() sets it back.
    isPointing = false;
    canCheck = true;
    refresh();
}

// --- The spare cards

void ScienceTechnologyManager::BtnOfCreatData(int pos)
{
    if (pieceAt(cardManager().cardList, pos))
        isSelling ? BtnOfSelectSell(pos) : GoToCardInfoPanel();
}

// The list is the window that tells of a spare card.
void ScienceTechnologyManager::GoToCardInfoPanel()
{
    HubServices::SetReturnButton(true);
    ShowPanel(PanelName::CardListPanel);
}

void ScienceTechnologyManager::CloseThis()
{
    HidePanelSelf();
    HubServices::SetReturnButton(true);
}

void ScienceTechnologyManager::BtnOfOneKeySell()
{
    if (cardManager().cardList.empty())
        return toast("kqe_344");
    isSelling = true;
    refresh();
}

void ScienceTechnologyManager::BtnOfSelectSell(int pos)
{
    constexpr size_t mostAtOnce = 100;
    toggleChoice(wantSellList, pos, mostAtOnce) ? refresh() : toast("kqe_345");
}

void ScienceTechnologyManager::BtnOfSureSell()
{
    // The sale comes first, since BtnOfCanel() empties the very list it reads.
    cardManager().SellCardList(wantSellList);
    BtnOfCanel();
}

void ScienceTechnologyManager::BtnOfCanel()
{
    isSelling = false;
    wantSellList.clear();
    refresh();
}

// --- For developers

void ScienceTechnologyManager::addTestCards(int count, int quality)
{
    for (int i = 0; i < count; ++i) {
        const int id = Draws::upTo(3001, 3014);
        MDebug::Log(id);
        cardManager().AddCardToPackage(CardDataManager::CreateCard(id, quality, true));
    }
    BtnOfCanel();
}

void ScienceTechnologyManager::CreatMyCrad(int n)
{
    if (!HubState::AllowTestButton)
        return;
    cardManager().DeleteAllCard();
    addTestCards(n, 1);
}

void ScienceTechnologyManager::ClickAddCard()
{
    if (HubState::AllowTestButton)
        addTestCards(5, 4);
}

// --- The sale of one

void CardSellWindowManager::_OnEnable()
{
    // Without a card the price is 0, which also picks the priceless warning.
    const int price = card ? CardDataManager::getCardSellPrice(*card) : 0;
    face->show(card);
    cardNum->set("1");
    warning->set(text(price > 0 ? "card_sell_gone" : "card_sell_priceless"));
    cardPrice->showWords(toText(price), HubDisplays::GetSprite(Currencies::Gold));
}

void CardSellWindowManager::ClickBtnSureSell()
{
    HidePanelSelf();
    // Asked at the press, because the card may have stopped being spare while the window stood
    // open.
    if (!CardCraft::isSpare(card))
        return toast("rvo_112");
    UIManagerBase::Instances->DeletePanel(PanelName::CardInfoPanel);
    cardManager().SellCard(card);
    ShowPanel(PanelName::ScienceTechnologyPanel);
    toast("kqe_299");
}

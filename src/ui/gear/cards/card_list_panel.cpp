#include "ui/gear/cards/card_list_panel.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/skills.h"
#include "engine/core/draws.h"
#include "engine/ui/gold_button.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/notice/tips_window.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/materials.h"
#include "inventory/inventory_events.h"
#include "shell/hub/displays.h"
#include "ui/kit/kit.h"
#include "ui/kit/long_list.h"

WINDOW(CardListPanel, CardListPanel)

static const CardDataManager::Cards &allCardList()
{
    return CardDataManager::Instance().CardList();
}

static CardDataManager::Card cardAt(int position)
{
    return size_t(position) < allCardList().size() ? allCardList()[size_t(position)] : nullptr;
}

static CardDataManager::Cards &readySellCards()
{
    return CardDataManager::Instance().CardSellList;
}

// --- What is shown

void CardListPanel::_OnEnable()
{
    select(selected);                                                      // it may have been improved since
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); }); // a mail may bring cards
}

void CardListPanel::refresh()
{
    if (isAmong(selected, allCardList()))
        currentSelectPos = int(std::ranges::find(allCardList(), selected) - allCardList().begin());
    else if (!cardAt(currentSelectPos))
        currentSelectPos = 0;
    selected = cardAt(currentSelectPos);
    RefreshCardListUI(readySell);
    RefreshSeselectCardIfo(cardAt(currentSelectPos));
    UpdateSellButton();
}

void CardListPanel::RefreshCardListUI(bool sell)
{
    const auto showCard = [this, sell](CardFace &face, int position) {
        const Card card = cardAt(position);
        const bool isPicked = isAmong(card, readySellCards());
        ItemCell &cell = face.show(card);
        cell.setChosen(sell ? isPicked : position == currentSelectPos);
        cell.setTicked(isPicked);
        if (sell)
            cell.setTag(toText(CardDataManager::getCardSellPrice(*card)));
    };
    LongList::fill<CardFace>(*cardListParent, allCardList().size(), showCard, currentSelectPos);
    noCards->setActive(allCardList().empty());
}

void CardListPanel::OnValueChange()
{
    const Rect view = cardListParent->rect().onCanvas();
    for (int i = 0; i < cardListParent->count(); ++i) {
        CardFace &face = cardListParent->cell<CardFace>(i);
        const float y = face.object().position().y;
        face.shine(y >= view.y && y <= view.top());
    }
}

void CardListPanel::RefreshSeselectCardIfo(const Card &card)
{
    beSelectCard->show(card);
    beSelectCardName->set(card ? card->Lname() : "");
    levelUpButtonText->set(nameOfNextStep(card));
    ShowCardNature(card);
}

void CardListPanel::ShowCardNature(const Card &card)
{
    beSelectCardAttribute->showEach(factsOfCard(card));
    const auto skill = card ? card->cardSkill : nullptr;
    cardSkillText->setVisible(skill != nullptr);
    if (skill)
        cardSkillText->set(skill->LName() + ": " + skill->LDescribe());
}

void CardListPanel::UpdateSellButton()
{
    quicklySellButton->setActive(!readySell);
    sureSellButton->setActive(readySell);
    cancelSellButton->setActive(readySell);
    proceeds->setVisible(readySell);
    setReady(*quicklySellButton, !allCardList().empty());
    const bool hasPlace = isAmong(Card(), CardDataManager::Instance().CardEquipList());
    GoldButton::on(*Equip).means = hasPlace ? GoldButton::Best : GoldButton::Enough;
    for (const auto &button : {Equip, Upgrade})
        setReady(*button, selected && !readySell);
    int gold = 0;
    for (const Card &card : readySellCards())
        gold += CardDataManager::getCardSellPrice(*card);
    proceeds->showWords("+" + toText(gold), HubDisplays::GetSprite(Currencies::Gold));
}

// --- Choosing and selling

void CardListPanel::setReadySell(bool isReady)
{
    readySell = isReady;
    readySellCards().clear();
}

void CardListPanel::BtnOfSelectCard(int index)
{
    currentSelectPos = index;
    selected = cardAt(index);
    if (readySell && cardAt(index))
        CardDataManager::Instance().RefreshSellList(cardAt(index));
    refresh();
}

void CardListPanel::select(const Card &card)
{
    selected = card;
    refresh();
    cardListParent->reveal(currentSelectPos);
}

void CardListPanel::BtnOfQuicklySell()
{
    if (allCardList().empty())
        return toast("rvo_110");
    setReadySell(true);
    refresh();
}

void CardListPanel::BtnOfSureSell()
{
    MDebug::Log("cards sold:", readySellCards().size());
    CardDataManager::Instance().SellChooseCard();
    setReadySell(false);
    BtnOfSelectCard(0);
}

void CardListPanel::BtnOfCancelSell()
{
    MDebug::Log("no cards sold");
    setReadySell(false);
    refresh();
}

// --- The ways on

CardListPanel::Card CardListPanel::cardToUse()
{
    if (readySell)
        TipsWindow::Instance().CreatTips(text("rvo_111") + "!");
    else if (!cardAt(currentSelectPos))
        toast("rvo_112");
    return readySell ? nullptr : cardAt(currentSelectPos);
}

void CardListPanel::BtnOfEquip()
{
    const Card card = cardToUse();
    if (!card)
        return;
    MDebug::Log("card to wear:", card->id);
    beSelectCardToEquip = card;
    CardMainArgs::inEquipSate = true;
    ShowPanel(PanelName::ScienceTechnologyPanel);
}

void CardListPanel::BtnOfUpgrade()
{
    const Card card = cardToUse();
    if (!card)
        return;
    const auto showAgain = [self = Ref(*this), card] {
        if (self)
            self->select(card);
    };
    openNextStep(*this, card, showAgain);
}

void CardListPanel::TestAddCard()
{
    if (!HubState::AllowTestButton)
        return;
    for (int i = 0; i < 5; ++i) {
        const int id = Draws::upTo(3001, 3020);
        MDebug::Log(id);
        CardDataManager::Instance().AddCardToPackage(
            CardDataManager::CreateCard(id, CardCraft::breakingQuality, true));
    }
    refresh();
}

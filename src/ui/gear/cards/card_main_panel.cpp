#include "ui/gear/cards/card_main_panel.h"
#include "data/tables/rows/gear.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/card_craft.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/power_news.h"
#include "sdk/overseas/tvxsdk.h"
#include "ui/kit/kit.h"
#include "windows/ui_manager_base.h"

WINDOW(CardMainPanel, ScienceTechnologyPanel)
WINDOW(CardInfoManager, CardInfoPanel_Window)
WINDOW(ReplaceCardWindowManager, ReplaceCard_Window)
WINDOW(CardEffectWindowManager, CardEffect_Window)

static const CardCraft::Cards &cardEquipList()
{
    return CardDataManager::Instance().CardEquipList();
}

// --- The slots

void CardMainPanel::_OnEnable()
{
    UIManagerBase &windows = *UIManagerBase::Instances;
    for (const PanelName behind :
         {PanelName::CardInfoPanel, PanelName::CardLevelUpPanel, PanelName::CardListPanel})
        windows.DeletePanel(behind);
    RefreshEquipCard();

    constexpr int advertPosition = 14;
    TVXSDK::ShowAdAndVideo(advertPosition, [](auto...) {});
}

void CardMainPanel::RefreshEquipCard()
{
    cardObject->fill<CardFace>(cardEquipList(), [](CardFace &face, const CardCraft::Card &card) {
        ItemCell &cell = face.show(card);
        face.object().find("addTip")->setActive(!card);
        cell.setChosen(inEquipSate);
    });
    const auto &waiting = CardListArgs::beSelectCardToEquip;
    hint->set(inEquipSate && waiting ? text("card_main_place", waiting->Lname()) : text("card_main_about"));
    setReady(*List, !CardDataManager::Instance().cardList.empty()); // or else one wins some first
    GetCardNature();
}

// The strongest stand out.
void CardMainPanel::GetCardNature()
{
    const FightAttribute sum = CardDataManager::Instance().getCardAttribute();
    totals->show(sum);
    std::vector<float> values;
    for (float FightAttribute::*stat : FightAttribute::all)
        values.push_back(sum.*stat);
    constexpr size_t best = 4;
    std::ranges::nth_element(values, values.begin() + best - 1, std::greater());
    for (int i = 0; i < totals->lines().count(); ++i) {
        const StatLine &line = totals->lines().cell<StatLine>(i);
        line.Value->setColor(sum.*line.stat >= values[best - 1] ? Theme::Gold : Theme::Text);
    }
}

void CardMainPanel::BtnOfShowCardInfo(int id)
{
    if (std::exchange(inEquipSate, false)) {
        place(CardListArgs::beSelectCardToEquip, id);
        RefreshEquipCard();
    } else if (pieceAt(cardEquipList(), id)) {
        MDebug::Log("worn card:", id);
        CardInfoArgs::OnShow(id, [self = Ref(*this)] {
            if (self)
                self->RefreshEquipCard();
        });
        ShowPanel(PanelName::CardInfoPanel_Window);
    } else {
        ShowPanel(PanelName::CardListPanel);
    }
}

void CardMainPanel::place(const CardCraft::Card &card, int slot)
{
    if (!CardCraft::isSpare(card))
        return toast("rvo_112");
    if (!CardCraft::fits(*card, slot))
        return toast("rvo_190");
    const CardCraft::Card worn = pieceAt(cardEquipList(), slot);
    if (!worn)
        return wear(card, slot);
    ReplaceCardArgs::OnShow(worn, card, [self = Ref(*this), card, slot] { self->wear(card, slot); });
    ShowPanel(PanelName::ReplaceCard_Window);
}

void CardMainPanel::wear(const CardCraft::Card &card, int slot)
{
    if (!CardCraft::isSpare(card))
        return;
    CardDataManager::Instance().InlayCard(card, slot);
    PowerNews::ShowPower();
    RefreshEquipCard();
    AnimatedEntrance::play(cardObject->cell<Object>(slot), 1.4f);
}

void CardMainPanel::BtnTOCardListPanel()
{
    MDebug::Log("to the card list");
    ShowPanel(PanelName::CardListPanel);
}

void CardMainPanel::BtnOfGet()
{
    InterfaceJump(PanelName::WPrisonPanel);
}

// --- One worn card

void CardInfoManager::_OnEnable()
{
    card = pieceAt(cardEquipList(), cardIndex);
    sheet->show(card);
    levelUpButtonContent->set(nameOfNextStep(card));
    markNextStep(*levelUpButtonContent->object().parent(), card);
    if (card)
        for (const auto &attribute : card->Attribute)
            MDebug::Log(attribute->Value);
}

void CardInfoManager::_OnDisable()
{
    if (onDisableAction)
        onDisableAction();
}

void CardInfoManager::ClickBtnLevelUp()
{
    HidePanelSelf();
    if (card)
        openNextStep(*this, card, onDisableAction);
}

void CardInfoManager::RemoveCard()
{
    if (card)
        CardDataManager::Instance().DemountCard(cardIndex);
    HidePanelSelf();
}

// --- One for another

void ReplaceCardWindowManager::_OnEnable()
{
    worn->show(from);
    next->show(to);
    loss->showEach(factsOfCard(from));
    gain->showEach(factsOfCard(to));

    const int now = CardCraft::teamPowerWith(from, from), then = CardCraft::teamPowerWith(to, from);
    total->Name->set(text("power_of_line_up"));
    total->Value->set(now);
    total->setBonus("");
    if (then != now)
        total->setNext(toText(then), then > now);
    wornLight->setActive(then < now); // on the better one
    nextLight->setActive(then > now);
}

void ReplaceCardWindowManager::ClickBtnSure()
{
    HidePanelSelf(); // first: the rise in power is shown over the slots
    if (const auto agreed = std::exchange(action, nullptr))
        agreed();
}

// --- All together

void CardEffectWindowManager::GetCardNature()
{
    CardCraft::Cards worn = cardEquipList();
    std::erase(worn, nullptr);
    cards->fill<CardFace>(worn, [](CardFace &face, const CardCraft::Card &card) { face.show(card); });
    totals->show(CardDataManager::Instance().getCardAttribute());
}

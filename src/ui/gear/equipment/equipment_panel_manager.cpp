/*
 * Drives the equipment window for one hero: choosing a slot and a piece, putting it on or taking
 * it off, and selling spare ones. The state is the hero, the slot, the chosen piece and the sale
 * flag; the handlers change it and refresh() redraws the tab in front from it. The pieces ticked
 * for sale are kept by EquipmentDataManager, so they have to be cleared there. _OnEnable() must
 * find a hero before anything is drawn, as the drawing reads the hero's slots without a check.
 */
#include "ui/gear/equipment/equipment_panel_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/draws.h"
#include "engine/text/amounts.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/key_steering.h"
#include "features/daily/achievements/achievement_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/text/compent_language_set.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/line_up.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/skills.h"
#include "inventory/inventory_events.h"
#include "inventory/support_offer.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "ui/kit/long_list.h"

WINDOW(EquipmentPanelManager, EquipmentPanel)

static constexpr int gearLesson = 5; // of the hero journey

void EquipmentPanelManager::_OnEnable()
{
    // The roster's own record: the hero may have changed its skin since it was handed over.
    role = role ? HeroRoster::Instance().FindRoleInRolelist(*role) : LineUp::ToPlayRole.at(0);
    if (!role)
        return;
    // wornPiece() indexes without a range check, so a slot number that does not fit this hero is
    // pulled into range: with four slots, 7 becomes 3 and -1 becomes 0. The hero needs at least
    // one slot, or the upper bound would lie below the lower.
    SelectedInEquipBox = std::clamp(SelectedInEquipBox, 0, int(role->equipments.size()) - 1);
    beUpgreadeEquip = wornPiece();
    AchievementDataManager::FinishTeach(gearLesson);
    // Also draws the window, by way of BtnOfCancelSell(), so the hero, the slot and the piece must
    // be set before it.
    BtnOfSelectPanel(Levelling);
    whileShown(ItemsManager::onAddItems, [this] { UpdateMaterialBox(); });
    whileShown(InventoryEvents::obtained, [this](auto...) { refresh(); }); // a mail may bring pieces
}

void EquipmentPanelManager::_OnDisable()
{
    // The list belongs to the manager and outlives this showing, so the ticks are dropped here;
    // isSelling is reset on the next opening by BtnOfCancelSell().
    EquipmentDataManager::Instance().ClearSellList();
    ResetCompoundData();
    SupportOffer::IsShowCoin = false;
}

std::vector<EquipmentPanelManager::Piece> EquipmentPanelManager::EquipInBackpack() const
{
    // Slots count from 0 and parts from 1, so slot 0 asks for part 1.
    return *EquipmentDataManager::Instance().ScreenEquipments(AttributeEnum::EquipmentPart,
                                                              SelectedInEquipBox + 1);
}

EquipmentPanelManager::Piece EquipmentPanelManager::wornPiece() const
{
    return role->equipments[size_t(SelectedInEquipBox)];
}

bool EquipmentPanelManager::isBestToWear(const Piece &piece) const
{
    const std::vector<Piece> spare = EquipInBackpack(); // the best one first
    return piece && !spare.empty() && piece == spare.front() &&
           EquipmentDataManager::Instance().HaveBetterPartEquip(SelectedInEquipBox + 1, wornPiece());
}

EquipmentPanelManager::Piece EquipmentPanelManager::pieceToPutOn() const
{
    const Piece best = isSelling ? nullptr : pieceAt(EquipInBackpack(), 0);
    // The first test holds while no spare piece is chosen: either the worn one is selected, or the
    // slot is empty and both sides are null.
    return beUpgreadeEquip == wornPiece() && isBestToWear(best) ? best : nullptr;
}

// --- What is shown

void EquipmentPanelManager::refresh()
{
    // Selling, melting or wearing can take the chosen piece out of the spare list. From here on it
    // is either in that list or the worn one, null for an empty slot, so this comes before
    // pieceToPutOn() and the drawing below.
    if (!isAmong(beUpgreadeEquip, EquipInBackpack()))
        beUpgreadeEquip = wornPiece();
    showHero();
    setLeadsBack(object(), tabs->chosen() == Levelling && !isSelling && !pieceToPutOn());
    if (tabs->chosen() == Melting) {
        UpdateCompoundBackpack();
        UpdateCompoundBox();
    } else {
        UpdateEquipBox();
        UpdateBackpacks();
        UpdateButtonShow();
        UpdateLevelBox();
    }
}

void EquipmentPanelManager::showHero()
{
    heroBox->setActive(tabs->chosen() == Levelling);
    hero->show(HubDisplays::GetRoleModel(role->RoleModel));
    power->set(text("forge_power", amountText(role->CalculatePower())));
    RefreshShowSuit();
}

void EquipmentPanelManager::RefreshShowSuit()
{
    const auto &sets = HeroSkills::getEquipmentsCOmbination(role.get());
    // The test for null comes first, as an empty slot leaves no piece to read an ID from.
    if (beUpgreadeEquip && std::ranges::any_of(sets, [&](const auto &set) {
            return isAmong(beUpgreadeEquip->ID, set->Equipments);
        }))
        Suit->RefreshShowSuit(role);
    else
        Suit->hide();
}

void EquipmentPanelManager::UpdateEquipBox()
{
    Equipments->fill<ItemCell>(role->equipments, [](ItemCell &cell, const Piece &piece, int slot) {
        piece ? cell.show(piece) : cell.showEmpty(slotSigns[slot]);
        cell.setGrey(!piece);
        cell.icon->setAlpha(piece ? 1 : 0.35f);
        cell.setChosen(slot == SelectedInEquipBox);
        cell.setDot(EquipmentDataManager::Instance().HaveBetterPartEquip(slot + 1, piece));
    });
}

void EquipmentPanelManager::UpdateBackpacks()
{
    LongList::fill<ItemCell>(*Grid, EquipInBackpack(), [this](ItemCell &cell, const Piece &piece) {
        const bool isNext = piece == pieceToPutOn();
        cell.object().getOrAdd<DefaultButton>().setEnabled(isNext);
        cell.object().find("Finger")->setActive(isNext);
        cell.show(piece);
        cell.setChosen(piece == beUpgreadeEquip);
        cell.setTicked(isAmong(piece, EquipmentDataManager::Instance().EquipmentSellList));
        if (isSelling)
            cell.setTag(toText(piece->Price));
    });
}

// While the player sells, neither it nor the one that puts on.
void EquipmentPanelManager::ShowTakeOffButton(bool isShow)
{
    BtnTakeOff->setActive(!isSelling && isShow);
    BtnEquiped->setActive(!isSelling && !isShow);
}

void EquipmentPanelManager::UpdateButtonShow()
{
    // Without the first test an empty slot with nothing chosen would compare null with null and
    // offer to take off a piece.
    const bool isWorn = HaveEquipInCurBox() && beUpgreadeEquip == wornPiece();
    ShowTakeOffButton(isWorn);
    // A better piece is worn before the old one is worth any gold.
    BtnEquiped->get<GoldButton>()->means =
        isBestToWear(beUpgreadeEquip) ? GoldButton::Best : GoldButton::Short;
    BtnSelectToSell->setActive(!isSelling);
    setReady(*BtnSelectToSell, !EquipInBackpack().empty());
    BtnSell->setActive(isSelling);
    BtnCancelSell->setActive(isSelling);
    proceeds->setVisible(isSelling);
    int gold = 0;
    for (const Piece &piece : EquipmentDataManager::Instance().EquipmentSellList)
        gold += piece->Price;
    proceeds->showWords("+" + toText(gold), HubDisplays::GetSprite(Currencies::Gold));
}

// --- Choosing

void EquipmentPanelManager::BtnOfSelectPanel(int i)
{
    if (i != Levelling && i != Melting)
        return MDebug::LogError("error");
    // The tab is set first, because the refresh at the end of BtnOfCancelSell() draws whichever
    // tab is chosen.
    tabs->choose(i);
    ResetCompoundData();
    BtnOfCancelSell();
}

void EquipmentPanelManager::BtnOfSelectEquipment(int ID)
{
    SelectedInEquipBox = ID;
    beUpgreadeEquip = wornPiece();
    BtnOfCancelSell(); // nothing is sold that the player no longer sees
    Grid->reveal(0);
}

void EquipmentPanelManager::BtnOfSelectInBackpack(int Pos)
{
    // A position without a piece gives null, which refresh() turns back into the worn piece.
    beUpgreadeEquip = pieceAt(EquipInBackpack(), Pos);
    if (!beUpgreadeEquip)
        MDebug::Log("这个地方没装备");
    // The tick flips: a piece already in the sell list is passed with false, another with true.
    // Without a piece at Pos, BtnOfTick() changes nothing.
    if (isSelling)
        BtnOfTick(Pos, !isAmong(beUpgreadeEquip, EquipmentDataManager::Instance().EquipmentSellList));
    refresh();
}

void EquipmentPanelManager::selectFirstSpare()
{
    BtnOfSelectInBackpack(0);
    Grid->reveal(0);
}

// --- Wearing

void EquipmentPanelManager::BtnOfEquipEquipment()
{
    // Refuses the worn piece and an empty choice alike, as neither is spare.
    if (!isAmong(beUpgreadeEquip, EquipInBackpack()))
        return toast("kqe_175");
    EquipmentDataManager::Instance().PutOnEquipment(*role, beUpgreadeEquip, SelectedInEquipBox);
    refresh();
    PowerNews::ShowPower(role.get());
}

void EquipmentPanelManager::BtnOfTakeOff()
{
    EquipmentDataManager::Instance().TakeOffEquipment(*role, SelectedInEquipBox);
    // The piece that was taken off need not be the first in the list, so the choice may land on
    // another one.
    selectFirstSpare();
    PowerNews::ShowPower(role.get());
}

// --- Selling

void EquipmentPanelManager::BtnOfSelectToSell()
{
    if (EquipInBackpack().empty()) {
        MDebug::Log("背包没有物品");
        return toast("forge_no_pieces");
    }
    isSelling = true;
    refresh();
}

void EquipmentPanelManager::BtnOfTick(int pos, bool isAdd)
{
    if (const Piece piece = pieceAt(EquipInBackpack(), pos))
        EquipmentDataManager::Instance().RefeshSellList(piece, isAdd);
}

void EquipmentPanelManager::BtnOfSell()
{
    // The pieces to sell are the manager's own list, so it must not be cleared until this is done.
    EquipmentDataManager::Instance().SellEquipment();
    BtnOfCancelSell();
}

void EquipmentPanelManager::BtnOfCancelSell()
{
    EquipmentDataManager::Instance().ClearSellList();
    isSelling = false;
    refresh();
}

// --- For developers

void EquipmentPanelManager::CreatE()
{
    if (!HubState::AllowTestButton)
        return;
    // Twenty draws, though an id without a row is skipped and so fewer pieces may come. The first
    // ten are made with 1 and the last ten with 30.
    for (int i = 0; i < 20; ++i)
        if (const int id = Draws::upTo(6001, 6032); EquipmentDataManager::getEquipmentData(id))
            EquipmentDataManager::Instance().AddToPackage(
                EquipmentDataManager::CreateEquipment(id, i < 10 ? 1 : 30, false));
    BtnOfSelectPanel(Levelling);
}

void EquipmentPanelManager::CreatMaterial()
{
    if (!HubState::AllowTestButton)
        return;
    const int count = Draws::upTo(50, 99);
    for (const int material : {18, 19})
        ItemsManager::Instances().AddItems(material, count);
}

/*
 * Sets power gems into the slots of a skin, takes them out and sells loose ones. The handlers
 * change the selected slot, the selected gem, the sale list or the sell mode and then call
 * refresh, which draws the whole window from them. Slots and bag are read anew on each refresh, so
 * a gem that was set or sold needs no separate bookkeeping. Positions clicked in the bag refer to
 * the order that gemOrder gives.
 */
#include "ui/gear/skins/strengthen_skin_manager.h"
#include "data/tables/rows/heroes.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/materials.h"
#include "inventory/gear/skin_craft.h"
#include "inventory/heroes/power_news.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/displays.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

WINDOW(StrengthenSkinManager, StrengthenSkinPanel_Window)

using Gem = PowerGemDataManager::Gem;

// By the ids of the attributes that the slots take, from 1.
static constexpr const char *slotNames[] = {"kqe_26", "kqe_25", "kqe_30"};

// Made anew for each use, so it follows CurrentSkinID.
static GemSlots shownSlots()
{
    return {StrengthenSkinPage::CurrentSkinID};
}

void StrengthenSkinManager::_OnEnable()
{
    // The exchange stores the current skin and yields the former one. Only a different skin resets
    // the slot, so coming back to the same skin keeps the choice.
    if (std::exchange(LastSkinID, CurrentSkinID) != CurrentSkinID)
        CurrentSelectedSlotIndex = 0;
    refresh();
}

// ShowSkinInfo fills the slot cells, so it has to run before UpdateSelectedSlotUI marks one of
// them.
void StrengthenSkinManager::refresh()
{
    ShowSkinInfo();
    ShowTotalAttribute();
    UpdateSortPowerGemList();
    UpdateSelectedSlotUI();
    // The remembered gem may have left the bag since it was picked. It counts only while it is
    // still there; otherwise the details show the gem in the selected slot, and Equip is not
    // ready.
    const bool isLoose =
        isAmong(CurrentSelectedSkinPowerGem, PowerGemDataManager::Instance().skinPowerGemList);
    const Gem gem = isLoose ? CurrentSelectedSkinPowerGem : shownSlots().at(CurrentSelectedSlotIndex);
    info->set(gem ? gemTitle(*gem) : text("gem_choose"));
    showGem(*shownGem, gem);
    // With neither a loose gem nor one in the slot, gem is null: the text asks for a choice and
    // the cell is hidden.
    shownGem->setVisible(gem != nullptr);
    attributes->showEach(factsOfGem(gem));
    normalButtons->setActive(!isReallySell);
    bagTools->setActive(!isReallySell);
    setReady(*Unload, shownSlots().at(CurrentSelectedSlotIndex) != nullptr);
    setReady(*Equip, isLoose);
    sellButtons->setActive(isReallySell);
    totalCoin->showWords("+" + toText(GemSlots::priceOf(InSalePowerGemsList)),
                         HubDisplays::GetSprite(Currencies::Gold));
}

void StrengthenSkinManager::ShowSkinInfo()
{
    if (const auto skin = HeroRows::FindRoleNotClone(CurrentSkinID))
        showFigure(*figure, *skin);
    // Each slot takes one attribute, whose id starts at 1, hence the minus one: attribute 1 reads
    // slotNames[0]. A closed slot is shown empty and locked, with a text of its own by slot
    // number.
    slots->fill<ItemCell>(GemSlots::equipmentRoles, [&](ItemCell &cell, int attribute, int slot) {
        const bool isOpen = shownSlots().isOpen(slot);
        isOpen ? showGem(cell, shownSlots().at(slot)) : cell.showEmpty();
        cell.setLocked(!isOpen);
        cell.setTag(isOpen ? text(slotNames[attribute - 1]) : text("gem_slot_opens_" + toText(slot)));
    });
}

void StrengthenSkinManager::ShowTotalAttribute()
{
    const auto sums = shownSlots().totals();
    totals->showEach(factsOfGems(sums));
    // Line i is coloured by sums[i], so the lines must keep the order of the sums.
    for (size_t i = 0; i < sums.size(); ++i) { // what gems do raise stands out
        const auto &line = totals->lines().cell<StatLine>(int(i));
        line.Value->setColor(sums[i] > 0 ? Theme::Good : Theme::Text);
        line.Value->setAlpha(sums[i] > 0 ? 1 : 0.65f);
        line.Sign->setAlpha(sums[i] > 0 ? 1 : 0.5f);
    }
}

void StrengthenSkinManager::UpdateSortPowerGemList()
{
    const int wanted = GemSlots::equipmentRoles[CurrentSelectedSlotIndex];
    PowergemInfoList->fill<ItemCell>(gemOrder->sortedBag(), [&](ItemCell &cell, const Gem &gem) {
        // A gem is matched by its first attribute alone, and one without attributes fits no slot.
        // While selling, the slots do not matter and nothing is dimmed.
        const bool fits = isReallySell || (!gem->Attribute.empty() && gem->Attribute[0].ID == wanted);
        showGem(cell, gem);
        cell.icon->setAlpha(fits ? 1 : 0.75f);
        if (!fits)
            cell.frame_->setSprite("slot");
        // Selling uses ticks for many gems, setting uses the mark for one; they never show
        // together.
        cell.setChosen(!isReallySell && gem == CurrentSelectedSkinPowerGem);
        cell.setTicked(isReallySell && isAmong(gem, InSalePowerGemsList));
    });
}

void StrengthenSkinManager::UpdateSelectedSlotUI()
{
    // The index may point at a closed slot, which then goes unmarked.
    for (int slot = 0; slot < slots->count(); ++slot)
        slots->cell<ItemCell>(slot).setChosen(slot == CurrentSelectedSlotIndex && shownSlots().isOpen(slot));
}

// --- Setting gems

void StrengthenSkinManager::OnClickSlot(int i)
{
    CurrentSelectedSlotIndex = i;
    refresh();
}

void StrengthenSkinManager::OnClickPowerGemInfo(int i)
{
    // The position is valid only for the order the cells were filled in, so both places ask
    // gemOrder for the same list.
    CurrentSelectedSkinPowerGem = pieceAt(gemOrder->sortedBag(), i);
    if (isReallySell)
        toggleChoice(InSalePowerGemsList, CurrentSelectedSkinPowerGem);
    refresh();
}

void StrengthenSkinManager::OnClickEquipPowerGem()
{
    const Gem gem = CurrentSelectedSkinPowerGem;
    switch (shownSlots().set(CurrentSelectedSlotIndex, gem)) {
    case GemSlots::Outcome::Impossible:
        return toast("gem_choose");
    case GemSlots::Outcome::Taken:
        return toast("kqe_352");
    // The message names the kind by the gem's first attribute, 1 to 3. Any other id, or no
    // attribute at all, counted as 0, gives the general text.
    case GemSlots::Outcome::WrongKind: {
        const int kind = gem->Attribute.empty() ? 0 : gem->Attribute[0].ID;
        return toast(kind == 1   ? "kqe_353"
                     : kind == 2 ? "kqe_354"
                     : kind == 3 ? "kqe_355"
                                 : "gem_fits_nowhere");
    }
    case GemSlots::Outcome::Done:
        // The cells are filled first, so the entrance plays on the cell that already holds the
        // gem.
        refresh();
        AnimatedEntrance::play(slots->cell<Object>(CurrentSelectedSlotIndex), 1.6f);
    }
}

void StrengthenSkinManager::OnClickUnloadPowerGem()
{
    shownSlots().takeOut(CurrentSelectedSlotIndex) ? refresh() : toast("kqe_356");
}

// --- Selling

void StrengthenSkinManager::OnClickReallySellPowerGem()
{
    isReallySell = true;
    refresh();
}

void StrengthenSkinManager::OnClickConfirmSellPowerGems()
{
    // The list is emptied as it is handed over, so the refresh that follows shows no sold gem as
    // picked and no price for it.
    GemSlots::sell(std::exchange(InSalePowerGemsList, {}));
    OnClickCancelSellPowerGems();
}

void StrengthenSkinManager::OnClickCancelSellPowerGems()
{
    isReallySell = false;
    refresh();
}

// --- Leaving

void StrengthenSkinManager::OnClickFusionPowerGem()
{
    // Leaves out closed(), which OnClose calls, as this is a detour and not the end of the visit.
    HidePanelSelf();
    ShowPanel(PanelName::FusionPowerGemPanel_Window);
}

void StrengthenSkinManager::OnClose()
{
    // Must be reset by hand, or the same window object would open in sell mode next time.
    isReallySell = false;
    HidePanelSelf();
    closed();
    PowerNews::ShowPower(SkinMallPage::ShowSkinRole.get());
}

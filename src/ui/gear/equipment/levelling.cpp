// The right side of the equipment window: what the chosen piece is, and the ways to make it better.
#include "data/tables/rows/heroes.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "framework/core/event_center.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/text/compent_language_set.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/forge.h"
#include "inventory/heroes/power_news.h"
#include "inventory/support_offer.h"
#include "ui/gear/attribute_item.h"
#include "ui/gear/equipment/equipment_args.h"
#include "ui/gear/equipment/equipment_panel_manager.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

// Fills the right side from beUpgreadeEquip. The piece may be null: then only the note is set,
// worded by whether the backpack holds nothing or the player has yet to choose, and the early
// return keeps the lines below from reading a missing piece.
void EquipmentPanelManager::UpdateLevelBox()
{
    const Piece piece = beUpgreadeEquip;
    noPiece->setActive(!piece);
    noPieceNote->show(EquipInBackpack().empty() ? "forge_bare" : "forge_choose");
    details->setActive(piece != nullptr);
    if (!piece)
        return;
    ShowEquipmentInfo(*piece, piece == wornPiece());

    const bool canLevel = EquipmentForge::canLevel(piece);
    const std::string now = "+" + toText(piece->Level);
    canLevel ? pieceLevel->set(now, "+" + toText(piece->Level + 1)) : pieceLevel->set(now);
    // canLevel counts as 1 or 0 here. A piece at level 7 compares the stats of 7 and 8 while it
    // can rise, and of 7 and 7 once it can't, so no gain is promised.
    attributes->showChange(EquipmentDataManager::mainStats(*piece, piece->Level),
                           EquipmentDataManager::mainStats(*piece, piece->Level + canLevel));
    showGainedAttributes(*gained, *piece);
    const Piece worn = wornPiece();
    swap->setActive(worn && worn != piece);
    if (worn)
        comparison->showChange(EquipmentDataManager::mainStats(*worn, worn->Level),
                               EquipmentDataManager::mainStats(*piece, piece->Level));
    CanAddLevel->setActive(canLevel);
    successRate->set(toText(EquipmentForge::shownChance(*piece)) + "%");
    MaxTip->setVisible(!canLevel);
    // Levelling can stop below lastLevel too, so the two cases get different texts.
    MaxTip->set(text(piece->Level == EquipmentForge::lastLevel ? "kqe_165" : "kqe_166"));
    UpdateMaterialBox();
    UpdateBreakButton();
    BtnResetAttribute->setActive(piece->Quality == EquipmentForge::bestQuality);
    setReady(*BtnResetAttribute, EquipmentForge::canReroll(*piece));
}

void EquipmentPanelManager::ShowEquipmentInfo(const EquipmentData &equip, bool showYetEquip)
{
    CurrentEquip->show(equip);
    CurrentEquip->setTag(showYetEquip ? text("qy_add01") : "");
    CurrentEquipName->set(equip.LName() + " +" + toText(equip.Level));
    EquipmentsInfo->set(equip.LDescribe());
}

void EquipmentPanelManager::UpdateMaterialBox()
{
    if (!EquipmentForge::canLevel(beUpgreadeEquip))
        return;
    // The gold part must come first in the price: price[0] is read for the button before the list
    // is stripped. What remains are the materials of which at least one is needed, so canPay below
    // judges those alone. A lack of gold leaves the button ready, and BtnOfCoinLevelUp meets it
    // with an offer.
    std::vector<ItemAmount> price = EquipmentForge::levelPrice(beUpgreadeEquip);
    BtnCoinLvUp->show(Currencies::Gold, price[0].count);
    std::erase_if(price,
                  [](const ItemAmount &part) { return part.item == Currencies::Gold || part.count < 1; });
    showNeeds(*Material, price);
    BtnCoinLvUp->setReady(canPay(price));

    const int diamonds = EquipmentDataManager::getCostDiamond(beUpgreadeEquip);
    BtnDiamondLvUp->setActive(diamonds > 0);
    diamondCaption->set(text("forge_at_once", beUpgreadeEquip->MaxLevel()));
    OneKeyDiamond->show(Currencies::Diamond, diamonds);
}

void EquipmentPanelManager::UpdateBreakButton()
{
    BtnBreak->setActive(EquipmentForge::canBreak(beUpgreadeEquip));
}

// --- Levels

void EquipmentPanelManager::levelled()
{
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::EquipmentLevelled, 0);
    EventCenter::Broadcast("Equipment");
    refresh();
    PowerNews::ShowPower(role.get());
}

void EquipmentPanelManager::showResult(bool isSuccess)
{
    EquipUpgradeArgs::OnShow(beUpgreadeEquip, isSuccess);
    ShowPanel(PanelName::EquipUpgradeResult_Window);
}

// Three outcomes lead three ways. Success runs levelled() and opens the result window; a failed
// attempt opens that window with isSuccess false; a refusal does neither. levelled() comes first
// so that this window is up to date beneath the result.
void EquipmentPanelManager::BtnOfCoinLevelUp()
{
    const auto outcome = EquipmentForge::levelForGold(
        beUpgreadeEquip, SupportOffer::forGold(answer([this] { UpdateMaterialBox(); })));
    if (outcome == EquipmentForge::Outcome::Succeeded)
        levelled();
    if (outcome != EquipmentForge::Outcome::Refused)
        showResult(outcome == EquipmentForge::Outcome::Succeeded);
}

// The answer is a plain yes or no, so there is no result window, just the animation on the chosen
// piece.
void EquipmentPanelManager::BtnOfDiamondLevelUp()
{
    if (!EquipmentForge::levelForDiamonds(beUpgreadeEquip))
        return;
    levelled();
    AnimatedEntrance::play(CurrentEquip->object(), 1.8f);
}

void EquipmentPanelManager::BtnOfTestMaxLevel()
{
    if (!HubState::AllowTestButton || !beUpgreadeEquip ||
        beUpgreadeEquip->Quality < EquipmentForge::bestQuality)
        return;
    // Each pass must raise Level, or the loop would never end. levelled() isn't used here, so no
    // seven-day task is counted and no event goes out.
    while (beUpgreadeEquip->Level < EquipmentForge::lastLevel)
        EquipmentDataManager::Instance().EquipmentLevleUp(*beUpgreadeEquip, true);
    refresh();
    showResult(true);
    PowerNews::ShowPower(role.get());
}

// --- The ways on

void EquipmentPanelManager::BtnOfBreak()
{
    if (!EquipmentForge::canBreak(beUpgreadeEquip))
        return toast("kqe_179");
    BtnOfCancelSell();
    // The window may be gone by the time the callback runs, hence the check of self. The power is
    // announced either way, since role is reached without self.
    EquipBreakArgs::OnShow(beUpgreadeEquip, [self = Ref(*this)] {
        if (self)
            self->selectFirstSpare();
        PowerNews::ShowPower(role.get());
    });
    ShowPanel(PanelName::EquipmentBreak_Window);
}

void EquipmentPanelManager::BtnOfRemould()
{
    if (!beUpgreadeEquip || !EquipmentForge::canReroll(*beUpgreadeEquip))
        return toast("forge_remould_later");
    MDebug::LogError("装备改造");
    EquipRemouldArgs::OnShow(beUpgreadeEquip, [self = Ref(*this)] {
        if (self)
            self->refresh();
    });
    ShowPanel(PanelName::EquipmentRemould_Window);
}

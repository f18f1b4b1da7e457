/*
 * Shows three pop-ups on a piece of equipment: the outcome of a level-up, the breakthrough that
 * turns a piece and its materials into a new one, and the redrawing of an extra attribute. What
 * each works on was left in static fields by its OnShow(), and may be null. In the breakthrough,
 * newEquipment links the forge, the timed show and the caller: it is set when the forge delivers,
 * and whichever of OnEffectOver() and _OnDisable() takes it out first sees to onSuccess.
 */
#include "ui/gear/equipment/equipment_pop_ups.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "engine/text/amounts.h"
#include "engine/tween/tween.h"
#include "engine/ui/layout.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/forge.h"
#include "inventory/gear/materials.h"
#include "inventory/grants/gains.h"
#include "inventory/heroes/power_news.h"
#include "inventory/window_pages.h"
#include "shell/hub/services.h"
#include "ui/gear/attribute_item.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"

WINDOW(EquipUpgradeResult, EquipUpgradeResult_Window)
WINDOW(EquipBreakManager, EquipmentBreak_Window)
WINDOW(EquipmentRemouldManager, EquipmentRemould_Window)

// --- The result

void EquipUpgradeResult::_OnEnable()
{
    // Both go dark first, so that nothing of an earlier result shows until the delayed step lights
    // one of them.
    effect_Success->setActive(false);
    effect_Failure->setActive(false);
    if (!equip)
        return;
    piece->show(equip);
    anvil->setMaterial(type ? "standing" : "grey"); // the iron on it has gone cold
    pieceName->set(equip->LName() + " +" + toText(equip->Level));
    showType->set(text(type ? "kqe_246" : "gmoe_13"));
    showType->setColor(type ? Theme::Good : Theme::Bad);
    using Gear = EquipmentDataManager;
    // The level has already risen on success, and type counts as 1: a piece now at 8 is compared
    // as 7 to 8, a failed one as 8 to 8.
    attributes->showChange(Gear::mainStats(*equip, equip->Level - type),
                           Gear::mainStats(*equip, equip->Level));
    showGainedAttributes(*gained, *equip);

    failure->setActive(!type);
    AnimatedEntrance::play(piece->object(), type ? 1.8f : 0.7f);
    DelayAction(0.15f, [this] {
        effect_Success->setActive(type);
        effect_Failure->setActive(!type);
        piece->setGrey(!type);
        AudioManager::Instance().PlayButton(type ? "clang" : "break");
    });
}

// --- The breakthrough

void EquipBreakManager::_OnEnable()
{
    InitData();
    showPossible();
    RefreshUI();
}

// Whatever hides it in the middle of the show, the window below learns of the new piece.
void EquipBreakManager::_OnDisable()
{
    // Taking the piece out first makes the callback run once at most. After a full show
    // OnEffectOver() has already emptied the field, and nothing happens here.
    if (std::exchange(newEquipment, nullptr) && onSuccess)
        onSuccess();
}

void EquipBreakManager::InitData()
{
    materialList = mainEquipment ? EquipmentForge::breakCandidates(mainEquipment) : EquipmentForge::Pieces();
    beSelectmaterial.clear();
    newEquipment = nullptr;
}

void EquipBreakManager::showPossible()
{
    std::vector<EquipmentDataManager::Row> pieces;
    if (mainEquipment)
        for (const int id : mainEquipment->UpId)
            pieces.push_back(EquipmentDataManager::getEquipmentData(id));
    // An id without a row gives null, which must not reach the routine that shows the pieces in
    // turn.
    std::erase(pieces, nullptr);
    start(showInTurn(newEquip, std::move(pieces)));
}

void EquipBreakManager::RefreshUI()
{
    mainEquip->show(mainEquipment);
    breakEffect->setActive(false);
    // With two pieces chosen, boxes 0 and 1 show them and the rest show a plus.
    beSelectMaterialEquip->fill<ItemCell>(EquipmentForge::breakMaterials, [&](ItemCell &cell, int box) {
        const Piece piece = pieceAt(beSelectmaterial, box);
        piece ? cell.show({piece->Icon, piece->LName(), piece->Quality, 0, "", "+" + toText(piece->Level)})
              : cell.showEmpty("mark-plus");
    });
    materialEquipList->fill<ItemCell>(materialList, [&](ItemCell &cell, const Piece &piece) {
        cell.show(piece);
        // The cell is hidden and not left out, so a pressed position still matches materialList:
        // with the second of three picked, the third is still at 2.
        cell.setVisible(!isAmong(piece, beSelectmaterial)); // it lies above
    });
    showFilled(*picked, beSelectmaterial.size(), EquipmentForge::breakMaterials);
    const int cost = mainEquipment ? mainEquipment->UpPrice : 0;
    consumeTxt->set(text("kqe_185") + "   " + amountText(cost) + "/" +
                    amountText(ItemsManager::Instances().GetItems(EquipmentForge::pyrelle)));
    price->show(EquipmentForge::pyrelle, cost);
    price->setReady(beSelectmaterial.size() == EquipmentForge::breakMaterials);
}

void EquipBreakManager::BtnOfSelectMaterial(int i)
{
    if (!mainEquipment)
        return toast("kqe_186");
    if (!pieceAt(materialList, i))
        return MDebug::LogError("位置信息错误！！！");
    if (!toggleChoice(beSelectmaterial, pieceAt(materialList, i), EquipmentForge::breakMaterials))
        return toast("kqe_187");
    RefreshUI();
}

void EquipBreakManager::BtnOfDropMaterial(int box)
{
    // An empty box gives null, which is not in the list, so nothing is erased and nothing redrawn.
    // Otherwise the later pieces move up one box.
    if (std::erase(beSelectmaterial, pieceAt(beSelectmaterial, box)))
        RefreshUI();
}

void EquipBreakManager::BtnOfBreak()
{
    if (!mainEquipment)
        return toast("kqe_188");
    if (beSelectmaterial.size() < EquipmentForge::breakMaterials)
        return toast("forge_break_four");
    newEquipment = EquipmentForge::breakThrough(mainEquipment, beSelectmaterial);
    // On failure the piece and the materials stay chosen, so another try is possible.
    if (!newEquipment)
        return;
    // Cleared before the show, so that a second press ends at the toast above. The window is not
    // refreshed and keeps the old picture meanwhile.
    mainEquipment = nullptr;
    beSelectmaterial.clear();

    constexpr float showSeconds = 1;
    breakEffect->setActive(true);
    Tween::shake(newEquip->object(), showSeconds - 0.2f, {8, 8, 0}, 30);
    AudioManager::Instance().PlayButton("spell");
    DelayAction(showSeconds, [this] { OnEffectOver(); });
}

void EquipBreakManager::OnEffectOver()
{
    // Must come before hiding: _OnDisable() would otherwise find the piece and call onSuccess at
    // once, while here it is handed on to the window of gained goods.
    const Piece made = std::exchange(newEquipment, nullptr);
    HidePanelSelf();
    if (made)
        GainedGoods::SetGetWindowUI(made->ID, 1, made->Quality, onSuccess);
}

void EquipBreakManager::ReWriteReturn()
{
    // While the show runs the return is ignored.
    if (!newEquipment)
        HidePanelSelf();
}

void EquipBreakManager::TestAddPyrelle()
{
    if (HubState::AllowTestButton)
        ItemsManager::Instances().AddItems(EquipmentForge::pyrelle, 100000);
}

// --- Remoulding

void EquipmentRemouldManager::_OnEnable()
{
    swapped.clear();
    // Picks the first line if there is one; -1 means that nothing is chosen. BtnOfSelect() also
    // does the first drawing.
    BtnOfSelect(equip && !equip->changeAttributeID.empty() ? 0 : -1);
}

void EquipmentRemouldManager::_OnDisable()
{
    if (onClose)
        onClose();
}

void EquipmentRemouldManager::RefreshUI()
{
    consume->show(Currencies::Diamond, EquipmentForge::rerollDiamonds);
    if (!equip)
        return;
    piece->show(equip);
    pieceName->set(equip->LName());
    choice->setActive(equip->changeAttributeID.size() > 1);
    equipAttribute->fill<EquipmentAttributeItem>(
        equip->changeAttributeID, [&](EquipmentAttributeItem &row, int id, int pos) {
            const auto &attribute = DataManager::GetEquipmentChangeAttribute(id);
            row.fact->show(attribute.Attribute, strengthText(attribute));
            row.mark(swapped.contains(pos) ? EquipmentAttributeItem::Redrawn : EquipmentAttributeItem::None,
                     pos == beSelectedId);
        });
    const bool hasManyLines = equip->changeAttributeID.size() > 3; // which need the room below them
    alternativeAttribute->object().get<LayoutGroup>()->spacing.y = hasManyLines ? 0 : 30;
    using Range = EquipmentDataManager::AttributeShow;
    const auto ranges =
        beSelectedId == -1 ? std::vector<Range>() : EquipmentDataManager::GetAttributeShowList(equip->Part);
    // The guard keeps -1 from being cast to a huge index.
    const std::string chosen =
        beSelectedId == -1
            ? ""
            : DataManager::GetEquipmentChangeAttribute(equip->changeAttributeID[size_t(beSelectedId)])
                  .Attribute;
    alternativeAttribute->fill<StatLine>(ranges, [&](StatLine &line, const Range &range) {
        const auto &[id, least, most] = range;
        const std::string &name = DataManager::GetEquipmentChangeAttribute(id).Attribute;
        line.show(name, formatted("+{0}~{1}", {least, most}));
        for (const Ref<Text> &words : {line.Name, line.Value}) // the same again may be better
            words->setColor(name == chosen ? Theme::Gold : Theme::Text);
    });
}

void EquipmentRemouldManager::BtnOfSelect(int pos)
{
    beSelectedId = pos;
    RefreshUI();
}

void EquipmentRemouldManager::BtnOfChange()
{
    // Also covers an opening without a piece, since _OnEnable() then leaves -1.
    if (beSelectedId == -1)
        return toast("kqe_277");
    if (!EquipmentForge::reroll(equip, beSelectedId))
        return;
    swapped.insert(beSelectedId);
    equipAttribute->cell<EquipmentAttributeItem>(beSelectedId).whiteLight->setActive(true);
    // The light comes on over the old value, and the redraw that brings the new one and its mark
    // follows 0.2 seconds later.
    DelayAction(0.2f, [this] { RefreshUI(); });
    PowerNews::ShowPower(EquipmentPage::role.get());
}

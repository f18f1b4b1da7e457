// The second tab of the equipment window: five spare pieces of one quality become one of the next.
#include "data/tables/data_manager.h"
#include "data/tables/rows/heroes.h"
#include "features/daily/seven_days/seven_day_data_manager.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/entrance.h"
#include "inventory/gear/forge.h"
#include "inventory/gear/materials.h"
#include "inventory/heroes/roster.h"
#include "ui/gear/equipment/equipment_panel_manager.h"
#include "ui/heroes/hero_views.h"
#include "ui/kit/kit.h"
#include "ui/kit/long_list.h"

static auto &crucible()
{
    return EquipmentDataManager::Instance().EquipmentCompoundList;
}

// The one of the highest level in it, which the new piece will have.
static EquipmentForge::Piece bestInCrucible()
{
    // An empty slot counts as -1, below level 0, so null comes back only when nothing is in:
    // levels 3, none, 7, none, none give the piece of level 7. Callers use that null as the sign
    // of an empty crucible.
    return *std::ranges::max_element(
        crucible(), {}, [](const EquipmentForge::Piece &piece) { return piece ? piece->Level : -1; });
}

// The first piece that goes in narrows the list to its quality.
static EquipmentForge::Pieces offeredForCrucible()
{
    const EquipmentDataManager &manager = EquipmentDataManager::Instance();
    const EquipmentForge::Piece first = bestInCrucible();
    return first ? *manager.ScreenEquipments(AttributeEnum::EquipmentQuality, first->Quality)
                 : manager.equipmentList;
}

// Runs until it is stopped, unless pieces is empty. The vector is taken by value because the
// routine goes on after its caller has returned. With 3 pieces the turns 0, 1, 2, 3 show pieces 0,
// 1, 2 and 0 again.
Routine showInTurn(Ref<ItemCell> cell, std::vector<std::shared_ptr<const EquipmentData>> pieces)
{
    constexpr float secondsOfEach = 1.2f;
    for (size_t turn = 0; !pieces.empty(); ++turn) {
        const EquipmentData &piece = *pieces[turn % pieces.size()];
        cell->show({piece.Icon, piece.LName(), piece.Quality, piece.Quality});
        co_await seconds(secondsOfEach);
    }
}

static std::vector<std::shared_ptr<const EquipmentData>> piecesOfQuality(int quality)
{
    std::vector<std::shared_ptr<const EquipmentData>> pieces;
    for (const auto &row : DataManager::Equipments)
        if (row->Quality == quality)
            pieces.push_back(row);
    return pieces;
}

// BtnOfPutIn looks a position up in offeredForCrucible() again, so the grid has to be filled from
// that same list in the same order.
void EquipmentPanelManager::UpdateCompoundBackpack()
{
    LongList::fill<ItemCell>(*GridOfCom, offeredForCrucible(), [](ItemCell &cell, const Piece &piece) {
        cell.show(piece);
        cell.setTicked(crucible().contains(piece));
    });
}

static Vec3 placeInRing(int slot)
{
    // Slot 0 stands at angle 0, with x 0 and y 126 - 14 = 112. Slot 1 is 72 degrees on, at about x
    // 120 and y 25.
    constexpr float radius = 126, fifth = 2 * Pi / 5;
    return {radius * std::sin(fifth * float(slot)), radius * std::cos(fifth * float(slot)) - 14, 0};
}

void EquipmentPanelManager::UpdateCompoundBox()
{
    MDebug::Log("刷新合成栏");
    Compound->fill<ItemCell>(5, [](ItemCell &cell, int slot) {
        const Piece &piece = crucible()[size_t(slot)];
        piece ? cell.show({piece->Icon, piece->LName(), piece->Quality, piece->Quality})
              : cell.showEmpty("mark-plus");
        cell.object().setLocalPosition(placeInRing(slot));
    });
    showFilled(*picked, crucible());
    // The old routine writes to the same cell and would overwrite whatever is shown next. A piece
    // in the crucible also ends the display of the last result: melted is cleared before the name
    // and the glow are chosen from it.
    possible.stop();
    if (const Piece best = bestInCrucible()) {
        melted = nullptr;
        possible = start(showInTurn(NewEquipment, piecesOfQuality(best->Quality + 1)));
    } else {
        NewEquipment->show(melted);
    }
    const auto nameOf = [](const Piece &piece) { return piece->LName() + " +" + toText(piece->Level); };
    // putIn can outlive its place, since BtnOfTakeOut doesn't clear it, so it is looked for in the
    // crucible again.
    EquipmentsInfoOfCom->set(putIn && crucible().contains(putIn) ? nameOf(putIn) + "\n" + putIn->LDescribe()
                                                                 : text("forge_compound_about"));
    NewEquipmentName->set(melted ? nameOf(melted) : crucible().empty() ? "" : text("forge_surprise"));
    compoundGlow->setActive(melted != nullptr);
    BtnCompound->show(Currencies::Gold, EquipmentForge::meltingGold);
    BtnCompound->setReady(crucible().full());
    setReady(*BtnOneKey, EquipmentDataManager::Instance().hasFiveAlike());
}

void EquipmentPanelManager::ResetCompoundData()
{
    crucible().clear();
    melted = nullptr;
}

void EquipmentPanelManager::BtnOfPutIn(int Pos)
{
    const Piece piece = pieceAt(offeredForCrucible(), Pos);
    const bool isPutFrist = crucible().empty();
    // A piece already in is taken out; otherwise it is put in, and -1 means it was refused. Trying
    // the removal first is what lets a second press on a piece undo the first.
    if (piece && !crucible().remove(piece) &&
        EquipmentDataManager::Instance().PutInCompoundList(piece) == -1) {
        if (!isPutFrist)
            MDebug::Log("合成栏满了！");
        return toast(isPutFrist ? "kqe_176" : "kqe_177");
    }
    putIn = crucible().contains(piece) ? piece : nullptr;
    refresh();
    if (isPutFrist)
        GridOfCom->reveal(0);
}

void EquipmentPanelManager::BtnOfTakeOut(int Pos)
{
    EquipmentDataManager::Instance().RemoveFromCompoundList(Pos);
    refresh();
}

void EquipmentPanelManager::BtnOfOneKeyPutIn()
{
    ResetCompoundData();
    if (!EquipmentDataManager::Instance().PutInCompoundListOneKey()) {
        MDebug::Log("找不到5个品级相同的装备！");
        toast("kqe_178");
    }
    // The old pieces were cleared above, so the view is redrawn even if no five were found.
    putIn = crucible()[4];
    refresh();
    GridOfCom->reveal(0);
}

void EquipmentPanelManager::BtnOfCompound()
{
    if (!crucible().full())
        toast("kqe_178");
    const Piece piece = EquipmentForge::compound();
    if (!piece)
        return;
    SevenDayDataManager::CompleteEquipTask(EquipTaskType::EquipmentMelted, 0);
    // Kept for UpdateCompoundBox, which shows it as long as the crucible stays empty and drops it
    // when the next piece goes in.
    melted = piece;
    refresh();
    AnimatedEntrance::play(NewEquipment->object(), 2);
    AudioManager::Instance().PlayButton("treasure");
}

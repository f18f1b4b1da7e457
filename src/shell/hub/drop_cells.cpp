// The row of cells in which the windows around a fight show a stage's drops.
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/gear.h"
#include "data/tables/rows/maps.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "inventory/gear/equipment_data_manager.h"
#include "shell/hub/prize_ui.h"
#include "shell/hub/ui_game_manager.h"
#include "windows/views.h"

// Of a child, or without a name of the cell itself.
static void showFrame(const PrizeUI &cell, const char *child, Sprite frame)
{
    // A named child has to exist in the cell, as it is used without a test. It is also switched
    // on, since it may be hidden; the cell itself keeps its state.
    const Ref<Object> holder = child ? cell.PrizeGo->find(child) : cell.PrizeGo;
    if (child)
        holder->setActive(true);
    holder->getOrAdd<Image>().setSprite(frame);
}

// Only equipment has one.
static Sprite frameOfDrop(int id)
{
    // Other goods, and equipment without a row, give an empty sprite, at which callers leave the
    // present frame alone.
    const auto row =
        StageDrops::isDroppedEquipment(id) ? EquipmentDataManager::getEquipmentData(id) : nullptr;
    return row ? SpriteOfQuality(row->Quality) : Sprite();
}

static void previewDrop(const PrizeUI &cell, int id)
{
    cell.PrizeIcom->object().setActive(true);
    cell.PrizeIcom->setSprite(Displays::GetSprite(id));
    if (const Sprite frame = frameOfDrop(id))
        showFrame(cell, UIGameManager::IsFailPanel ? "Image" : nullptr, frame);
}

static void showDrop(const PrizeUI &cell, const MapDropThings *drop)
{
    // On the success panel a cell without a drop vanishes whole. Elsewhere it stays as an empty
    // place, with only icon and count hidden.
    const bool isResult = HubState::IsSuccessPanel;
    if (isResult)
        cell.PrizeGo->setActive(drop);
    cell.PrizeIcom->object().setActive(drop);
    cell.PrizeCount->object().setActive(drop);
    if (!drop)
        return;
    cell.PrizeIcom->setSprite(Displays::GetSprite(drop->ID));
    cell.PrizeCount->set(drop->Num);
    if (const Sprite frame = frameOfDrop(drop->ID)) {
        showFrame(cell, isResult ? "EquQualityBg" : nullptr, frame);
        if (Object *shine = isResult ? cell.PrizeGo->find("LiuGunagEffect") : nullptr)
            shine->setActive(true);
    }
}

void UIGameManager::ReSetDropListUI(bool IsFailPanel, const std::vector<PrizeUI> &PirzeUIList)
{
    for (const PrizeUI &cell : PirzeUIList) {
        cell.PrizeIcom->object().setActive(false);
        if (IsFailPanel)
            cell.PrizeCount->object().setActive(false);
        // The preview sets a frame only for equipment, so without this a cell would keep the frame
        // of an earlier stage's drop.
        showFrame(cell, IsFailPanel ? "Image" : nullptr, SpriteOfBackpackBox[3]);
    }
}

void UIGameManager::UpdateDropThing(const std::vector<PrizeUI> &PirzeUIList, const MapData &Map,
                                    int &DataCount, Drops &NewDropList, bool IsJustAddData, bool &IsGetNewEqu)
{
    // Without a sweep this is a mere preview: the list is filled with what may drop, and nothing
    // is rolled or granted.
    if (!IsSweep) {
        ReSetDropListUI(IsFailPanel, PirzeUIList);
        NewDropList = possibleDrops(Map);
        for (size_t i = 0; i < std::min(NewDropList.size(), PirzeUIList.size()); ++i)
            previewDrop(PirzeUIList[i], NewDropList[i].ID);
        return;
    }
    // On the success panel, unless drops are just being added, the caller's list is shown as it
    // came. Rolling there would replace it and grant a second time.
    if (IsJustAddData || !IsSuccessPanel) {
        NewDropList = rollDrops(Map);
        DataCount = int(NewDropList.size());
        const bool isWorthWearing = grantDrops(NewDropList); // also what finds no cell
        if (IsJustAddData) {
            // Added up over several calls, so one good find among many sweeps is kept; the caller
            // has to start with false.
            IsGetNewEqu |= isWorthWearing;
            return stageFinished(Map.MapID);
        }
    }
    // Goes through all cells, not just the drops: with 3 drops and 5 cells the last two get null
    // and are cleared.
    for (size_t i = 0; i < PirzeUIList.size(); ++i)
        showDrop(PirzeUIList[i], i < NewDropList.size() ? &NewDropList[i] : nullptr);
}

/*
 * Counts the grids in use as one for each entry of the equipment, prop, debris and zecter lists,
 * and keeps the sum in UsedPackageGrids.
 */
#include "data/tables/data_manager.h"
#include "inventory/gear/equipment_data_manager.h"
#include "inventory/gear/zecter_data_manager.h"
#include "inventory/item_data_manager.h"

int DataManager::getUsedPackageGrids()
{
    const ItemDataManager &items = ItemDataManager::Instance();
    return UsedPackageGrids =
               int(EquipmentDataManager::Instance().equipmentList.size() + items.propList.size() +
                   items.debrisList.size() + ZecterDataManager::Instance().zecterList.size());
}

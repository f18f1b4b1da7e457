/*
 * Defines the item table, whose rows are found by id.
 */
#include "data/tables/rows/items.h"
#include "data/tables/data_manager.h"

TableById<const ItemData> DataManager::Items("Items", "Item");

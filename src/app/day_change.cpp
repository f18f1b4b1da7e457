#include "app/wiring.h"
#include "data/clock/time_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "features/archive/cloud_archive.h"
#include "inventory/items_manager.h"

// What each feature sets back, in this order. They look for their managers only when they run.
static constexpr void (*everyDay[])() = {
    ItemsManager::ClearData,
    CloudArchive::ClearData,
    MapDataManager::ClearData,
};

static constexpr void (*everyWeek[])() = {
    ItemsManager::WeeklyClearData,
};

void addDailyResets()
{
    for (const auto reset : everyDay)
        TimeDataManager::ClearData.add(reset);
    for (const auto reset : everyWeek)
        TimeDataManager::ClearDataEveryWeek.add(reset);
}

/*
 * Defines the stage tables and, for the charging rows, an index by stage and point. Chargings()
 * walks chargingRows, whose first use reads the file, and hands out the map that ChangeToDic makes
 * of it.
 */
#include "data/tables/rows/maps.h"
#include "data/tables/data_manager.h"
#include "engine/core/log.h"

TableById<const MapData> DataManager::MapDatas("Map");
Table<const SceneBox> DataManager::SceneBoxes("SceneBox", "Box");
TableById<const DialogueData> DataManager::Dialogues("Dialogue");
Table<const AirportData> DataManager::Airport("Airport", onFirstUse);
Table<ChargingData> DataManager::chargingRows("Charging", onFirstUse);
Table<const SceneInfoRow> DataManager::sceneInfo("sceneInfo", onFirstUse);

using ChargingPoints = OrderedMap<std::string, std::shared_ptr<ChargingData>>;

// MapID 3 and Point 2 make the key "3_2". The map shares its rows with the table, so a change to a
// row shows in both.
static ChargingPoints ChangeToDic(const Table<ChargingData> &rows)
{
    ChargingPoints points;
    for (const auto &row : rows)
        if (!points.insert(std::to_string(row->MapID) + '_' + std::to_string(row->Point), row))
            Log::warning("Charging: point " + std::to_string(row->Point) + " of stage " +
                         std::to_string(row->MapID) + " stands there twice");
    return points;
}

const ChargingPoints &DataManager::Chargings()
{
    static ChargingPoints points;
    // Filled once and then kept; while the table has no rows, each call tries again.
    if (points.empty())
        points = ChangeToDic(chargingRows);
    return points;
}

/*
 * Answers questions about stages from the static tables and the player's progress, and keeps the
 * daily drop counters. Item and fragment drops share one roll, which splits a percentage into sure
 * pieces and a chance. The counters stand in DropTimesDic under the stage id as text: ReadData
 * fills it from the save, or through ClearData when nothing is saved, and setDropTimes takes one
 * off and writes the whole map to the cache.
 */
#include "data/stages/map_data_manager.h"
#include "data/save/profile.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/text/delimited.h"
#include "framework/core/state.h"

COMPONENT(MapDataManager)

// --- Stages

std::shared_ptr<const MapData> MapDataManager::getMapData(int number)
{
    constexpr int eliteOffset = 1000;
    // Only numbers from 1 to MaxScene are shifted. With MaxScene 40 in elite mode, 12 looks up
    // 1012, while 1012 itself is above the limit and is not shifted again.
    const bool isElite = number > 0 && HubState::tollgateMode == TOLLGATE_MODE::精英 &&
                         number <= PlayerDataManager::Instance().Player.MaxScene;
    return DataManager::MapDatas.find(isElite ? number + eliteOffset : number);
}

std::pair<int, int> MapDataManager::getFirstDrop(int number)
{
    const auto stage = getMapData(number);
    return stage ? std::pair(stage->Firstdrop, stage->DropNum) : std::pair(0, 0);
}

std::vector<std::string> MapDataManager::getEnemys(const MapData &stage)
{
    return split(stage.EnemyIcon, ",");
}

// --- Drops

std::shared_ptr<const MapData> MapDataManager::stageWith(int item)
{
    const PlayerData &player = PlayerDataManager::Instance().Player;
    std::shared_ptr<const MapData> found;
    // Up to Scene a later match replaces an earlier one; beyond it the loop goes on only while
    // nothing is found. With Scene 10, MaxScene 20 and the item in stages 3, 8 and 15, the result
    // is 8; with 15 and 18 alone it is 15. The table is read directly, so elite mode does not
    // shift the numbers.
    for (int number = 1; number <= player.MaxScene && (!found || number <= player.Scene); ++number)
        if (const auto stage = DataManager::MapDatas.find(number);
            stage && std::ranges::count(stage->DropThingsID, item) > 0)
            found = stage;
    return found;
}

int MapDataManager::rolled(int percent)
{
    // No draw is below a remainder of 0, so 300 percent gives exactly 3.
    return percent / 100 + (Draws::below(0, 100) < percent % 100);
}

// Ids that belong to no kind take that of the thing before them in the list.
static ThingType kindOf(int id, ThingType before)
{
    constexpr struct {
        int first, last;
        ThingType type;
    } kinds[] = {
        {1, 2999, ThingType::Item},
        {3001, 3999, ThingType::Card},
        {6001, 6499, ThingType::Equipment},
        {6501, 6999, ThingType::Zecter},
    };
    // Both ends belong to the range; ids in the gaps, such as 3000 or 6500, fall through to the
    // type before.
    for (const auto &[first, last, type] : kinds)
        if (id >= first && id <= last)
            return type;
    return before;
}

std::vector<MapDropThings> MapDataManager::getDropItem(const MapData &stage)
{
    std::vector<MapDropThings> found;
    ThingType type = ThingType::Item;
    // The shorter list sets the count, so an id without a probability is left out.
    const size_t count = std::min(stage.DropThingsID.size(), stage.DropThingsProbability.size());
    for (size_t i = 0; i < count; ++i) {
        const int id = stage.DropThingsID[i];
        // Done before the roll, because a later id may take its type from this one even when this
        // one drops nothing: after 3005, 7000 is a card too.
        type = kindOf(id, type);
        if (const int number = rolled(stage.DropThingsProbability[i]))
            found.push_back({id, number, stage.ZecterQuality, type});
    }
    return found;
}

int MapDataManager::getDebrisNum(const MapData &stage)
{
    return rolled(stage.DropDebrisProbability);
}

// --- What is left today

int MapDataManager::getDropTimes(const MapData &stage, TOLLGATE_MODE)
{
    const int *left = DropTimesDic.find(std::to_string(stage.MapID));
    return left ? *left : stage.MaxDropTimes; // stages of an update come without a counter
}

void MapDataManager::setDropTimes(const MapData &stage, bool isDrop, TOLLGATE_MODE mode)
{
    if (!isDrop)
        return;
    // Going through getDropTimes lets a stage without a counter start at its maximum: 5 is stored
    // as 4.
    DropTimesDic[std::to_string(stage.MapID)] = getDropTimes(stage, mode) - 1;
    SaveDataManager::SaveDataInCache(SaveKey::DebriseDropTimes, stageNumbersText(DropTimesDic));
}

void MapDataManager::ReadData()
{
    if (SaveDataManager::GetGameArchiveDic(SaveKey::DebriseDropTimes).empty())
        return ClearData();
    DropTimesDic.clear();
    readStageNumbers(SaveKey::DebriseDropTimes, DropTimesDic);
}

void MapDataManager::ClearData()
{
    DropTimesDic.clear();
    for (const auto &[id, stage] : DataManager::MapDatas)
        DropTimesDic[std::to_string(id)] = stage->MaxDropTimes;
    SaveDataManager::SaveData(SaveKey::DebriseDropTimes, stageNumbersText(DropTimesDic));
}

// --- Chests

static bool isAt(const SceneBox &row, int map, const std::string &scene, int box)
{
    return row.MapID == map && row.Scene == scene && row.BoxID == box;
}

int MapDataManager::getSceneBox(int map, const std::string &scene, int box)
{
    int items = 0;
    for (const auto &row : DataManager::SceneBoxes)
        if (isAt(*row, map, scene, box))
            items = row->Items; // the last row counts
    return items;
}

// Stops at the first matching row, while getSceneBox goes on to the last, so the order of rows for
// the same chest matters. Without a match it gives 0.
int MapDataManager::getSceneBoxDroprate(int map, const std::string &scene, int box)
{
    for (const auto &row : DataManager::SceneBoxes)
        if (isAt(*row, map, scene, box))
            return row->Droprate;
    return 0;
}

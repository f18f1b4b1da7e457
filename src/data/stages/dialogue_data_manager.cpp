/*
 * Collects dialogue lines by going through the whole dialogue table; the overload with a stage
 * number first finds the chapter of that stage.
 */
#include "data/stages/dialogue_data_manager.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/data_manager.h"
#include "data/tables/rows/maps.h"

COMPONENT(DialogueDataManager)

DialogueDataManager::Lines DialogueDataManager::getDialogueData(const std::string &chapter, int point)
{
    Lines lines;
    for (const auto &[id, line] : DataManager::Dialogues)
        if (line->MapChapter == chapter && line->Point == point)
            lines.push_back(line);
    return lines;
}

DialogueDataManager::Lines DialogueDataManager::getDialogueData(int number, int point)
{
    // In elite mode this may be the elite stage, whose chapter then decides. An unknown stage
    // gives no lines.
    const auto stage = MapDataManager::getMapData(number);
    return stage ? getDialogueData(stage->MapChapter, point) : Lines();
}

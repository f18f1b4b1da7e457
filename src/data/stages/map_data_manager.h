#pragma once
#include "data/save/stage_numbers.h"
#include "framework/core/enums.h"
#include "framework/core/single_mono.h"

struct MapData;

enum class ThingType { Item = 0, Card, Rune, Equipment, Zecter, Gift };

// One find of a won stage.
struct MapDropThings {
    int ID = 0, Num = 0, Quality = 0;
    ThingType type = ThingType::Item;
    bool operator==(const MapDropThings &) const = default;
};

// Looks stages up, rolls what they drop, and counts how many fragments each of them still gives today.
class MapDataManager final : public SingleMono<MapDataManager> {
public:
    // While the player is in the elite story, the number of a normal stage means its elite one.
    static std::shared_ptr<const MapData> getMapData(int number);    // none when there is no such stage
    static std::pair<int, int> getFirstDrop(int number);             // spare: item and count
    static std::vector<std::string> getEnemys(const MapData &stage); // their icons

    // That drops it: the furthest of the story that the player has reached, or else the first to come.
    static std::shared_ptr<const MapData> stageWith(int item);
    static int rolled(int percent); // 250 percent are two, and a third in half of the cases
    static std::vector<MapDropThings> getDropItem(const MapData &stage);
    static int getDebrisNum(const MapData &stage);

    static inline StageNumbers DropTimesDic; // left today
    static int getDropTimes(const MapData &stage, TOLLGATE_MODE mode);
    static void setDropTimes(const MapData &stage, bool isDrop, TOLLGATE_MODE mode);
    static void ReadData();
    static void ResetData() { ReadData(); }
    static void ClearData(); // a new day

    // What a chest in a scene holds, and how often.
    static int getSceneBox(int map, const std::string &scene, int box);
    static int getSceneBoxDroprate(int map, const std::string &scene, int box);
};

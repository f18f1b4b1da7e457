// How the arena of a special boss joins the fight: "BossSetting/Level/<stage>_levels".
#pragma once
#include "engine/core/component.h"

enum class PointType { Road = 0, Point = 1 }; // travels along the point's path, or stands there
bool parseField(std::string_view text, PointType &type);
void formatField(PointType type, std::string &out);

struct SummonWave {
    int count = 1;
    PointType ptType = PointType::Point;
    int Point = 0;      // the group among the manager's AllPoints
    float Speed = 0.1f; // in lengths of the road a second
    float Life = 0;
    FIELDS(count, ptType, Point, Speed, Life)
};

// One kind of hazard, and when it comes.
struct SummonTs {
    std::string prefab;
    bool isHaveWarning = false;
    std::string WnPrefab;
    float warinlife = 1;
    bool IsFreedom = false; // needs no boss in the centre, and goes on in later stages
    float damage = 0, RoteSpeed = 0, NonlivingHp = 0;
    int AddBuff = 0;
    float BuffLife = 0;
    int BuffTarget = 4;
    std::vector<SummonWave> waves;
    float delay = 0, firstdel = 0; // between two waves, and before the first
    bool isendless = false;

    bool isIncenter = false; // the boss has been in the centre during this stage
    size_t curIndex = 0;
    float curdely = 0;
    FIELDS(prefab, isHaveWarning, WnPrefab, warinlife, IsFreedom, damage, RoteSpeed, NonlivingHp, AddBuff,
           BuffLife, BuffTarget, waves, delay, firstdel, isendless, isIncenter)
};

// A stage of the plan.
struct SummonT {
    int num = 100; // opens when the boss has so many percent of its hit points left
    std::vector<SummonTs> smTs;
    FIELDS(num, smTs)
};

struct Summon {
    std::vector<SummonT> num;
    int type = 1; // 1: the boss's hit points open the stages
    FIELDS(num, type)
};

struct LevelSummon {
    int MapID = 0;
    Summon summon;
    FIELDS(MapID, summon)
};

class LevelSeriable final : public Component {
public:
    LevelSummon leveldata;
    FIELDS(leveldata)
};

class SummonSeriable final : public Component {
public:
    std::vector<LevelSummon> levelSummons;
    FIELDS(levelSummons)
};

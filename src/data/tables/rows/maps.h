// Stages: what is fought there, what is said and what is found.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <array>
#include <string>
#include <vector>

struct MapData {
    int MapID = 0;
    std::string MapName, MapChapter, MapLevel, MapDescribe, EnemyIcon;
    std::vector<int> BossID, DropThingsID, DropThingsProbability;
    int DropDebrisID = 0, DropDebrisProbability = 0, CardQuality = 0, ZecterQuality = 0, PlayerExp = 0,
        RoleExp = 0, Money = 0, power = 0, CurrentDropTimes = 0, MaxDropTimes = 5, Firstdrop = 0, DropNum = 0;
    std::string Scene1, Scene2, Scene3, Scene4, Scene5;
    std::vector<int> HeroId, HeroProbability;
    std::vector<int> Follow; // the stage that comes after it, when stages are chained
    FIELDS(MapID, MapName, MapChapter, MapLevel, MapDescribe, EnemyIcon, BossID, DropThingsID,
           DropThingsProbability, DropDebrisID, DropDebrisProbability, CardQuality, ZecterQuality, PlayerExp,
           RoleExp, Money, power, CurrentDropTimes, MaxDropTimes, Firstdrop, DropNum, Scene1, Scene2, Scene3,
           Scene4, Scene5, HeroId, HeroProbability, Follow)

    std::string LMapName() const { return tableText(MapName); }
    std::string LMapDescribe() const { return tableText(MapDescribe); }
    std::array<std::string, 5> Scenes() const { return {Scene1, Scene2, Scene3, Scene4, Scene5}; }
};

// Some enemies of one wave. The rows of an area stand wave by wave.
struct SceneInfoRow {
    std::string MapID, Scene, Area;
    int Waves = 0, Boss = 0, Enemy = 0, Quality = 0, Level = 0, PointName = 0, Money = 0, Count = 0,
        Deley = 0;
    FIELDS(MapID, Scene, Area, Waves, Boss, Enemy, Quality, Level, PointName, Money, Count, Deley)
};

// A chest that stands in a scene.
struct SceneBox {
    int ID = 0, MapID = 0;
    std::string Scene;
    int Money = 0, BoxID = 0, Items = 0, Droprate = 0;
    FIELDS(ID, MapID, Scene, Money, BoxID, Items, Droprate)
};

// A line that somebody says in a stage.
struct DialogueData {
    int ID = 0;
    std::string MapChapter, Icon, Describe;
    int Point = 0, Position = 0;
    std::string Model;
    FIELDS(ID, MapChapter, Icon, Describe, Point, Position, Model)

    std::string LDescribe() const { return tableText(Describe); }
};

// The gift windows that may open at a point of a stage: their chances, and how often each may in a run.
struct ChargingData {
    int ID = 0, MapID = 0, Point = 0;
    std::vector<int> ChargingID, Probability, Num;
    FIELDS(ID, MapID, Point, ChargingID, Probability, Num)
};

// A mission that heroes can be sent on.
struct AirportData {
    int ID = 0;
    std::string Name, Describe;
    int NeedLevel = 0, AwardExp = 0, Time = 0, Common = 0, Excellent = 0, Perfect = 0;
    FIELDS(ID, Name, Describe, NeedLevel, AwardExp, Time, Common, Excellent, Perfect)

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
};

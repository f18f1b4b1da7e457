// The modes beside the story: chase, spark, world boss, epic missions, arena.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// A level of the universe chase.
struct BattleTown {
    int ID = 0, Type = 0, Price = 0;
    std::vector<int> Rate;
    std::vector<float> Prob1, Prob2;
    std::vector<int> FirstGift;
    FIELDS(ID, Type, Price, Rate, Prob1, Prob2, FirstGift)
};

// The rates of a chase level, and what comes with each.
struct BattleTownConfig {
    int ID = 0;
    std::vector<float> Rate;
    std::vector<int> Debris, Gift;
    FIELDS(ID, Rate, Debris, Gift)
};

// An order in which the rates of a chase level come up.
struct BattleTownRoll {
    int ID = 0;
    std::vector<int> Times;
    FIELDS(ID, Times)
};

// The goods of a chase gift: some for sure, and one draw from each of two groups.
struct GiftBattle {
    int GiftId = 0;
    std::vector<int> Goods1, Num1, Goods2, Num2, Prob2, Goods3, Num3, Prob3;
    FIELDS(GiftId, Goods1, Num1, Goods2, Num2, Prob2, Goods3, Num3, Prob3)
};

// A ready-made hero that can be borrowed for the chase.
struct BattleHero {
    int ID = 0;
    std::string RoleName;
    int RoleID = 0, Level = 0, Quality = 0;
    float Attack = 0, HP = 0, MagicDefense = 0, PhysicsDefense = 0, Dodge = 0;
    int CritChance = 0, CritDamage = 0, ColdDown = 0, IgnoreDefense = 0, AntiPd = 0, AntiMd = 0, AntiCrit = 0,
        HitRate = 0, AntiIgoD = 0, AntiCriDmg = 0;
    FIELDS(ID, RoleName, RoleID, Level, Quality, Attack, HP, MagicDefense, PhysicsDefense, Dodge, CritChance,
           CritDamage, ColdDown, IgnoreDefense, AntiPd, AntiMd, AntiCrit, HitRate, AntiIgoD, AntiCriDmg)
};

// A layer of the spark trial.
struct SparkData {
    int Level = 0;
    std::vector<int> LevelId;
    int LevelGift = 0;
    std::vector<int> Boss;
    int GiftNum = 0;
    FIELDS(Level, LevelId, LevelGift, Boss, GiftNum)
};

// A level of the spark trial.
struct SparkLevel {
    int LevelId = 0, MapId = 0, Point = 0;
    std::string TaskName, LevelName, EnemyIcon;
    int Element = 0;
    std::string ElementInfo, LevelInfo;
    int TimeLimit = 0;
    std::vector<int> RaceNeed, AtkTypeNeed, FirstGift, FirstGiftProb, Gift, GiftProb;
    int Boss = 0; // 1: the last level of its layer
    FIELDS(LevelId, MapId, Point, TaskName, LevelName, EnemyIcon, Element, ElementInfo, LevelInfo, TimeLimit,
           RaceNeed, AtkTypeNeed, FirstGift, FirstGiftProb, Gift, GiftProb, Boss)

    std::string LName() const { return tableText(TaskName); }
    std::string LLevelName() const { return tableText(LevelName); }
    std::string LElementInfo() const { return tableText(ElementInfo); }
    std::string LLevelInfo() const { return tableText(LevelInfo); }
};

// A world boss: a weekday and its three levels of difficulty.
struct BossInfo {
    int MapId = 0, RoleId = 0;
    std::string Info, Describe;
    std::vector<int> Drops, DropNum, Level;
    std::string Model;
    FIELDS(MapId, RoleId, Info, Describe, Drops, DropNum, Level, Model)
};

// A mission of one of the two epic chains.
struct EpicMissionInfo {
    int ID = 0;
    std::string Name;
    int Mission = 0;
    std::string TaskName, TaskInfo, TaskReward;
    int Type = 0, ArerType = 0;
    std::vector<int> MapID;
    int Count = 0, EquipmentId = 0, EquipmentLv = 0, RoleId = 0, RoleStar = 0, RuneColor = 0, RuneCount = 0,
        CardStar = 0, CardCount = 0, ZecterStar = 0, ZecterCount = 0, ItemId = 0, ItemCount = 0,
        GiftTime1 = 0, GiftTime2 = 0, RewardItem = 0, RewardItemCount = 0;
    FIELDS(ID, Name, Mission, TaskName, TaskInfo, TaskReward, Type, ArerType, MapID, Count, EquipmentId,
           EquipmentLv, RoleId, RoleStar, RuneColor, RuneCount, CardStar, CardCount, ZecterStar, ZecterCount,
           ItemId, ItemCount, GiftTime1, GiftTime2, RewardItem, RewardItemCount)

    std::string LName() const { return tableText(Name); }
    std::string LTaskName() const { return tableText(TaskName); }
    std::string LTaskInfo() const { return tableText(TaskInfo); }
};

// A made-up opponent of the arena.
struct PlayerDataXml {
    std::string Name;
    int PlayerLv = 0, vip = 0;
    std::string roleId, roleLv, roleStar; // three numbers, separated by commas
    int power = 0;
    FIELDS(Name, PlayerLv, vip, roleId, roleLv, roleStar, power)
};

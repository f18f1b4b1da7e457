// Goals, sign-in and festivals.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// A goal and how far the player has come. Its manager keeps the player's part up to date.
struct Achievement {
    int ID = 0;
    std::string Name, Describe;
    int MissionTag = 0, MissionType = 0, LevelID = 0, LevelType = 0, LevelPassedTimes = 0, EquipmentID = 0,
        EquipmentQuality = 0, EquipmentLevelUpTimes = 0, EquipmentAmount = 0, RoleID = 0, RoleLevel = 0,
        RoleQuality = 0, RoleAmount = 0, RuneQuality = 0, RuneAmount = 0, PlayerLevel = 0, CardQuality = 0,
        CardAmount = 0, DailyAmount = 0, AwardGold = 0, AwardDiamond = 0, AwardVigor = 0, AwardPlayerExp = 0,
        AwardItemID = 0, AwardItemNumber = 0, Teach = 0;
    FIELDS(ID, Name, Describe, MissionTag, MissionType, LevelID, LevelType, LevelPassedTimes, EquipmentID,
           EquipmentQuality, EquipmentLevelUpTimes, EquipmentAmount, RoleID, RoleLevel, RoleQuality,
           RoleAmount, RuneQuality, RuneAmount, PlayerLevel, CardQuality, CardAmount, DailyAmount, AwardGold,
           AwardDiamond, AwardVigor, AwardPlayerExp, AwardItemID, AwardItemNumber, Teach)

    bool isReached = false, isAwardGet = false, isTeachFinish = false, isShow = false;
    int passedTimes = 0, intensifyTimes = 0;

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
};

// A task of the new player's first week.
struct SevenDayTask {
    int ID = 0, Day = 0;
    std::string Describe;
    int Type = 0, MapType = 0, MapID = 0, EquType = 0, EquStar = 0, UseItem = 0, HeroStar = 0, HeroLevel = 0,
        Target = 0;
    std::vector<int> Item, ItemNum;
    int New = 0;
    FIELDS(ID, Day, Describe, Type, MapType, MapID, EquType, EquStar, UseItem, HeroStar, HeroLevel, Target,
           Item, ItemNum, New)

    bool IsReceived = false;
    int CompleteTimes = 0;
};

// A reward of the new player's first week, for the experience that its tasks give.
struct SevenDayReward {
    int ID = 0, Type = 0, AwardSeven = 0;
    std::string Item; // "item:count"
    FIELDS(ID, Type, AwardSeven, Item)
    bool IsReceived = false;
};

// What a day of the monthly sign-in gives.
struct LoginItem {
    int id = 0;
    std::vector<int> GoodsNum1, GoodsId;
    FIELDS(id, GoodsNum1, GoodsId)
};

// What a day of the festival sign-in gives, on the normal track (1) or the premium one (2).
struct FestivalSevenData {
    int ID = 0, Type = 0, Day = 0, Item = 0, Number = 0;
    FIELDS(ID, Type, Day, Item, Number)
};

// A login gift of the festival: an item and its count.
struct AnniversaryCheck {
    int ID = 0, Day = 0;
    std::vector<int> Item;
    FIELDS(ID, Day, Item)
};

// A wish that the festival may grant.
struct AnniversaryWish {
    int ID = 0, Type = 0, Item = 0, Num = 0, Wight = 0, Vip = 0;
    FIELDS(ID, Type, Item, Num, Wight, Vip)
};

// A step of the festival cake, reached with spent stamina.
struct AnniversaryCake {
    int ID = 0, Type = 0, Target = 0;
    std::string Describe;
    std::vector<int> Item, Num;
    FIELDS(ID, Type, Target, Describe, Item, Num)
};

// A festival pack.
struct AnniversaryPack {
    int ID = 0, Type = 0, Times = 0;
    std::vector<int> Item, Num;
    int PayId = 0, itemId = 0;
    FIELDS(ID, Type, Times, Item, Num, PayId, itemId)
};

// A hero to own or to raise during the hero event.
struct HerotargetData {
    int ID = 0;
    std::string Describe;
    int Type = 0, Level = 0;
    std::vector<int> Item, Number;
    int HeroID = 0;
    FIELDS(ID, Describe, Type, Level, Item, Number, HeroID)

    std::string LDescribe() const { return tableText(Describe); }
};

// A fight that counts for the hero event.
struct HeroTaskData {
    int ID = 0;
    std::string Describe;
    int Time = 0, Point = 0, Skin = 0;
    FIELDS(ID, Describe, Time, Point, Skin)

    std::string LDescribe() const { return tableText(Describe); }
};

// What the points of the hero event give.
struct HeroTaskRewardData {
    int ID = 0, PointNeed = 0, Item = 0, Number = 0;
    FIELDS(ID, PointNeed, Item, Number)
};

// Where the page of a web activity stands on the screen.
struct IosDailyActivityConfig {
    int ID = 0, top = 0, bottom = 0, left = 0, right = 0, width = 0, height = 0;
    FIELDS(ID, top, bottom, left, right, width, height)
};

// The tables that only events read.
#pragma once
#include "data/tables/table.h"
#include "engine/core/fields.h"

struct Festival {
    int ID = 0, FestivalID = 0;
    std::string ServerParam, TimeString; // a test row has its own period
    std::vector<int> Activities;         // its pages, in the order of their tabs
    int TestOpen = 0;
    FIELDS(ID, FestivalID, ServerParam, TimeString, Activities, TestOpen)
};

// A page of the festival centre.
struct Activity {
    int ID = 0;
    std::string PanelName; // the key of its template's path
    int ActivityID = 0;
    std::string BtnName;
    FIELDS(ID, PanelName, ActivityID, BtnName)
};

// What an amount paid during the festival gives.
struct ActivityInvest {
    int ID = 0, Taget = 0;
    std::vector<int> Award, Number;
    FIELDS(ID, Taget, Award, Number)
};

// What a number of days with a payment gives.
struct ActivityContinu {
    int ID = 0, Taget = 0, Award = 0, Number = 0;
    FIELDS(ID, Taget, Award, Number)
};

// A prize of the lucky draw.
struct Draw {
    int ID = 0, Item = 0, ItemNum = 0, Weight = 0;
    FIELDS(ID, Item, ItemNum, Weight)
};

// What so many lucky draws in a month give.
struct DrawWeek {
    int ID = 0, Target = 0;
    std::vector<int> Item, ItemNum;
    FIELDS(ID, Target, Item, ItemNum)
};

// What a box of the rotary lottery may hold.
struct LotteryItemInfo {
    int itemId = 0, itemNum = 0, itemProb = 0, itemQuality = 0;
    FIELDS(itemId, itemNum, itemProb, itemQuality)
};

struct EventTables {
    static Table<const Festival> Festivals;
    static Table<const Activity> Activities;
    static Table<const ActivityInvest> ActivityInvestDatas;
    static Table<const ActivityContinu> ActivityContinuDatas;
    static Table<const Draw> DrawDatas;
    static Table<const DrawWeek> DrawWeekDatas;
    static Table<const LotteryItemInfo> LotteryBoxes;
};

// The buildings of the hometown. Each `Time` is in minutes.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// What a building needs to reach a level.
struct BuildLevel {
    std::vector<int> ItemId, ItemNum;
    int PriceType = 0, Price = 0, Time = 0, Id = 0, Level = 0, TagLv = 0, BreakLv = 0;
    std::vector<int> QuestLv;
    FIELDS(ItemId, ItemNum, PriceType, Price, Time, Id, Level, TagLv, BreakLv, QuestLv)
};

// What a building needs to be rebuilt for higher levels.
struct BuildBreak {
    std::vector<int> ItemId, ItemNum;
    int PriceType = 0, Price = 0, Time = 0, ID = 0, ChangeLv = 0;
    std::string BName, BuildInfo;
    int LvMax = 0, BreakMax = 0, VipLv = 0;
    std::vector<int> ItemShow;
    FIELDS(ItemId, ItemNum, PriceType, Price, Time, ID, ChangeLv, BName, BuildInfo, LvMax, BreakMax, VipLv,
           ItemShow)
};

// What a building does at a level.
struct BuildEffect {
    int Id = 0, Level = 0;
    std::vector<float> Num;
    FIELDS(Id, Level, Num)
};

// What the command tower (1) and the spark furnace (2) can produce.
struct BuildReward {
    int Id = 0, Blevel = 0;
    std::vector<int> ItemId, Num, Prob;
    FIELDS(Id, Blevel, ItemId, Num, Prob)
};

// A slot of the core cabin.
struct BuildCore {
    int Id = 0;
    std::string PicName;
    int Power = 0, Time = 0;
    std::vector<int> ItemId, ItemNum, Prob;
    int Lv = 0;
    FIELDS(Id, PicName, Power, Time, ItemId, ItemNum, Prob, Lv)
};

// A quest that an airport offers.
struct BuildQuest {
    int Id = 0, BuildId = 0;
    std::string QName;
    int Level = 0, Quality = 0;
    std::string PicName;
    float QProb = 0;
    int Qtime = 0;
    std::vector<int> Constant, ConstantNum, ConstantProb, ItemId, ItemNum, ItemProb, RareId, RareNum,
        PareProb, RewardPreview;
    float BigProb = 0;
    FIELDS(Id, BuildId, QName, Level, Quality, PicName, QProb, Qtime, Constant, ConstantNum, ConstantProb,
           ItemId, ItemNum, ItemProb, RareId, RareNum, PareProb, RewardPreview, BigProb)

    std::string I18N_QName() const { return tableText(QName); }
};

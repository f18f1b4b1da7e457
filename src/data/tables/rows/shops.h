// What is sold, won and given: shops, gifts, prizes.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// Something that a shop may offer.
struct ShopData {
    int ID = 0, GiftID = 0, GoodsID = 0, ShopID = 0, Num = 0, Order = 0, PriceType = 0, Price = 0, BuyMax = 0,
        BuyMaxDaily = 0, AppearOdds = 0;
    std::string CoolingTime;
    FIELDS(ID, GiftID, GoodsID, ShopID, Num, Order, PriceType, Price, BuyMax, BuyMaxDaily, AppearOdds,
           CoolingTime)

    std::string ToString() const;
    static ShopData Parse(const std::string &text);
};

// A gift bag: up to three groups of goods, each with a count and levels.
struct GiftData {
    int ID = 0;
    std::string Icon, Name, Describe = "describe";
    int Type = 0, Tag = 0;
    std::vector<int> GoodID_1;
    int GoodNum_1 = 0;
    std::vector<int> GoodLv_1, GoodChance, GoodID_2;
    int GoodNum_2 = 0;
    std::vector<int> GoodLv_2, GoodID_3;
    int GoodNum_3 = 0;
    std::vector<int> GoodLv_3;
    int Jinpo = 0;
    FIELDS(ID, Icon, Name, Describe, Type, Tag, GoodID_1, GoodNum_1, GoodLv_1, GoodChance, GoodID_2,
           GoodNum_2, GoodLv_2, GoodID_3, GoodNum_3, GoodLv_3, Jinpo)

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
};

// A value pack. Its place in the table ties it to the row of shop 2 at the same place.
struct GiftBoxData {
    int ID = 0;
    std::string Name, Info;
    int CostType = 0;
    float Price = 0;
    int BuyNum = 0;
    std::vector<int> Good, GoodNum;
    FIELDS(ID, Name, Info, CostType, Price, BuyNum, Good, GoodNum)

    std::string LInfo() const { return tableText(Info); }
};

// Something that a month card brings.
struct MonthCardData {
    int ID = 0, ItemID = 0;
    std::string Name;
    int Num = 0, Type = 0, Quality = 0, HeroId = 0;
    FIELDS(ID, ItemID, Name, Num, Type, Quality, HeroId)
};

// What watching videos gives.
struct VideoAds {
    int Id = 0, Type = 0;
    std::vector<int> Hero, Times, Iteam, Num;
    FIELDS(Id, Type, Hero, Times, Iteam, Num)
};

// A field of the prize wheel.
struct PrizeWheelData {
    int ID = 0, Place = 0, Item = 0, Num = 0, Prob1 = 0, Prob2 = 0;
    FIELDS(ID, Place, Item, Num, Prob1, Prob2)
};

// A legend hero and the goods that it is exchanged for.
struct LegendExchange {
    int Id = 0, RewardItem = 0, RewardItemCount = 0;
    std::vector<int> ItemId, ItemCount;
    int LegendID = 0;
    FIELDS(Id, RewardItem, RewardItemCount, ItemId, ItemCount, LegendID)
};

// An offer of the draw shop, paid with draw coins.
struct DrawShop {
    int ID = 0;
    std::string Item; // "item:count"
    int Price = 0, Limit = 0, Type = 0;
    FIELDS(ID, Item, Price, Limit, Type)
};

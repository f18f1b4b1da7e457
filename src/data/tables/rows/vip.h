// VIP levels and what they bring.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// A VIP level. One row for each level, 1 to 12, in this order.
struct VipXmlInfo {
    int vipId = 0, totalMoney = 0;
    std::string vipName, describNew, describOld;
    int awardValue = 0;
    std::string freeAwardList; // "item=count" entries, separated by commas
    int addEnergyCeiling = 0;
    float expMulitple = 0, coinMulitple = 0;
    int addEnergyTimes = 0, addPvpTimes = 0, addCoinExchangeTimes = 0, addSkinRefreshTimes = 0;
    std::string addPrivilege;
    int headBox = 0, giftValue = 0, giftPrice = 0;
    std::string giftDiscount, vipGiftList;
    int addTownTimes = 0, addBigboss = 0;
    FIELDS(vipId, totalMoney, vipName, describNew, describOld, awardValue, freeAwardList, addEnergyCeiling,
           expMulitple, coinMulitple, addEnergyTimes, addPvpTimes, addCoinExchangeTimes, addSkinRefreshTimes,
           addPrivilege, headBox, giftValue, giftPrice, giftDiscount, vipGiftList, addTownTimes, addBigboss)
};

// The VIP experience of a charge: its price in payConfig.xml, of which the build makes this table.
struct VipExp {
    std::string Name;
    int ID = 0, Exp = 0;
    FIELDS(Name, ID, Exp)
};

// The perks of a VIP level in words. The row at place n belongs to level n, from 0.
struct VIPInfoXml {
    int ID = 0;
    std::string Now, Next;
    FIELDS(ID, Now, Next)

    std::string LNow() const { return tableText(Now); }
    std::string LNext() const { return tableText(Next); }
};

// A small pack that needs a VIP level.
struct GiftVIPInfo {
    int ID = 0, Price = 0, VipNeed = 0;
    std::vector<int> Goods1, Goods1num, Goods2, Goods2Prob;
    FIELDS(ID, Price, VipNeed, Goods1, Goods1num, Goods2, Goods2Prob)
};

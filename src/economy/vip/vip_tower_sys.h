#pragma once
#include "engine/core/event.h"
#include <optional>
#include <string>
#include <vector>

class DateTime;
struct VipXmlInfo;

enum class Privilege { 无 = 0, 自动战斗 = 1, 扫荡 = 2 };

// Goods of a level's pack.
struct VipAward {
    int itemId = 0, itemCount = 0;

    static std::optional<VipAward> Parse(const std::string &text);   // "1=100"
    static std::vector<VipAward> ParseList(const std::string &text); // between commas
};

// A VIP level. Without a row it is level 0.
struct VipInfo {
    int vipId = 0, totalMoney = 0;
    std::string vipName = "至尊0", describNew = "无", describOld = "无";
    int awardValue = 0;
    std::vector<VipAward> freeAwardList;
    int addEnergyCeiling = 0;
    float expMulitple = 1, coinMulitple = 1;
    int addEnergyTimes = 1, addPvpTimes = 0, addCoinExchangeTimes = 0, addSkinRefreshTimes = 0;
    Privilege addPrivilege = Privilege::无;
    int headBox = 0, giftValue = 0, giftPrice = 0;
    std::string giftDiscount = "无";
    std::vector<VipAward> vipGiftList;
    int addTownTimes = 0, addBigboss = 0;

    VipInfo() = default;
    explicit VipInfo(const VipXmlInfo &row);
};

// The perks in force: the numbers of the player's level, and the privileges of all levels up to it.
struct VipBouns {
    int addEnergyCeiling = 0;
    float expMulitple = 0, coinMulitple = 0;
    int addEnergyTimes = 0, addPvpTimes = 0, addCoinExchangeTimes = 0;
    bool autoFight = false, sweeping = false;
    int addTownTimes = 0, addBigboss = 0;
};

// The VIP level, which rises with all that the player has ever paid. Both lie in the profile.
struct VipTowerSys {
    static constexpr int MAX_VIP_LEVEL = 12;

    static int VipLevel();
    static int TotalPay();
    static const std::vector<VipInfo> &VipList(); // from level 1
    static const VipInfo &GetVipInfo(int ID);
    static const VipInfo &GetCurrentVipInfo() { return GetVipInfo(VipLevel()); }
    static VipBouns GetVipBouns();
    static int goldOfFight(int paid,
                           int coins = 0);     // the level adds to what the stage pays, not to found coins
    static int LevelWith(Privilege privilege); // the first that has it

    static void OnPaySuccess(int localDelta);
    static bool CheckUpgrade(); // level by level; false when the highest was reached before
    static bool VipUpgrade(int deltaVip);
    static void VipUpgradeToLevel(int toLevel); // also down, but not from the highest
    static void ForceVipLevel(int level) { VipUpgradeToLevel(level); }

    static Event<> upgrading;         // while the old level still holds: today's tries are counted by it
    static Event<> OnVipUpgradeEvent; // once for each level gained

    static void GetTotalPriceFormServer(DateTime startTime, DateTime endTime,
                                        std::function<void(const std::string &)> action);
};

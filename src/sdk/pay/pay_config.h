#pragma once
#include "engine/core/fields.h"
#include <optional>
#include <string>
#include <vector>

// What can be bought for real money, and what it costs.
struct LChargeItem {
    int cId = 0;
    float money = 0;
    std::string desc;       // the key of its title
    bool isGift = false;    // a gift pack
    std::string param;      // passed on to the month-gift offer
    bool skipMonth = false; // never offer the month gift before it
    std::string once; // of what is sold only once, or once a day: charges that share it stand for the same

    FIELDS(cId, money, desc, isGift, param, skipMonth, once)
};

enum class DealPayReason { 升级 = 0, 购买 = 1, 一键满级 = 2 };

struct LPayRewardInfo {
    enum Type { AddItems = 1, UpgradeItem = 2, StorePreference = 3 };

    int type = -1;
    int itemId = -1;
    int count = -1;
    std::string key, value; // of a preference

    static std::optional<LPayRewardInfo> Parse(const std::string &data); // "type$item$count$key$value"
};

struct LPayMaterial {
    int itemId = 0, count = 0;
};

// One way to buy goods: a count bought, or a level reached, and its price.
struct LPayItem {
    int id = -2;
    int isBuy = 0; // a DealPayReason
    int count = 0;
    int priceInCoin = 0;
    int priceInDiamond = 0;
    std::vector<LPayMaterial> priceInFragments;
    float priceInRMB = -1;
    int priceInLess = 0; // shown in brackets behind the price
    int chargeId = 0;    // below 1: not for money
    std::string giveReward;

    std::vector<LPayRewardInfo> GetRewards() const;
    void GiveReward() const;
};

// All ways to buy one item.
struct LPayConfigItem {
    int itemId = 0;
    std::string content;

    FIELDS(itemId, content)

    std::vector<LPayItem> parseContent() const; // by kind, then by count
};

class LPaymentConfigManager {
public:
    static constexpr const char *CFG_NAME = "payConfig";

    // Reads the configuration of this channel, or the common one.
    static void Initialize();
    static bool read(const std::string &xml); // adds to what is there; false when it is no pay configuration

    static const LChargeItem *GetCharge(int chargeId); // none when it is not configured
    static const LPayConfigItem *GetPayConfig(int itemId);
    // The smallest offer that holds at least `count`, or exactly as many with forceMath. Of the two
    // currencies the largest pack, when none is large enough.
    static std::optional<LPayItem> GetPayConfigItem(int itemId, int count, DealPayReason reason,
                                                    bool forceMath = false);
    static std::optional<LPayItem> GetPayConfigItemByChargeId(int chargeId);
};

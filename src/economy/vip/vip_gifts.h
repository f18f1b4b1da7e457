// What a VIP level lets the player take or buy.
#pragma once
#include "economy/vip/vip_tower_sys.h"
#include "inventory/goods_info.h"

struct VipPrivilegeSaveRecord {
    std::vector<int> gotFree, gotGift; // from level 1; empty while nothing is stored

    static std::optional<VipPrivilegeSaveRecord> Parse(const std::string &text);
    std::string ToString() const;
};

// Each level has a free pack and one for diamonds, both once. The window of privileges inherits this.
struct VipPacks {
    static constexpr const char *SAVE_VIP_DATA = "8";

    // What came of a pack. Heroes are shown apart.
    struct Taken {
        std::vector<GoodsInfo> goods;
        std::vector<int> heroes;
    };
    static std::optional<Taken> takeFreePack(int vipLevel); // none: not reached, or taken before
    static std::optional<Taken> buyPack(int vipLevel);      // or not paid

    static bool freePackWaits(int fromLevel, int toLevel);
    static bool HaveNotGot() { return freePackWaits(1, VipTowerSys::MAX_VIP_LEVEL); }
    static bool IsGotFreeAward(int vipLevel);
    static bool IsBuyPrivilegeGift(int vipLevel);
    static void SaveGotFreeAward(int vipLevel);
    static void SaveBuyGift(int vipLevel);

    static std::vector<GoodsInfo> goodsOf(const std::vector<VipAward> &awards);
    static std::vector<GoodsInfo> goodsToCome(const std::vector<VipAward> &awards); // to who has what he has

private:
    static Taken SetAward(const std::vector<VipAward> &awards);
};

// Diamonds for a drawn amount of gold, a few times a day. The window of charges inherits this.
struct CoinExchange {
    static constexpr const char *SAVE_TODAY_REMAIN_TIME = "exchange";
    static constexpr int BASE_COIN_NUM = 60000, diamondPrice = 100;
    static constexpr int probRandom[] = {50, 30, 20}; // of up to three, four and five times the base

    static int remainExchangeTimes();
    static void exchange();
    static int CalculateCoinNum();
    static void ClearData();                              // a new day
    static void AddExchangeRemainTimes() { ClearData(); } // a new level
};

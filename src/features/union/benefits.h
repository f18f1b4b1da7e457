// What a member gets from the union: tasks, its shop and red packets. Their windows inherit these.
#pragma once
#include "data/tables/rows/union.h"
#include "engine/text/dates.h"
#include "features/daily/achievements/deeds.h"
#include "features/union/membership.h"
#include "inventory/goods_info.h"
#include <span>

struct UnionTasks {
    enum Task { Visit, Story, Arena, Purchase, GoldGift, DiamondGift };
    struct Kind {
        const char *picture; // a sign
        // Of what is done outside the union: where, and how often in a day.
        PanelName way = PanelName::Null;
        Deed::Kind deed = {};
        int times = 0;
    };
    static std::span<const Kind> kinds(); // a row for each of GroupTask.xml

    static constexpr int contributionItem = 501, fundsItem = 502;
    static constexpr const char *FinishUnionTaskNum = "funiontasks", *GetUnionTaskReward = "getureward",
                                *GetContribution = "getcon", *getProgressReward = "getprorew";

    static void noteDeeds(); // the visit, and what was done elsewhere today
    static bool isClaimable(int task);
    static bool isExhausted(int task);
    static void donate(int task);
    static void claim(int task);
    static int DonateDiamondNum(); // spare
    static void settleGifts();     // those that the union may not have got

    static int contributionToday();
    static bool isTierReached(int tier);
    static bool isTierTaken(int tier);
    static void takeTier(int tier);
    static bool hasAnythingToCollect();

    static void ClearData(); // a new day
    static void ResetTime() { ClearData(); }
};

// The save alone knows what is left to buy. `UnionSale` has the prices.
struct UnionShop {
    enum Type { WeeklyGift, Fixed, Drawn };
    using Goods = std::vector<GroupShop>;
    static constexpr const char *litmitPurchaseData = "40", *litmitgiftpurchaseNum = "41",
                                *RefreshBigGift = "refrgift";

    static void beginVisit();                                   // Monday's first brings a new gift
    static float GoodDiscount();                                // by the union's discount
    static bool canSaveMore() { return GoodDiscount() > 0.5f; } // a gift takes off 5 %, up to half
    static Goods GetDailyGoodsData();
    static GroupShop giftShop();
    static std::vector<GoodsInfo> giftGoods();
    static Goods GetSellShopDataList();
    static Goods FindShopItemsByType(int type);
    static std::optional<GroupShop> FindShopItemByID(int id);
    static bool MaxBuyNum(const GroupShop &record);
    static void RecordyetBuyNum(const GroupShop &record);
    static void buyGift();

    static void ClearData(); // a new day
    static void ResetTime();
};

struct UnionRedPackets {
    static constexpr const char *REDPACKET_RECIVE = "redPacket", *THANK = "thank";

    static std::vector<PackInfo> newestFirst(std::vector<PackInfo> packets);
    static DateTime endOf(const PackInfo &packet);
    static bool isRecivedRedPacket(const PackInfo &packet);
    static bool isRecivedOrGrab(const PackInfo &packet);
    static void grab(const PackInfo &packet, std::function<void(const GetRedPackJson &)> opened);
    static void settleShares(); // those whose answer was lost
    static void thank(const PackInfo &packet, unions::Done delivered);
};

// The gift centre's offers that come anew each day. Their pages inherit these.
#pragma once
#include "economy/offers/offers.h"

// Awards for what was paid today, during the first three days.
struct DayCharging {
    struct Award {
        int needPay, item, count;
    };
    static constexpr Award awardArray[] = {{10, 7, 100},  {20, 4004, 1}, {40, 13, 1},   {60, 200, 50},
                                           {100, 8, 100}, {160, 17, 1},  {360, 24, 100}};

    static int GetRemainMinutes();
    static int isActivityEnd() { return GetRemainMinutes(); } // spare: it has ended at 0 or less
    static bool isReached(int award);
    static bool isClaimed(int award);
    static bool claim(int award);
    static bool CanShowRedpoint();
};

// Four small packs, each once a day. They are counted from 0.
struct SmallCharging {
    static constexpr int itemIds[] = {90048, 90049, 90050, 90051}, vipNeeded[] = {0, 1, 3, 3};

    static Offer offerOf(int pack);
    static bool CheckVIP(int pack);
    static bool isBought(int pack);
    static void buy(int pack);
    static void RecordPayOnPayFailed(int index); // its order may have been lost, and is granted now
    static bool CanShowRedPoint();
};

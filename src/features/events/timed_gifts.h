// The two pages of the welfare centre that reward time.
#pragma once
#include "features/events/common.h"

// Five gifts a day, each after some minutes of play since the one before.
struct OnlineAward {
    static constexpr int GoodsTime[] = {10, 20, 30, 40, 60};
    static constexpr int tiers = int(std::size(GoodsTime));

    std::vector<int> GoodsID, GoodsNum;

    static int nextTier();      // `tiers` when all are claimed
    static float secondsLeft(); // until it is due
    static bool CanShowRedpoint() { return nextTier() < tiers && secondsLeft() < 0; }
    GoodsInfo giftOf(int tier) const; // twice as much for a VIP
    void claim(int tier) const;
};

// A gift at noon, and one in the evening.
struct DayWelfare {
    enum TIME_STATE { 尚未开始活动 = -1, 可以领取, 活动已结束 };

    struct Meal {
        int from, until; // hours
        GoodsInfo gift;
    };
    static Meal mealOf(bool noon) { return noon ? Meal{11, 14, {6, 5, 1}} : Meal{17, 20, {1, 50, 1}}; }

    static TIME_STATE IsRightTime(bool noon);
    static bool isClaimed(bool noon);
    static bool isDue(bool noon) { return !isClaimed(noon) && IsRightTime(noon) == 可以领取; }
    static void claim(bool noon);
    static bool CanShowRedpoint();
};

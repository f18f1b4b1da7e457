// A reward for each day on which the player comes. A day that is missed costs nothing.
#pragma once
#include "features/daily/common/rewards.h"
#include <array>

// Seven fixed rewards for new players. Days are counted from 0.
struct WeekSignIn {
    static constexpr std::array rewardName{6, 5008, 11, 12, 13, 2, 14}, RewardNum{20, 1, 1, 1, 1, 100000, 1};
    static constexpr int days = 7, heroDay = 1, goldDay = 5;

    static int claimedDays();
    static bool HaveRemainSignInAward() { return claimedDays() < days; }
    static bool CheckCanGetAward();
    static bool CanShowRedpoint() { return CheckCanGetAward(); }
    // True when a hero has joined, whom the caller presents.
    static bool claim();
    static bool SetAward(int day);
    static GoodsInfo rewardOf(int day); // as it would come now

    // Where older versions kept it.
    static constexpr const char *SaveSignInKey = "SaveSignInKey",
                                *SaveSignInGetDateKey = "SaveSignInGetDateKey";
    static int GetOldNum();
    static DateTime GetOldDate();
};

// The rows of the login table, anew in each month.
struct MonthSignIn {
    static constexpr int MaxDay = 21;

    static int gotNum(); // in this month
    static bool CheakCanGetAward();
    static bool CanShowRedpoint() { return CheakCanGetAward(); }
    static bool isVipDouble();
    static daily::Goods goodsOfDay(int day, int factor = 1);
    static void claim();           // once a day
    static void claimAfterVideo(); // also when the player has claimed while it was under way

    static int GetOldNum();
    static DateTime GetOldDate();
    static int GetOldMonth();
};

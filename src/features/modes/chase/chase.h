#pragma once
#include "features/results/level_modes.h"

struct BattleHero;
struct BattleTown;
struct BattleTownConfig;

// The chase: a wager, fought with one borrowed hero. The stake is paid when the fight ends; a win returns it
// times the next rate of the level's sequence. Levels count from 0. Both of its windows inherit this.
struct Chase {
    static constexpr int remainTimesToday[] = {3, 4, 4, 4, 5, 5, 5, 6, 6, 6, 8, 8, 10}; // by VIP level
    static constexpr int levels[] = {801, 802, 803, 804, 805};
    static constexpr int fragments = 26;

    static inline int currentSelectLevel = 0;
    static inline bool isFirstWin = false; // the last win was its day's first
    static inline float multi = 0;         // of the last win

    static const BattleTown &townOf(int level);
    static const BattleTownConfig &ratesOf(int level);
    static ItemAmount stakeOf(int level);
    static std::string TypeChange(int type) { return type == Currencies::Diamond ? "钻石" : "金币"; } // spare

    static int GetAllNums();
    static int GetTodayRemainCount();
    static int GetTodayWin(); // 1: a fight was won today
    static const std::vector<int> &GetUsedRoleId();
    static bool isUsed(const BattleHero &hero);
    static void SetUsedId(int roleId);
    static void SetTodayRemainCount(int num); // the tries that are used
    static bool CanShowRedpoint();

    static std::shared_ptr<HeroData> borrow(const BattleHero &hero); // for one fight, and once a day
    static ChaseLevel current();
    static std::vector<GoodsInfo> GetCTDropThings(int level); // the returned stake first
    static void OnSuccess();
    static void OnFail();

    static void ClearData();              // a new day
    static void UpdateRemainTodayCount(); // a new VIP level gives a day without a win back
};

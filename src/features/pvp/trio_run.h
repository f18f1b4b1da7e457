#pragma once
#include "features/pvp/replies.h"
#include "inventory/goods_info.h"

// A day in the arena of three. On weekdays it is a run that ends with the tenth win or the third loss, and
// whose wins open boxes; at the weekend only the wins count, for the ranking.
struct TrioRun {
    static constexpr const char *SAVE_GET_AWARD = "mgad";
    static constexpr int mostWins = 10, mostLosses = 3;

    static inline MyInfo MyRankData;
    static inline int RankCount = 0;

    static bool isOver();
    static constexpr int signOf(int wins) { return (wins >= 2) + (wins >= 4) + (wins >= 7); }

    struct Box {
        int wins;
        std::vector<GoodsInfo> goods;
    };
    static const std::array<Box, 4> &boxes();
    static bool isOpened(size_t box) { return MyRankData.wins >= boxes().at(box).wins; }
    static std::array<int, 4> ReadGet(); // 1 for each that was claimed today
    static void SaveGet(size_t index);
    static bool claim(size_t box); // grants its goods, once
    static void ClearData();
    static void ReadOldData();

    // What the service sends by mail after a weekend, by the tier of the player's rank.
    static std::vector<GoodsInfo> weekendAward(int tier);
};

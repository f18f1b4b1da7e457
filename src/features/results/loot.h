// What a fight leaves behind, mode by mode.
#pragma once
#include "inventory/goods_info.h"
#include <memory>

struct HeroData;
struct MapData;

struct FightLoot {
    std::vector<GoodsInfo> drops;
    std::vector<GoodsInfo> special; // shown apart: the tower's zecters

    // Of stages like the story's
    GoodsInfo firstClear, fragments;    // a count of 0: none
    int fragmentDropsLeft = 0;          // today
    bool IsFirstDropRole = false;       // the first clear gave a hero's fragments
    std::shared_ptr<HeroData> CallRole; // whom the fragments bring nearer; none without any

    // What a video gives once more: the drops, and a single fragment.
    std::vector<GoodsInfo> secondHelping() const;
};

namespace loot {
inline constexpr const char *FristSuccess = "FS"; // with the map's id: its first clear is paid

// With `IsAddData` they roll what the result window will show, and grant it at once. Without, they tell a
// loser what was to be had, and grant nothing.
FightLoot ShowPlotPrice(const MapData &stage, bool IsAddData);
FightLoot ShowPrisonPeice(const MapData &stage, bool IsAddData);
FightLoot ShowPriceTower(const MapData &stage, bool IsAddData);
FightLoot ShowKavroLevelDrop(const MapData &stage, bool IsAddData);
FightLoot ShowDrakmawLevelDrop(const MapData &stage, bool IsAddData);
FightLoot ShowChallengeTower(const MapData &stage, bool IsAddData);
FightLoot ShowSparkReward(const MapData &stage, bool IsAddData);
}

// What a fight leaves behind, mode by mode. `grant...` rolls and pays; `preview...` tells a loser what was to
// be had, and pays nothing.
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

FightLoot grantStage(const MapData &stage);
FightLoot grantPrison(const MapData &stage);
FightLoot grantTower(const MapData &stage);
FightLoot grantLegend(const MapData &stage);
FightLoot grantWorldBoss(const MapData &stage);
FightLoot grantChase(const MapData &stage);
FightLoot grantSpark(const MapData &stage);

FightLoot previewStage(const MapData &stage);
FightLoot previewPrison(const MapData &stage);
FightLoot previewTower(const MapData &stage);
FightLoot previewLegend(const MapData &stage);
}

// What a fight leaves behind, mode by mode. `grant...` rolls and pays; `preview...` tells a loser what was to
// be had, and pays nothing.
#pragma once
#include "inventory/goods_info.h"
#include <memory>

struct HeroData;
struct MapData;

struct Loot {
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

Loot grantStage(const MapData &stage);
Loot grantPrison(const MapData &stage);
Loot grantTower(const MapData &stage);
Loot grantLegend(const MapData &stage);
Loot grantWorldBoss(const MapData &stage);
Loot grantChase(const MapData &stage);
Loot grantSpark(const MapData &stage);

Loot previewStage(const MapData &stage);
Loot previewPrison(const MapData &stage);
Loot previewTower(const MapData &stage);
Loot previewLegend(const MapData &stage);
}

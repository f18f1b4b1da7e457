#pragma once
#include "engine/core/event.h"
#include "inventory/goods_info.h"
#include <vector>

enum class OUTPUTTYPE;
struct MapData;
struct MapDropThings;
struct SparkLevel;

struct SparkDropItem {
    int RewardId = 0, Num = 0;
    bool isFirst = false;
};

// What a won stage leaves behind: rolled, merged with what was picked up, and granted. The hub inherits it.
struct StageDrops {
    using Drops = std::vector<MapDropThings>;

    // Without counts, for those who look ahead.
    static std::vector<GoodsInfo> possibleDrops(const MapData &stage);
    // Rolls, adds what was picked up in the fight, and grants. Only items, equipment and zecters are granted;
    // all else is just shown.
    static std::vector<GoodsInfo> UpdateDropThing(const MapData &stage);
    // Rolls the fragments of the stage's hero, and grants them while it has drops left today, of which they
    // take one. A count of 0: none.
    static GoodsInfo grantFragments(const MapData &stage, OUTPUTTYPE source);
    static Event<int /*map id*/> stageFinished; // achievements and the hero's journey count it

    // First what both lists have, added up; then the rest of what was picked up, then that of the table.
    static Drops AddCheckpointItme(const Drops &SurfaceDropList, const std::vector<GoodsInfo> &GameDropList);
    static Drops TransformGoosInfoToMapDrop(const std::vector<GoodsInfo> &GameDropList);
    static std::vector<GoodsInfo> goodsOf(const Drops &drops);

    // Grants nothing. The spark trial knows whether the stage has given its first gift.
    static std::vector<SparkDropItem> GetSparkDropItem(const SparkLevel &data, bool gaveFirstGift);
};

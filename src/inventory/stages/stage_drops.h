#pragma once
#include "engine/core/event.h"
#include <vector>

struct GoodsInfo;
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

    static Drops possibleDrops(const MapData &stage); // one of each, for those who look ahead
    static Drops rollDrops(const MapData &stage);     // with what was picked up in the fight
    // Items, equipment and zecters; all else is only shown. True when a piece is worth wearing.
    static bool grantDrops(const Drops &drops);
    static bool isDroppedEquipment(int id) { return id >= 6001 && id <= 6068; }
    static Event<int /*map id*/> stageFinished; // achievements and the hero's journey count it

    // First what both lists have, added up; then the rest of what was picked up, then that of the table.
    static Drops AddCheckpointItme(const Drops &SurfaceDropList, const std::vector<GoodsInfo> &GameDropList);
    static Drops TransformGoosInfoToMapDrop(const std::vector<GoodsInfo> &GameDropList);

    // Grants nothing. The spark trial knows whether the stage has given its first gift.
    static std::vector<SparkDropItem> GetSparkDropItem(const SparkLevel &data, bool gaveFirstGift);
};

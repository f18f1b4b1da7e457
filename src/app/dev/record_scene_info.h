#pragma once
#include "engine/core/object.h"

// Keeps the baked light of all that can be seen below `Parent`, for objects that are made while the game
// runs.
class RecordSceneInfo final : public Component {
public:
    std::string Tips = "右键存储场景信息";
    std::vector<int> lightmapIndex; // of each renderer, depth first
    std::vector<Rect> lightmapScaleOffset;
    Ref<Object> Parent;
    FIELDS(Tips, lightmapIndex, lightmapScaleOffset, Parent)

    void RecordInfo();
    void ReadInfo();
    void shown() override { ReadInfo(); }
    OPERATIONS(RecordInfo, ReadInfo)
};

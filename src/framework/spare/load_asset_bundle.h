#pragma once
#include "framework/core/single_mono.h"

class ReducMemory;

// Tries a bundle out: loads it when the scene begins, and lists in the log what it holds.
class LoadAssetBundle final : public SingleMono<LoadAssetBundle> {
public:
    std::string url = "role_prefab"; // the bundle
    std::string assetname = "2";
    Ref<Object> prefab; // the asset, or none when the bundle lacks it

    void firstFrame() override;

    FIELDS(url, assetname)
};

// The lighter versions of an object, for those who put templates together.
class PrefabCompent final : public Component {
public:
    Ref<ReducMemory> reduceMemo;
    std::vector<Ref<Object>> Middle, Low;

    FIELDS(reduceMemo, Middle, Low)
};

#pragma once
#include "framework/core/single_mono.h"
#include <memory>

struct SkinLevelData;

// What a skin adds to the main stats of its hero: a part for its level and a part for its rarity. 0.25 is a
// quarter more.
class SkinDataManager final : public SingleMono<SkinDataManager> {
public:
    float ordinary = 0, excellence = 0.08f, epic = 0.10f, legend = 0.12f; // by rarity

    int getSkinLevel(int skinId) const;
    static int getSkinRarity(int skinId);
    static std::shared_ptr<const SkinLevelData> FindSkin(int skinId, int level);
    static float getSkinValue(int skinId, int level);
    float getSkinRarityValue(int skinId) const;
    float getSkinFulllAttributeBonus(int skinId) const;
    float getSkinFullAttributeBonusWithLevel(int skinId, int level) const;
};

// Splashes on the surfaces around a point.
#pragma once
#include "engine/world/physics.h"
#include "engine/world/renderer.h"

// Coloured ones. The oldest goes when there are too many.
class DecalPainter final : public Component {
public:
    static inline Ref<DecalPainter> Instance; // the latest one
    std::vector<Ref<Object>> PaintDecalPrefabs;
    Ref<Object> DecalsParent;
    float MinScale = 0.75f, MaxScale = 3;
    float SplashRange = 1.5f;
    int PoolSize = 300;

    void Paint(Vec3 location, Color color, int drops, float scaleBonus);
    void PaintDecal(const RayHit &hit, Color color, float scaleBonus);

    void created() override;
    FIELDS(PaintDecalPrefabs, DecalsParent, MinScale, MaxScale, SplashRange, PoolSize)

private:
    std::shared_ptr<Material> tinted(const Material &material, Color color);

    std::vector<std::shared_ptr<Material>> materials; // one for all decals of a name and a colour
    std::vector<Ref<Object>> paintDecals;             // a ring
    size_t currentPoolIndex = 0;
};

// Where the player taps; they go after a while.
class PainterScript final : public Component {
public:
    static inline Ref<PainterScript> Instance; // the latest one
    Ref<Object> PaintPrefab;
    int MinSplashs = 5, MaxSplashs = 15;
    float SplashRange = 2;
    float MinScale = 0.25f, MaxScale = 2.5f;

    void Paint(Vec3 location);

    void created() override;
    void frame() override;
    FIELDS(PaintPrefab, MinSplashs, MaxSplashs, SplashRange, MinScale, MaxScale)
};

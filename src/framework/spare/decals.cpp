/*
 * Casts rays in random directions from a point and sets a copy of a splash template where they hit
 * a surface. Both components share the helpers at the top, and created() makes each reachable
 * through its Instance. They differ in how the copies end: DecalPainter keeps them in a ring and
 * destroys the one it overwrites, while PainterScript gives each a fixed delay when it is made.
 */
#include "framework/spare/decals.h"
#include "engine/core/draws.h"
#include "engine/core/log.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/world/effects.h"

COMPONENT(DecalPainter)
COMPONENT(PainterScript)

template<class Painter> static void takeOver(Painter &painter, bool hasTemplate)
{
    if (Painter::Instance)
        Log::error("More than one Painter has been instanciated in this scene!");
    Painter::Instance = painter;
    if (!hasTemplate)
        Log::error(painter.object().path() + " has no templates of splashes");
}

static Vec3 randomDirection()
{
    // Slices of equal height cover equal areas of a sphere, so a height drawn evenly favours no
    // direction. The length is always one: up 0.6 gives out 0.8.
    const float up = Draws::between(-1, 1), turn = Draws::between(0, 2 * Pi), out = std::sqrt(1 - up * up);
    return {out * std::cos(turn), up, out * std::sin(turn)};
}

// The way out of the surface that a ray has hit.
static Vec3 normalAt(const RayHit &hit)
{
    return normalized(wayOut({hit.point, {}, {}, 0.01f}, hit.collider->shape()));
}

// Flat on the surface, turned and scaled by chance.
static Object &splash(const Object &pattern, const RayHit &hit, float minScale, float maxScale)
{
    Object &made = pattern.copy();
    const Vec3 normal = normalAt(hit);
    const float scale = Draws::between(minScale, maxScale);
    made.setPosition(hit.point);
    // The right factor applies first and faces the copy into the surface; the turn about the
    // normal then leaves that facing alone.
    made.setRotation(Quat::around(normal, float(Draws::below(0, 359))) * Quat::look(-normal));
    made.setLocalScale(made.localScale() * Vec3(scale, scale, 1));
    made.setActive(true);
    return made;
}

// --- Coloured

void DecalPainter::created()
{
    takeOver(*this, !PaintDecalPrefabs.empty());
}

// Only hits use up drops, so three drops cast at most 30 rays and stop at the third hit.
void DecalPainter::Paint(Vec3 location, Color color, int drops, float scaleBonus)
{
    // With nothing near, most rays miss.
    for (int rays = drops * 10; drops > 0 && rays > 0; --rays) {
        Vec3 direction = object().rotation() * (randomDirection() * SplashRange);
        if (direction.z < 0)
            direction.z = Draws::unit();
        if (const RayHit hit = Physics::cast({location, normalized(direction)}, SplashRange)) {
            PaintDecal(hit, color, scaleBonus);
            --drops;
        }
    }
}

std::shared_ptr<Material> DecalPainter::tinted(const Material &material, Color color)
{
    for (const auto &known : materials)
        if (known->name == material.name && known->color == color)
            return known;
    materials.push_back(std::make_shared<Material>(material));
    materials.back()->color = color;
    return materials.back();
}

void DecalPainter::PaintDecal(const RayHit &hit, Color color, float scaleBonus)
{
    // A ring without slots would leave nothing to index below and a remainder by zero at the end.
    if (PaintDecalPrefabs.empty() || PoolSize < 1)
        return;
    const Ref<Object> &pattern = PaintDecalPrefabs[size_t(Draws::below(0, int(PaintDecalPrefabs.size())))];
    Object &decal = splash(*pattern, hit, MinScale * scaleBonus, MaxScale * scaleBonus);
    if (const auto flat = decal.get<Decal>())
        flat->sharedMaterial = tinted(flat->material, color);
    else if (const auto renderer = decal.get<Renderer>())
        renderer->material.color = color;
    decal.setParent(DecalsParent.get(), true);
    paintDecals.resize(size_t(PoolSize));
    // Once the ring is full this slot holds the oldest decal: with 300 slots, the 301st call
    // replaces the first.
    Ref<Object> &slot = paintDecals[currentPoolIndex];
    if (slot)
        slot->destroy();
    slot = decal;
    currentPoolIndex = (currentPoolIndex + 1) % paintDecals.size();
}

// --- Under the finger

void PainterScript::created()
{
    takeOver(*this, bool(PaintPrefab));
}

void PainterScript::frame()
{
    const Camera *camera = Camera::main();
    if (!camera || !EventSystem::wentDown())
        return;
    // Starting a quarter of the range off the surface, 0.5 for a range of 2, lets the rays reach
    // the tapped surface as well as those around it.
    if (const RayHit hit = Physics::cast(camera->ray(Canvas::toScreen(EventSystem::position()))))
        Paint(hit.point + normalAt(hit) * (SplashRange * 0.25f));
}

void PainterScript::Paint(Vec3 location)
{
    if (!PaintPrefab)
        return;
    for (int rays = Draws::below(MinSplashs, MaxSplashs) + 2; rays > 0; --rays)
        if (const RayHit hit =
                Physics::cast({location, object().rotation() * randomDirection()}, SplashRange))
            splash(*PaintPrefab, hit, MinScale, MaxScale).destroyAfter(25);
}

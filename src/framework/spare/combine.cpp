/*
 * Gathers the solids and figures below an object into one renderer that draws them in their place.
 * The parts are deactivated but kept, since the whole still calls show on each of them.
 */
#include "framework/spare/combine.h"
#include "engine/world/figure.h"

COMPONENT(CombinedRenderer)
COMPONENT(CombineMesh)
COMPONENT(SceneCombine)
COMPONENT(StaticCombine)

void CombinedRenderer::show(Sight &sight, const Place &toEye) const
{
    for (const Ref<Renderer> &part : parts)
        if (part)
            part->show(sight, toEye);
}

// Effects move by themselves and stay as they are.
static bool isPart(const Renderer &renderer)
{
    return dynamic_cast<const Solid *>(&renderer) || dynamic_cast<const Figure *>(&renderer);
}

static CombinedRenderer &combine(Object &object)
{
    const std::vector<Renderer *> parts = object.getAllBelow<Renderer>();
    auto &whole = object.getOrAdd<CombinedRenderer>();
    // Renderers on the object itself are left out, as deactivating their object would hide the
    // whole too.
    for (Renderer *part : parts)
        if (isPart(*part) && &part->object() != &object) {
            part->object().setActive(false);
            whole.parts.emplace_back(part);
        }
    return whole;
}

void CombineMesh::shown()
{
    // Showing the object again must not collect its parts a second time.
    if (std::exchange(haveCombine, true))
        return;
    const CombinedRenderer &whole = combine(object());
    if (isSame)
        for (const Ref<Renderer> &part : whole.parts)
            part->material = whole.parts.front()->material;
}

void SceneCombine::shown()
{
    combine(object());
}

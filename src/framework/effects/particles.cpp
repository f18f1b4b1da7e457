/*
 * Scrolls a texture by adding to its offset in every frame, and destroys the whole object of an
 * effect when it is shown at low quality.
 */
#include "framework/effects/particles.h"
#include "engine/core/time.h"
#include "framework/battle/game_manager.h"

COMPONENT(ChangeMaterialOffest)
COMPONENT(DestroyEffect)

// --- Textures

void ChangeMaterialOffest::frame()
{
    const Ref<Renderer> renderer = get<Renderer>();
    V2 += Vec2{x, y} * Time::delta;
    renderer->material.offset = V2;
}

// --- Effects of animations

void DestroyEffect::shown()
{
    if (GameManager::Instance().Quilty == GameQuilty::Low)
        object().destroy();
}

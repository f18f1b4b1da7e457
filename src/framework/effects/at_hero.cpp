/*
 * Fits effects to the hero whom the player controls. The mirrored ones look at the hero just when
 * they are shown, so a later turn of the hero leaves them as they are, while the line is laid anew
 * in every frame.
 */
#include "framework/effects/at_hero.h"
#include "engine/world/effects.h"
#include "framework/battle/game_manager.h"

COMPONENT(ParticleMirror)
COMPONENT(ParticleScaling)
COMPONENT(Line)

// The class of the hero lies higher: here it is a component like any other.
static const Object *hero()
{
    const auto *player = static_cast<Component *>(FightState::curPlayer.target());
    return player ? &player->object() : nullptr;
}

// Who looks exactly sideways looks back.
static bool looksAhead(const Object &hero)
{
    return hero.forward().z > 1e-6f;
}

void ParticleMirror::shown()
{
    if (!hero())
        return;
    const bool isAhead = looksAhead(*hero());
    object().setLocalPosition(isAhead ? origanlPt : leftPt);
    object().setLocalRotation(Quat::euler(isAhead ? origanlAngle : leftAngle));
}

void ParticleScaling::shown()
{
    if (hero())
        object().setLocalScale({looksAhead(*hero()) ? 1.f : -1.f, 1, 1});
}

void Line::frame()
{
    if (!hero())
        return;
    const Vec3 from = hero()->position(), to = object().position(), chest = Vec3::Up * 2;
    const Ref<LineRenderer> line = get<LineRenderer>();
    line->points = {from + chest, to + chest};
    // The member hides the function of the same name, hence the leading colons. With a distance of
    // 2, a gap of 6 lays the texture three times.
    line->material.tiling = {::distance(from, to) / distance, 1};
}

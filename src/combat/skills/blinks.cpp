#include "combat/skills/blinks.h"

#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"

COMPONENT(MorgathRushAtkSkill)
COMPONENT(MorgathTeleportSkill)

// A world boss has no far side to stand on.
static bool isWorldBossFight()
{
    return combat::isLevel(LevelType::WorldBoss);
}

namespace combat {

void Blink::shown()
{
    showCout = 0;
    if (begin())
        target = caster->Target;
}

bool Blink::passMark()
{
    if (showCout == meshChange.size() || castTime() <= meshChange[showCout])
        return false;
    ++showCout;
    showBody(!isGone());
    return true;
}

void Blink::jumpTo(Vec3 point)
{
    caster->object().setPosition(point);
    face(caster->object(), target->position());
}

void Blink::showBody(bool shown) const
{
    const bool isWhole = caster && ski.empty() && mesh.empty();
    for (const auto *parts : {isWhole ? &caster->ski : &ski, &mesh})
        for (const Ref<Renderer> &part : *parts)
            if (part)
                part->setEnabled(shown);
}

} // namespace combat

void MorgathRushAtkSkill::frame()
{
    if (!isCasting() || isCutShort())
        return;
    if (!target) {
        combat::setActive(effectdis, true);
        return endSkill();
    }
    if (!passMark())
        return;
    combat::setActive(effectdis, !isGone());
    if (isGone())
        jumpTo(farSide());
}

Vec3 MorgathRushAtkSkill::farSide() const
{
    const Vec3 here = caster->position(), there = target->position();
    if (isWorldBossFight())
        return here;
    const Vec3 beyond = caster->isHero() ? there + normalized(there - here) * length : mirrored();
    if (!combat::wallAhead(beyond + Vec3::Up, combat::flat(here - there), distance(beyond, here) / 2) &&
        !combat::wallAhead(there + Vec3::Up, combat::flat(beyond - there), distance(there, beyond)))
        return beyond;
    MDebug::Log("hit collider");
    return here;
}

void MorgathTeleportSkill::shown()
{
    Blink::shown();
    tick = 0;
}

void MorgathTeleportSkill::frame()
{
    if (!combat::runsOrLeaves(object()) || !caster || isCutShort())
        return;
    if (!target)
        return endSkill();

    if (passMark()) {
        if (isGone())
            jumpTo(farSide());
        else if (caster->isHero() && !animationStop.empty())
            tick = animationStop[std::min(showCout, animationStop.size()) - 1];
    }
    // Each frame, since the cast sets its pace each frame too.
    if (tick > 0) {
        tick -= Time::delta;
        caster->animator->speed = tick > 0 ? 0 : 1;
    }
}

Vec3 MorgathTeleportSkill::farSide() const
{
    const Vec3 here = caster->position(), way = mirrored() - here;
    const bool stays = (caster->isHero() && isWorldBossFight()) ||
                       combat::wallAhead(here + Vec3::Up * 0.5f, way, way.length());
    return stays ? here : mirrored();
}

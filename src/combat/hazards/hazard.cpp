/*
 * Gives hazards one way to hit a hero without naming a striker, and two ways to find him: as the
 * one under control, or through a collider.
 */
#include "combat/hazards/hazard.h"

#include "combat/core/actors/player.h"
#include "combat/core/scene/player_manager.h"
#include "engine/world/collider.h"

namespace combat {

void harm(RoleBase &hero, float damage, HurtType hurt, Vec3 force)
{
    strike(hero, {.force = force, .hurtType = hurt, .damage = damage}, nullptr);
}

RoleBase *controlledHero()
{
    return PlayerManager::curPlayer.get();
}

RoleBase *heroOf(const Collider &body)
{
    Player *hero = body.get<Player>();
    return hero;
}

} // namespace combat

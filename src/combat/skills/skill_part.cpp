#include "combat/skills/skill_part.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/targets.h"
#include "combat/core/scene/camera_manager.h"
#include "engine/world/physics.h"

namespace combat {

bool SkillPart::begin()
{
    caster = nullptr;
    if (isRunning())
        caster = object().getAbove<Fighter>();
    return bool(caster);
}

// The fallen stay down, and a hero who has won keeps the pose.
void SkillPart::endSkill()
{
    Player *hero = caster->as<Player>();
    if (hero && hero->isAssistant)
        hero->dismissAssistant();
    else if (!caster->isDead && !(hero && gameState() == GameState::Win))
        caster->react(Reaction::Idle);
    end();
}

bool SkillPart::isCasting() const
{
    return caster && isRunning();
}

bool SkillPart::isCutShort()
{
    const bool isOver = caster->isDead || caster->isStunned() || caster->isHeldStill() || caster->fearstime;
    if (isOver)
        end();
    return isOver;
}

void SkillPart::passThroughOthers(bool passes)
{
    if (!passes && caster->isDead && !caster->isHero())
        return; // a fallen enemy is in nobody's way
    caster->object().layer = passes ? Layer::Passing : caster->isHero() ? Layer::Player : Layer::Enemy;
}

AttackParam StrikingPart::skillHit(Vec3 force) const
{
    const Skill &skill = caster->currentSkill();
    return {.force = force, .hurtType = skill.hurtType, .damage = skill.damage};
}

void StrikingPart::hit(RoleBase &target, const AttackParam &with) const
{
    strike(target, with, caster.get(), caster->currentSkill().HurtEffect);
}

void StrikingPart::shakeForPlayer() const
{
    if (CameraManager *camera = CameraManager::getInstance(); camera && caster->isControlled())
        camera->Shark(duration, sharkVec, sharkcout);
}

void playEffects(const EffectPoint &point, Object &fallback)
{
    for (const Effect &effect : point.effectIns)
        spawnEffect(effect, fallback);
    setActive(point.effectShow, true);
    setActive(point.disapear, false);
}

float recordedDistance(RoleBase &actor, RoleBase &foe)
{
    RoleBase &hero = actor.isHero() ? actor : foe, &other = actor.isHero() ? foe : actor;
    const Enemy *enemy = other.as<Enemy>();
    return enemy ? enemy->distanceToRole.to(hero.as<Player>()) : HeroDistances::OutOfReach;
}

bool wallAhead(Vec3 from, Vec3 direction, float length)
{
    direction = normalized(direction);
    return direction != Vec3{} && Physics::cast({from, direction}, length, 1 << Layer::OnlyWall);
}

} // namespace combat

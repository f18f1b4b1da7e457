#include "combat/skills/strikes.h"

#include "combat/core/rules/fight.h"
#include "combat/core/rules/targets.h"
#include "engine/core/time.h"
#include "engine/world/navigation.h"

COMPONENT(PlayerSkillTrgDamage)
COMPONENT(RandomTargetSkill)
COMPONENT(CreatEffect)
COMPONENT(AreaDamage)

// --- By touch

void PlayerSkillTrgDamage::shown()
{
    if (!begin())
        return;
    passThroughOthers(true);
    if (!caster->isHero() && caster->obstacle)
        caster->obstacle->setEnabled(false);
}

void PlayerSkillTrgDamage::hidden()
{
    if (caster)
        passThroughOthers(false);
}

void PlayerSkillTrgDamage::triggerEntered(Collider &other)
{
    if (!isShown() || !caster || other.object().tag != (caster->isHero() ? "Enemy" : "Player"))
        return;
    if (Fighter *foe = other.get<Fighter>())
        hit(*foe, skillHit());
    if (isShark)
        shakeForPlayer();
}

// --- By chance

void RandomTargetSkill::shown()
{
    if (!begin())
        return;
    attackparam = skillHit();
    strikes = 0;
    removetargets.clear();
    findTargets();
}

// A hero reaches what lies in the skill's cone, an enemy all around.
void RandomTargetSkill::findTargets()
{
    const Skill &skill = caster->currentSkill();
    targets.clear();
    for (RoleBase &foe : combat::Targets(combat::foesOf(*caster)))
        if (combat::recordedDistance(*caster, foe) < skill.damageR &&
            (!caster->isHero() || combat::angleTo(*caster, foe.position()) < skill.damageAngle))
            targets.push_back(foe);
}

void RandomTargetSkill::frame()
{
    if (!isCasting() || isCutShort())
        return;
    if (strikes == damagePoint.size() || castTime() <= damagePoint[strikes])
        return;
    ++strikes;
    std::erase(targets, nullptr);
    std::erase(removetargets, nullptr);
    if (isRandoomPt)
        strikeAroundPoint();
    else if (caster->isHero())
        strikeAsHero();
    else
        strikeAsEnemy();
}

void RandomTargetSkill::strikeAroundPoint()
{
    if (randomPoints.empty())
        return;
    const Vec3 point = combat::drawOne(randomPoints)->position();
    combat::dyedBy(object(), combat::spawn(effect, point));
    for (RoleBase &foe : combat::Targets(combat::foesOf(*caster), point, RandomRadius)) {
        hit(foe, attackparam);
        shakeForPlayer();
    }
}

RandomTargetSkill::Actors::iterator RandomTargetSkill::strikeOneOf(Actors &actors)
{
    const auto chosen = actors.begin() + ptrdiff_t(combat::drawPlace(actors));
    RoleBase &foe = **chosen;
    combat::dyedBy(object(), combat::spawn(effect, foe.position()));
    if (foe.isShown())
        hit(foe, attackparam);
    shakeForPlayer();
    return chosen;
}

// The hero's own target is kept out of a refill, and takes a second hit now and then instead.
void RandomTargetSkill::strikeAsHero()
{
    const Ref<RoleBase> &own = caster->Target;
    if (targets.empty()) {
        findTargets();
        std::erase(targets, own);
        if (own && own->as<Fighter>())
            removetargets.push_back(own);
    }
    if (!targets.empty()) {
        const auto struck = strikeOneOf(targets);
        removetargets.push_back(*struck);
        targets.erase(struck);
        if (!combat::chance(61) && own && own->isShown() && own->roleInfo->roleType != EnumRoleType::Box)
            hit(*own, attackparam);
    } else if (!removetargets.empty()) {
        removetargets.erase(strikeOneOf(removetargets));
    }
}

void RandomTargetSkill::strikeAsEnemy()
{
    if (!targets.empty()) {
        const auto struck = strikeOneOf(targets);
        removetargets.push_back(*struck);
        targets.erase(struck);
    } else if (!removetargets.empty()) {
        strikeOneOf(removetargets);
    }
}

// --- Without a hit

void CreatEffect::shown()
{
    if (!animator)
        animator = object().getBelow<Animator>(true);
    cureffects.refill(effects);
    curmovePoints.refill(movePoints);
    Speed = 0;
}

void CreatEffect::frame()
{
    const float time = animator->current().time;
    cureffects.play(time, [&](const EffectPoint &point) { combat::playEffects(point, object()); });
    curmovePoints.play(time, [&](const MovePoint &point) { Speed = point.force.z; });
    if (Speed > 0)
        combat::moveForward(object(), Speed * Time::delta);
}

void AreaDamage::firstFrame()
{
    damagePoint = (point ? *point : object()).position();
    temptime = Framerate;
    if (begin())
        damage = int(caster->currentSkill().damage);
}

void AreaDamage::frame()
{
    temptime = temptime > 0 ? -Framerate : temptime + Time::delta;
}

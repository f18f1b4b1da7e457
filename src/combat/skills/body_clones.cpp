#include "combat/skills/body_clones.h"

#include "combat/core/rules/archer_bullet.h"
#include "combat/core/rules/fight.h"
#include "combat/skills/skill_part.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"

COMPONENT(BodyClone)
COMPONENT(FLCloneer)
COMPONENT(MorGathBodyClone)
COMPONENT(NormalClone)
COMPONENT(HideBodySki)

void BodyClone::Init(RoleBase &_parent)
{
    parent = _parent;
    const Skill &skill = parent->currentSkill();
    hurteffect = skill.HurtEffect;
    attackparams = {
        .force = {}, .hurtType = HurtType::None, .damage = skill.damage * skill.HurtRateAdd / 100};
}

void BodyClone::created()
{
    if (!animator)
        animator = object().getBelow<Animator>(true);
}

void BodyClone::shown()
{
    target = nullptr;
    tempidle = 0;
    isattack = false;
    effectPoints.refill(effectPointList);
    damagePts.refill(damagePoints);
}

bool BodyClone::fights()
{
    if (!combat::runsOrLeaves(object()))
        return false;
    if (!parent || parent->isDead)
        object().setActive(false);
    return isShown();
}

void BodyClone::playEffects(combat::Loops loops)
{
    effectPoints.play(animator->current().time, loops,
                      [&](const EffectPoint &point) { combat::playEffects(point, object()); });
}

void BodyClone::fire(const AnimaPoint &point, const std::function<void(ArcherBullet &)> &arm) const
{
    const auto fireFrom = [&](const Object &place) {
        Object *shot = combat::spawn(point.bulletName, point.bullet, place.position(), place.rotation());
        if (ArcherBullet *projectile = ArcherBullet::of(shot))
            arm(*projectile);
    };
    if (point.firePoint.empty())
        fireFrom(object());
    for (const Ref<Object> &place : point.firePoint)
        fireFrom(*place);
}

// --- The shooter

void BodyClone::frame()
{
    if (!fights() || !keepsTarget())
        return;
    if (tempidle >= 0) {
        tempidle -= Time::delta;
    } else if (animator->current().is("Attack")) {
        attack();
    } else {
        effectPoints.refill(effectPointList);
        animator->play("Attack");
        object().setRotation(Quat::look(target->position() - position()));
    }
}

// A frame in which it has to look for one goes by without an attack.
bool BodyClone::keepsTarget()
{
    if (target && target->isShown() && !target->isDead &&
        distance(target->position(), position()) < attackRadius)
        return true;
    for (RoleBase &foe : combat::Targets(combat::foesOf(*parent), position(), attackRadius))
        target = foe;
    return false;
}

void BodyClone::attack()
{
    playEffects();
    const float time = animator->current().time;
    if (time > attackPoint && !std::exchange(isattack, true))
        shoot();
    if (time > 1) {
        animator->play("Idle");
        isattack = false;
        tempidle = idleTime;
    }
}

// An enemy's clone shoots with the full damage of whatever its caster is casting.
void BodyClone::shoot() const
{
    const Object &muzzle = firePoint ? *firePoint : object();
    ArcherBullet *shot = ArcherBullet::of(combat::spawn(bullet, muzzle.position(), muzzle.rotation()));
    if (!shot)
        return;
    if (parent->isHero()) {
        shot->BulletInit(attackparams, parent.get(), hurteffect, {}, nullptr);
        shot->isShark = false;
    } else {
        const Skill &skill = parent->currentSkill();
        const AttackParam hit{.force = {}, .hurtType = skill.hurtType, .damage = skill.damage};
        shot->BulletInit(hit, parent.get(), skill.HurtEffect, {}, nullptr);
    }
}

// --- Its kin

void FLCloneer::frame()
{
    if (!fights())
        return;
    playEffects();
    damagePts.play(animator->current().time, [&](const AnimaPoint &point) {
        if (!point.isAncher)
            return;
        attackparams.force = point.force;
        const Skill &skill = parent->currentSkill();
        fire(point, [&](ArcherBullet &shot) {
            shot.BulletInit(attackparams, parent.get(), skill.HurtEffect, skill.condition, parent->data,
                            point.NoDamage);
        });
    });
}

void MorGathBodyClone::frame()
{
    if (combat::runsOrLeaves(object()) && parent && parent->Target)
        object().setRotation(Quat::look(parent->Target->position() - position()));
}

void NormalClone::shown()
{
    curskill = 0;
    state.clear(); // it begins with its first frame, when its animator is shown too
}

bool NormalClone::hasSeries() const
{
    return skills[curskill].haveMultiAimationName && !skills[curskill].SkillAniamtions.empty();
}

const combat::Points &NormalClone::points()
{
    if (hasSeries())
        return skill().SkillAniamtions[skill().curMultiAnima];
    return skill();
}

void NormalClone::beginAnimation()
{
    state = "Skill" + std::to_string(curskill);
    if (hasSeries()) {
        state += "-" + std::to_string(skill().curMultiAnima);
        skill().isLoop = skill().SkillAniamtions[skill().curMultiAnima].isLoop;
    }
    animator->play(state);
    const int times = skill().isLoop ? int(points().animaEnd) : 1;
    if (skill().isLoop)
        MDebug::Log(times);
    effectPoints.refill(points().effectPoints, times);
    damagePts.refill(points().damagePoints, times);
}

void NormalClone::frame()
{
    if (skills.empty() || !parent)
        return;
    if (state.empty()) {
        for (Skill &each : skills)
            each.curMultiAnima = 0;
        beginAnimation();
    }
    const Animator::Now &now = animator->current();
    const combat::Points &due = points();
    const auto loops = [&](size_t count) { return combat::Loops{due.animaEnd, skill().isLoop ? count : 0}; };
    if (now.is(state)) {
        playEffects(loops(due.effectPoints.size()));
        damagePts.play(now.time, loops(due.damagePoints.size()),
                       [&](const AnimaPoint &point) { fireDamage(point); });
    }
    if (now.time > due.animaEnd)
        goOn();
}

// After the last animation it stays as it is.
void NormalClone::goOn()
{
    if (hasSeries() && skill().curMultiAnima + 1 < int(skill().SkillAniamtions.size()))
        ++skill().curMultiAnima;
    else if (curskill + 1 < skills.size())
        ++curskill;
    else
        return;
    beginAnimation();
}

void NormalClone::fireDamage(const AnimaPoint &point)
{
    const auto arm = [&](ArcherBullet &shot) {
        if (point.isDelay)
            shot.delay = point.delayTime;
        shot.BulletInit(attackparams, parent.get(), skill().HurtEffect, {}, nullptr);
    };
    if (!point.isAncher) {
        strikeAround(parent->isHero() ? combat::Group::Enemies : combat::Group::Heroes);
        if (parent->isHero())
            strikeAround(combat::Group::Nonlivings);
    } else if (!point.isFaceToTarget) {
        fire(point, arm);
    } else if (point.isMultiTarget) {
        const combat::Targets enemies(combat::Group::Enemies, position(), float(point.MaxTargetRadius));
        for (int i = 0; i < std::min(enemies.size(), point.MaxBulletCount); ++i)
            fire(point, [&](ArcherBullet &shot) {
                arm(shot);
                shot.object().setRotation(
                    Quat::look(enemies[i].bodyCenter().position() - shot.object().position()));
            });
    }
}

void NormalClone::strikeAround(combat::Group group)
{
    for (RoleBase &foe : combat::Targets(group, position(), skill().damageR))
        if (angleBetween(object().forward(), foe.position() - position()) < skill().damageAngle)
            combat::strike(foe, attackparams, parent.get(), skill().HurtEffect);
}

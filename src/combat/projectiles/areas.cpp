/*
 * Runs the projectiles that work on an area, on one victim or through other projectiles: vortex,
 * bomb, random blasts, damage over time and emitter. Most reset their clocks in shown(), so that
 * an object can be used again, and advance them in frame(). Hits go out through strike() or
 * hitWithin(), while the emitter passes its own hit data on to what it fires. For vortex and bomb,
 * hidden() is part of the effect: one lets its victims go there, the other explodes.
 */
#include "combat/projectiles/areas.h"
#include "combat/core/rules/fight.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"

using namespace combat;

COMPONENT(AdSorpSkill)
COMPONENT(BombSkill)
COMPONENT(RandomBoom)
COMPONENT(KeepDamageBullet)
COMPONENT(LoopBullet)
COMPONENT(OutbodyBullet)

// --- The vortex

void AdSorpSkill::shown()
{
    if (!isRunning())
        return;
    temptime = addforceTime;
    curstop = 0;
    nextStrike = 0;
    // A vortex that is part of its owner finds him among the objects above it, which has to happen
    // before it can sit on his target.
    if (!isThisOrRole)
        archer = object().getAbove<RoleBase>();
    sitOnTarget();
}

void AdSorpSkill::sitOnTarget()
{
    if (!isThisOrRole && archer && archer->Target)
        object().setPosition(archer->Target->position());
}

void AdSorpSkill::frame()
{
    if (!runsOrLeaves(object()))
        return;
    // A stopTime of 0 or less sets no limit, and the vortex keeps flying.
    if (curstop < stopTime || stopTime <= 0) {
        curstop += Time::delta;
        fly(speed);
    }
    // Strikes read the archer's current skill, and a pull may need his position, so nothing below
    // works without him.
    if (!archer)
        return;
    sitOnTarget();

    // Points are taken in list order, at most one a frame, so they should ascend. With 0.2 and 0.5
    // and the animation already at 0.6, the first strikes now and the second in the next frame.
    if (useDmpt && !SorpNoDamage && nextStrike < damagePoint.size() &&
        archer->animaInfo.time > damagePoint[nextStrike]) {
        ++nextStrike;
        strikeAll(allFoes());
    }
    // Pulling fills addforceTime; the frame after it strikes instead of pulling and starts the
    // next round.
    if (temptime > 0) {
        for (RoleBase &victim : Targets(foes()))
            if (reaches(victim))
                pull(victim);
        temptime -= Time::delta;
        return;
    }
    if (!SorpNoDamage && !useDmpt)
        isHeroes() ? strikeAll(foes(), hurtEffect, data.get()) : strikeAll(foes());
    temptime = addforceTime;
}

// An enemy counts from its edge.
bool AdSorpSkill::reaches(const RoleBase &victim) const
{
    // With a radius of 20, an enemy whose centre is 23 away and whose body radius is 4 counts as
    // 19 away and is caught.
    return distance(victim.position(), position()) - (victim.isHero() ? 0 : victim.bodyRadius()) <
           adsorpRadius;
}

void AdSorpSkill::strikeAll(Group victims, const Ref<Object> &effect, const ConditionData *with)
{
    for (RoleBase &victim : Targets(victims))
        if (reaches(victim)) {
            const Skill &skill = archer->currentSkill();
            strike(victim, {{}, skill.hurtType, skill.damage}, archer.get(), effect, with);
            shakeForPlayer();
        }
}

void AdSorpSkill::pull(RoleBase &victim) const
{
    if (!victim.nochangeState && !victim.damagNohurt) {
        const Vec3 centre = isThisOrRole ? position() : archer->position();
        victim.AddForce(normalized(flat(centre - victim.position())) * force, false);
        victim.DoForceMove(false);
    }
    // Victims that cannot be pushed still get the trail. It is kept on the victim, so later pulls
    // reuse it instead of spawning another each frame.
    if (!trail)
        return;
    Object &body = victim.bodyCenter();
    if (!victim.absorbEffect)
        victim.absorbEffect = spawn(trail, body.position());
    if (victim.absorbEffect->parent() != &body)
        victim.absorbEffect->setParent(&body, true);
    victim.absorbEffect->setActive(true);
}

// Heroes keep their push.
void AdSorpSkill::hidden()
{
    if (!isRunning())
        return;
    releaseEndBullets(Heritage::SameHit);
    // Goes through everybody on both sides, not just those in reach, since a victim may have left
    // the radius after it was pulled.
    for (const Group side : {Group::Heroes, Group::Enemies})
        for (RoleBase &actor : Targets(side)) {
            if (actor.absorbEffect)
                actor.absorbEffect->setActive(false);
            if (side == Group::Enemies)
                actor.AddForce({}, false);
        }
}

// --- The bomb

void BombSkill::shown()
{
    if (runsOrLeaves(object()))
        curspeed = speed;
}

void BombSkill::frame()
{
    if (!runsOrLeaves(object()) || curspeed <= 0)
        return;
    fly(curspeed);
    // From a speed of 60 with dump at 30, the bomb comes to rest after 2 seconds and then lies
    // where it is.
    curspeed -= Time::delta * dump;
}

void BombSkill::triggerEntered(Collider &other)
{
    if (!isTaggedFoe(other))
        return;
    // This is the direct hit; the explosion in hidden() comes on top for whoever is within
    // boomRadius.
    if (RoleBase *foe = foeOf(other))
        hit(*foe);
    endUnlessPiercing();
    shakeForPlayer();
}

void BombSkill::hidden()
{
    // Exploding here covers each way the bomb can end, except when the fight is no longer running.
    if (!isRunning())
        return;
    hitWithin(allFoes(), position(), boomRadius);
    dyedBy(object(), spawn(destroyEffect, position() + Vec3::Up * 5, object().rotation()));
}

// --- Random blasts

static Vec3 pointInUnitCircle()
{
    // The root spreads the points evenly over the area: a draw of 0.25 gives a reach of 0.5, and
    // the circle of half the radius holds a quarter of the area. Without it they would crowd the
    // middle.
    const float angle = Draws::between(0, 2 * Pi), reach = std::sqrt(Draws::unit());
    return Vec3(std::cos(angle), 0, std::sin(angle)) * reach;
}

void RandomBoom::frame()
{
    if (tempT >= 0) {
        tempT -= Time::delta;
        return;
    }
    for (int i = 0; i < Count; ++i)
        blast(position() + pointInUnitCircle() * RamdonRange);
    tempT = randomtime;
}

void RandomBoom::blast(Vec3 point)
{
    dyedBy(object(), spawn(RandomEffect, point));
    // Enemy blasts look for heroes only; those of other types hit enemies and boxes.
    if (bulletType == BulletType::EnemyBullet)
        return hitWithin(Group::ActiveHeroes, point, damgaeR);
    hitWithin(Group::ActiveEnemies, point, damgaeR);
    hitWithin(Group::Boxes, point, damgaeR);
}

// --- Damage over time

void KeepDamageBullet::shown()
{
    isInit = false;
    temp = 0;
    curCount = 0;
}

void KeepDamageBullet::drawWait()
{
    // Draws from the whole list, so the wait before a tick need not be the time in that tick's own
    // entry.
    randomTime = drawOne(damagePoints).animaPoint;
}

void KeepDamageBullet::frame()
{
    // Also keeps an empty list from reaching the draw below. Three entries make three ticks,
    // unless the victim is gone sooner.
    if (!targetRole || curCount >= damagePoints.size())
        return end();
    if (!std::exchange(isInit, true))
        drawWait();
    if (temp < randomTime) {
        temp += Time::delta;
        return;
    }
    attackParams->hurtType = HurtType::AllHurt; // also for the projectile that may share the record
    strike(*targetRole, *attackParams, archer.get());
    for (const Effect &effect : damagePoints[curCount].effectIns)
        spawnEffect(effect, object());
    temp = 0;
    ++curCount;
    drawWait();
}

// --- The emitter

void LoopBullet::frame()
{
    // The clock starts at 0, so a full Looptime passes before the first volley.
    if (Looptime > temp) {
        temp += Time::delta;
        return;
    }
    temp = 0;
    // Empty fire points, and spawns that yield no projectile, are passed over without holding up
    // the rest.
    for (const Ref<Object> &point : firePoints)
        if (ArcherBullet *fired =
                point ? of(spawn(BulletName, point->position(), point->rotation())) : nullptr)
            fired->BulletInit(attackParams, archer.get(), hurtEffect, condition, data);
}

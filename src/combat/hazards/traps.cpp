/*
 * Drives the hazards that act from a fixed place: a turret, a repeating gun, a pulsing field, a
 * gear that hurts on touch and a slowing zone. Apart from the gear, each advances its own work in
 * frame() and stands still while the fight is not running. The turret moves by its animator's
 * states, the gun and the field by clocks. The zone changes a value on the actors themselves, so
 * it must remember whom it slowed and release them.
 */
#include "combat/hazards/traps.h"

#include "combat/core/rules/fight.h"
#include "combat/hazards/hazard.h"
#include "engine/core/time.h"

COMPONENT(Gun)
COMPONENT(MachineGun)
COMPONENT(Dianci)
COMPONENT(SlowArea)

// --- The turret

void Gun::firstFrame()
{
    anima = object().getBelow<Animator>();
}

void Gun::frame()
{
    if (!combat::isRunning())
        return;
    RoleBase *hero = combat::controlledHero();
    const bool heroIsNear = hero && distance(hero->position(), object().position()) < Radius;
    warn(heroIsNear);
    // Up leads to Shoot and Shoot to Down, each once its time has passed 1. Bursts are fired only
    // between these two changes.
    if (const Animator::Now &now = anima->current(); now.time > 1 && (now.is("Up") || now.is("Shoot"))) {
        isShoot = now.is("Up");
        anima->play(isShoot ? "Shoot" : "Down");
    }
    if (isShoot)
        shoot(heroIsNear ? hero : nullptr);
}

void Gun::warn(bool heroIsNear)
{
    cd += Time::delta;
    if (heroIsNear && cd > attackCd && !isshow) {
        combat::show(showEffect);
        isshow = true;
        tempshow = showTime;
    }
    // A warning that has begun is not called off when the hero leaves: the turret still rises, and
    // its bursts then hurt nobody. The countdown runs only in Idle, so it cannot break into a
    // volley.
    if (!isshow || !anima->current().is("Idle"))
        return;
    if (tempshow >= 0) {
        tempshow -= Time::delta;
        return;
    }
    anima->play("Up");
    cd = 0;
    isshow = false;
}

void Gun::shoot(RoleBase *heroInReach)
{
    // This clock runs only while shooting. Its high start lets the very first burst out at once; a
    // later volley first waits out what the last one left.
    if (tempTime <= shootTime) {
        tempTime += Time::delta;
        return;
    }
    tempTime = 0;
    combat::setActive(shootEffect, true);
    if (isdamage && heroInReach)
        combat::harm(*heroInReach, Damage);
}

void MachineGun::frame()
{
    if (!combat::isRunning())
        return;
    if (temptime > ShootTime) {
        temptime = 0;
        combat::show(bulletPre);
    } else {
        temptime += Time::delta;
    }
}

// --- The electric field

void Dianci::frame()
{
    if (!combat::isRunning())
        return;
    if (tempT < startShoot) {
        // The time is tested first, so the flag is set only when the warning is due, and the
        // warning is shown once in a cycle.
        if (tempT > warningtime && !std::exchange(warded, true))
            combat::show(showEffect);
        tempT += Time::delta;
        tempShoot = 100; // the first pulse comes at once
        return;
    }
    combat::show(effect);
    // The end is tested before the pulse, so none falls in the frame that closes the cycle.
    if ((tempT += Time::delta) > endShoot) {
        tempT = 0;
        warded = false;
    } else if (tempShoot > shootTime) {
        pulse();
    } else {
        tempShoot += Time::delta;
    }
}

void Dianci::pulse()
{
    tempShoot = 0;
    const Vec3 here = object().position();
    for (RoleBase &hero : combat::Targets(combat::Group::ActiveHeroes, here, Radius))
        combat::harm(hero, damage, HurtType::AllHurt, normalized(hero.position() - here) * force);
}

namespace combat {
COMPONENT(Gear)

void Gear::triggerEntered(Collider &other)
{
    if (RoleBase *hero = heroOf(other))
        harm(*hero, float(damage), HurtType::NormalHurt);
}
} // namespace combat

// --- The slowing zone

static void slowDown(const Ref<RoleBase> &actor, float rate)
{
    if (!actor)
        return;
    actor->slowRate = rate;
    combat::show(actor->slowEffect);
}

// To the pace that its buffs give it, since each takes its share back when it ends.
static void letGo(const Ref<RoleBase> &actor)
{
    if (!actor)
        return;
    // Buffs of 20 and -50 give 1 + 0.2 - 0.5 = 0.7.
    actor->slowRate = 1;
    for (const auto &buff : actor->buffLists)
        actor->slowRate += float(buff->speedAdd) * 0.01f;
    combat::show(actor->slowEffect, false);
}

void SlowArea::frame()
{
    if (!combat::isRunning())
        return;
    if (Time::frame % 4 == 0)
        findActors();
    // Written anew in each running frame, so the zone's rate replaces what buffs set meanwhile and
    // does not multiply with it.
    for (const Ref<RoleBase> &actor : roles)
        slowDown(actor, SlowSpeed);
}

void SlowArea::findActors()
{
    std::vector<Ref<RoleBase>> inside;
    for (const combat::Group group : {combat::Group::Enemies, combat::Group::Heroes})
        for (RoleBase &actor : combat::Targets(group, object().position(), SlowRadius))
            if (actor.isHero() || !actor.isDead)
                inside.push_back(actor);
    // Must come before the list is replaced, or those who left would stay slow. An enemy that died
    // inside is released here as well, while a dead hero stays on the list.
    for (const Ref<RoleBase> &actor : roles)
        if (std::ranges::find(inside, actor) == inside.end())
            letGo(actor);
    roles = std::move(inside);
}

void SlowArea::hidden()
{
    // With the zone hidden no search would release them. The list is emptied too, so the next use
    // starts afresh.
    for (const Ref<RoleBase> &actor : std::exchange(roles, {}))
        letGo(actor);
}

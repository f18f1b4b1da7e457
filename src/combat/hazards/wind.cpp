/*
 * Moves a whirlwind through its life and lets its trail pieces report back to it. Each frame turns
 * it, lays trail, counts towards the next pulse and pulls heroes in, as its flags allow; touches
 * strike apart from that rhythm. Pulse, touch and blast share hit(), which pushes heroes away from
 * the centre. A trail piece deals no damage itself but asks its whirlwind, which keeps one
 * cooldown for all of them.
 */
#include "combat/hazards/wind.h"

#include "combat/core/rules/fight.h"
#include "combat/hazards/hazard.h"
#include "engine/core/time.h"

COMPONENT(Wind)
COMPONENT(WindBullet)
COMPONENT(Bigwind)

using combat::Group;
using combat::Targets;

// Spelled out, since no member can be called "frame".
const FieldTable &Wind::fields() const
{
    // Names and members stand in the same order; a new field goes into both lists at the same
    // place.
    static const FieldTable table(
        "DamageRadius, angle, cycleTime, force, hurt, Trgdamage, isOnlyBuff, "
        "isTrgDisapear, isADsorb, AdsorbForce, isBoomdisapear, BoomRadius, BoomEffect, "
        "isTraiDamage, trailBullet, frame",
        this, DamageRadius, angle, cycleTime, force, hurt, Trgdamage, isOnlyBuff, isTrgDisapear, isADsorb,
        AdsorbForce, isBoomdisapear, BoomRadius, BoomEffect, isTraiDamage, trailBullet, trailPeriod);
    return table;
}

void Wind::frame()
{
    if (combat::gameState() == GameState::Pause)
        return;
    // Pause is handled before this, so it only holds the wind still, while another state that
    // stops the fight dismisses it.
    if (!combat::isRunning())
        return object().setActive(false);
    object().setRotation(Quat::around(Vec3::Up, RoteSpeed * Time::delta) * object().rotation());
    if (isTraiDamage)
        layTrail();
    if (!Trgdamage) {
        // The clock climbs from -cycleTime to 0. As shown() sets it to 0, the first pulse comes
        // without a wait.
        if (curtime >= 0)
            pulse();
        else
            curtime += Time::delta;
    }
    if (isADsorb)
        pull();
}

void Wind::hit(RoleBase &hero) const
{
    if (!isOnlyBuff)
        combat::harm(hero, damage, hurt, normalized(hero.position() - object().position()) * float(force));
}

bool Wind::faces(const RoleBase &actor) const
{
    // Measured from straight ahead to either side, so 60 covers a cone 120 wide, and the default
    // of 360 takes in all directions.
    return angleBetween(object().forward(), actor.position() - object().position()) < angle;
}

void Wind::pulse()
{
    curtime = -cycleTime;
    for (RoleBase &hero : Targets(Group::ActiveHeroes, center(), DamageRadius)) {
        if (faces(hero))
            hit(hero);
        if (BuffID > 0 && BuffTarget == 4)
            hero.addBuffToList(buff());
        // The loop goes on after this, so other heroes in reach are still struck by the same
        // pulse.
        if (isTrgDisapear)
            object().setActive(false);
    }
    if (BuffID > 0 && (BuffTarget == 1 || BuffTarget == 2))
        for (RoleBase &enemy : Targets(Group::Enemies, object().position(), DamageRadius))
            if (faces(enemy))
                enemy.addBuffToList(buff());
}

// The farther out, the stronger.
void Wind::pull() const
{
    for (RoleBase &hero : Targets(Group::ActiveHeroes, center(), DamageRadius)) {
        if (hero.nochangeState || hero.damagNohurt)
            continue;
        const Vec3 inwards = combat::flat(object().position() - hero.position());
        // Grows with the square of the distance: with AdsorbForce 2 and DamageRadius 8, a hero 4
        // away gets 2 * 16 / 8 = 4, and one 8 away gets 16.
        hero.AddForce(normalized(inwards) * float(AdsorbForce) * inwards.squared() / DamageRadius, false);
        hero.DoForceMove(false);
    }
}

void Wind::triggerEntered(Collider &other)
{
    RoleBase *hero = combat::heroOf(other);
    if (!hero)
        return;
    // A touch counts from any direction, and also when Trgdamage has turned the pulses off.
    hit(*hero);
    if (BuffID > 0 && BuffTarget == 4)
        hero->addBuffToList(buff());
}

void Wind::hidden()
{
    // A wind that is dismissed because the fight stopped must not blast.
    if (isBoomdisapear && combat::isRunning())
        Boom();
}

void Wind::Boom()
{
    combat::spawn(BoomEffect, object().position(), object().rotation());
    for (RoleBase &hero : Targets(Group::ActiveHeroes, object().position(), BoomRadius)) {
        hit(hero);
        if (BuffID > 0)
            hero.addBuffToList(buff());
    }
}

// --- The trail

void Wind::layTrail()
{
    if (tempframe > trailPeriod) {
        tempframe = 0;
        if (Object *piece = combat::spawn(trailBullet, object().position(), object().rotation()))
            piece->getOrAdd<WindBullet>().Init(int(damage), *this);
    } else {
        tempframe += Time::delta;
    }
    // Counted down here only, so the cooldown stands still while the trail is switched off.
    if (TrailCdtime > 0)
        TrailCdtime -= Time::delta;
}

void Wind::TrailAttack()
{
    RoleBase *hero = combat::controlledHero();
    // Several pieces that go off within 0.2 seconds cost the hero a single hit, though each of
    // them vanishes.
    if (TrailCdtime > 0 || !hero)
        return;
    TrailCdtime = 0.2f;
    combat::harm(*hero, damage);
}

void WindBullet::frame()
{
    // Pieces do not outlast their whirlwind; once it is hidden, they leave without hurting.
    if (!combat::isRunning() || (parent && !parent->isShown()))
        return object().setActive(false);
    const RoleBase *hero = combat::controlledHero();
    if (!isTrg && hero && distance(hero->position(), object().position()) < float(radius))
        goOff();
}

void WindBullet::triggerEntered(Collider &other)
{
    if (other.object().tag == "Player")
        goOff();
}

void WindBullet::goOff()
{
    if (parent)
        parent->TrailAttack();
    object().setActive(false);
}

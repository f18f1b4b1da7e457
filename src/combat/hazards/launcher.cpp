/*
 * Runs a launcher that lies in wait for the controlled hero, the homing shot it sends, and a point
 * that trails behind him. The launcher watches, counts down its delay, spawns the shot, hands it
 * damage and buff, and hides itself. From then on the shot steers on its own.
 */
#include "combat/hazards/launcher.h"

#include "combat/core/rules/fight.h"
#include "combat/core/scene/summon_manager.h"
#include "combat/hazards/hazard.h"
#include "engine/core/time.h"

COMPONENT(FollowBullet)
COMPONENT(AutoBullet)
COMPONENT(HeroHeels)

void FollowBullet::frame()
{
    if (!isAct)
        watch();
    else if (temp > 0)
        temp -= Time::delta;
    else
        launch();
}

void FollowBullet::watch()
{
    const RoleBase *hero = combat::controlledHero();
    if (!hero || distance(hero->position(), object().position()) >= active_distance)
        return;
    isAct = true;
    temp = delay;
    if (SplineAnimatorCustomValue *follower = get<SplineAnimatorCustomValue>())
        follower->spline = nullptr;
}

void FollowBullet::launch()
{
    combat::spawn(effect, object().position());
    if (Object *shot = combat::spawn(bullet, object().position()))
        shot->getOrAdd<AutoBullet>().Init(damage, BuffID, Bufflife, 4);
    object().setActive(false);
}

void AutoBullet::Init(float hit, int value, float bufflife, int target)
{
    damage = hit;
    BuffID = value;
    Bufflife = bufflife;
    BuffTarget = target;
}

void AutoBullet::frame()
{
    RoleBase *hero = combat::controlledHero();
    if (!hero)
        return;
    combat::turnTowards(object(), combat::flat(hero->position() - object().position()), 30);
    combat::moveForward(object(), speed * Time::delta);
    // The member distance hides the function of that name, hence the leading colons.
    if (::distance(hero->position(), object().position()) >= distance)
        return;
    combat::harm(*hero, damage);
    if (BuffID > 0)
        hero->addBuffToList(Buff(BuffID, Bufflife, damage));
    object().setActive(false);
}

void HeroHeels::frame()
{
    const RoleBase *hero = combat::controlledHero();
    if (!hero)
        return;
    way.emplace_back(Time::game, combat::flat(hero->position()));
    // An entry goes only when the next one is old enough too, so the front is where he was at
    // least that long ago. At 10 s with behind at 2, entries from 7.9, 8.0 and 8.1 leave 8.0 in
    // front.
    while (way.size() > 1 && way[1].first <= Time::game - behind)
        way.pop_front();
    object().setPosition(way.front().second);
    object().child(0)->setPosition(way.back().second);
}

#include "combat/props/physics_check.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/time.h"
#include "engine/world/collider.h"

COMPONENT(PhysicsCheck)

static int crowdBand(float offset)
{
    return std::abs(offset) < 15 ? 1 : offset < 0 ? 0 : 2;
}

using Crowding = PhysicsCheck::Crowding;

static void shove(Crowding &one, Vec3 velocity)
{
    if (!one.actor->nochangeState)
        one.push += velocity;
}

static bool isMoving(const Crowding &one)
{
    return one.push != Vec3{} || one.actor->moveControl->velocity() != Vec3{};
}

// In a team fight the mates stand around their foe, not in a heap.
static float roomBetween(const Crowding &a, const Crowding &b)
{
    const bool areMates = combat::isLevel(LevelType::MultiPvP) && a.actor->isHero() == b.actor->isHero();
    return a.radius + b.radius + (areMates ? 5 : 1);
}

// Who moves pushes the other aside; who stands, or cannot push, steps back.
static void keepApart(Crowding &a, Crowding &b)
{
    Vec3 toB = combat::flat(b.position - a.position);
    const float room = roomBetween(a, b);
    if (toB.squared() >= room * room)
        return;
    toB = normalized(toB);
    const bool yields = b.actor->PhysicsMov && !b.actor->roleInfo->neverHurt;
    const Player *hero = PlayerManager::curPlayer.get();
    if (a.actor->isNavigating()) {
        if (yields)
            shove(b, toB * 25);
    } else if (!yields || !isMoving(a)) {
        shove(a, toB * -10);
    } else if (b.actor != hero || hero->stateType != PlayerStateType::Idle) {
        shove(b, toB * 25);
    }
}

void PhysicsCheck::frame()
{
    Player *hero = PlayerManager::curPlayer.get();
    if (!combat::isRunning() || !hero || hero->isDead || !hero->moveControl)
        return;
    for (BoxArea &cell : boxareas)
        cell.clear();
    boxareas[4].push_back({hero, hero->position(), {}, hero->moveControl->radius});
    if (combat::isLevel(LevelType::MultiPvP))
        for (const Ref<Player> &mate : PlayerManager::Instance->roleList)
            if (mate && mate != hero && !mate->isDead && mate->isShown() && mate->moveControl)
                boxareas[4].push_back({mate.get(), mate->position(), {}, mate->moveControl->radius});
    for (const Ref<Enemy> &enemy : LevelManger::Instance->LevelEnemys) {
        const Vec3 offset = enemy->position() - hero->position();
        if (enemy->moveControl && std::abs(offset.x) < 90 && std::abs(offset.z) < 90)
            boxareas[3 * crowdBand(offset.x) + crowdBand(offset.z)].push_back(
                {enemy.get(), enemy->position(), {}, enemy->moveControl->radius});
    }
    for (BoxArea &cell : boxareas) {
        for (Crowding &a : cell)
            for (Crowding &b : cell)
                if (&a != &b)
                    keepApart(a, b);
        for (const Crowding &one : cell) // once: each step looks for walls and neighbours
            if (one.push != Vec3{})
                one.actor->moveControl->move(one.push * Time::delta);
    }
}

/*
 * Gathers the actors of a group into a stretch of one shared stack, and hands a hit to whichever
 * kind of actor it meets. A Targets pushes its actors on construction, may thin them out by
 * distance, and cuts the stack back when it ends. Nested ones therefore have to end in the reverse
 * order of their creation.
 */
#include "combat/core/rules/targets.h"
#include "combat/core/actors/box.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/nonliving.h"
#include "combat/core/actors/player.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/draws.h"

namespace combat {

// Indices are kept, not pointers, because a nested Targets may make the vector move its memory.
Targets::Targets(Group group) : first(stack.size())
{
    const auto take = [](const auto &list, bool onlyActive = false) {
        for (const auto &entry : list)
            if (RoleBase *actor = entry.get(); actor && (!onlyActive || actor->object().isActive()))
                stack.push_back(actor);
    };
    const PlayerManager *roster = PlayerManager::Instance.get();
    const LevelManger *level = LevelManger::Instance.get();
    if (roster && (group == Group::Heroes || group == Group::ActiveHeroes))
        take(roster->roleList, group == Group::ActiveHeroes);
    else if (level && (group == Group::Enemies || group == Group::ActiveEnemies))
        take(level->LevelEnemys, group == Group::ActiveEnemies);
    else if (level && group == Group::Boxes)
        take(level->boxs);
    else if (level && group == Group::Nonlivings)
        take(level->Nonlivings);
    // Active trees follow the listed enemies, and they come even when there is no level.
    if (group == Group::Enemies || group == Group::ActiveEnemies || group == Group::Trees)
        take(TreeMonster::standing, true);
    last = stack.size();
}

Targets::Targets(Group group, Vec3 centre, float radius) : Targets(group)
{
    // An actor exactly at the radius is outside: at radius 5, a distance of 5 is dropped and 4.9
    // stays.
    const auto isOutside = [=](const RoleBase *actor) {
        return !(distance(actor->position(), centre) < radius);
    };
    // Only this object's own stretch is thinned; what lies below first belongs to a Targets that
    // is still in use.
    stack.erase(std::remove_if(stack.begin() + ptrdiff_t(first), stack.end(), isOutside), stack.end());
    last = stack.size();
}

RoleBase *Targets::any() const
{
    return empty() ? nullptr : &(*this)[Draws::below(0, size())];
}

void strike(RoleBase &target, const AttackParam &hit, RoleBase *attacker, const Ref<Object> &hurtEffect,
            const ConditionData *data)
{
    // The kinds are tried in turn, and an actor of none of them is passed over.
    if (Player *hero = target.as<Player>())
        hero->ReceiveAttack(hit, attacker, hurtEffect, {}, data);
    else if (Enemy *enemy = target.as<Enemy>())
        enemy->ReceiveAttack(hit, attacker, hurtEffect, {}, data);
    else if (Box *box = target.as<Box>())
        box->ReceiveAttack(hit.damage);
    else if (Nonliving *thing = target.as<Nonliving>())
        thing->ReceiveAttack(hit.damage);
}

float angleTo(const RoleBase &actor, Vec3 point)
{
    return angleBetween(actor.object().forward(), point - actor.position());
}

} // namespace combat

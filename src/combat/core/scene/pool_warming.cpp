// The pool loads what a fight will need while the loading screen shows, one actor a frame.
#include "combat/core/actors/role_info.h"
#include "combat/core/scene/placing.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "framework/battle/resource_pool.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"

#include <algorithm>

// The comma expression drops what listen returns and yields true, so the variable serves to
// register the listener during static initialisation, before any fight begins. When the pool
// reports that it is initialised, the loading of enemies starts as a routine of its own.
static const bool warmsEnemies = (ResourcePool::initialised.listen([] {
    ResourcePool &pool = ResourcePool::Instance();
    pool.start(pool.loadEnemy());
}),
                                  true);

static bool fightsAnotherPlayer()
{
    return HubState::gameType == GameType::PVP || HubState::gameType == GameType::MultiPvp;
}

static bool namesAnEnemy(const std::string &name)
{
    return name.find("Enemy_") != name.npos || Resources::has("Enemy/" + name);
}

// What the pool does not list is loaded when it is needed.
static void warm(const std::string &name, const Ref<Object> &pattern)
{
    ResourcePool &pool = ResourcePool::Instance();
    // A given name wins, and the pattern's own name is used when the name is empty. A name the
    // pool does not list gives null here and is passed over without an error.
    if (ResourcePool::TargetClass *target = pool.find(name.empty() && pattern ? pattern->name() : name))
        pool.load(*target);
}

static void warm(const combat::Points &blow)
{
    for (const EffectPoint &point : blow.effectPoints)
        for (const Effect &effect : point.effectIns)
            warm(effect.effectName, effect.effect);
    // Damage points without isAncher are passed over, even if they name a bullet.
    for (const AnimaPoint &point : blow.damagePoints)
        if (point.isAncher)
            warm(point.bulletName, point.bullet);
}

static void warm(const RoleInfo &actor)
{
    for (const auto &attack : actor.attacks)
        warm(*attack);
    for (const auto &skill : actor.skills)
        warm(*skill);
}

Routine ResourcePool::loadEnemy()
{
    for (TargetClass &target : _Targets) {
        // In a fight between players this skips each entry. The skip comes before the wait, so
        // skipped entries cost no frame.
        if (fightsAnotherPlayer() || !namesAnEnemy(target.ObjParentTF->name()))
            continue;
        if (!target.Obj) {
            load(target, PoolType::Enemy);
            // Obj is read again because load has just had the chance to fill it. If it is still
            // null, or the actor has no RoleInfo, there are no effects to warm.
            if (const RoleInfo *enemy = target.Obj ? target.Obj->get<RoleInfo>() : nullptr)
                warm(*enemy);
        }
        co_await nextFrame();
    }
}

static std::vector<std::string> modelsOfTheFight()
{
    std::vector<std::string> models;
    // Keeps each model once, in the order of first mention: heroes A and B against an opponent A
    // give A, B.
    const auto add = [&](const std::string &model) {
        if (std::ranges::find(models, model) == models.end())
            models.push_back(model);
    };
    for (const auto &hero : HeroRoster::Instance().fightRoleList)
        if (hero)
            add(hero->RoleModel);
    // The stored opponents count in the two game types between players; in others they add
    // nothing, whatever EnemyData holds. An opponent without data or without a row is left out.
    for (const PVPEnemyData &opponent : PvpState::EnemyData)
        if (fightsAnotherPlayer() && opponent.roleData)
            if (const auto row = HeroRows::FindRoleNotClone(opponent.roleData->RoleID))
                add(row->RoleModel);
    if (HubState::CurrentLevel == 4 && Resources::has("Roles/kavro1"))
        add("kavro1"); // the hero who can be tried there
    return models;
}

void ResourcePool::RoleInit()
{
    start(roleLoad());
}

Routine ResourcePool::roleLoad()
{
    // The list lives in the routine's own frame, so it stays valid across the waits below.
    const std::vector<std::string> models = modelsOfTheFight();
    for (const std::string &model : models) {
        if (!Roles[model]) {
            Log::info(model);
            if (const Ref<Object> role = actorTemplate(model))
                start(SpawRoleEffet(role->get<RoleInfo>()));
        }
        co_await nextFrame();
    }
}

Routine ResourcePool::SpawRoleEffet(Ref<RoleInfo> info)
{
    warm(*info);
    // This makes the function a routine although it never waits: all effects of one hero are
    // warmed in a single run.
    co_return;
}

Routine ResourcePool::StartPreSpawn(float delayTime)
{
    co_await seconds(delayTime);
    IsPreSpawn = true;
}

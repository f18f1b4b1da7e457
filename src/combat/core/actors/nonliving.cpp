#include "combat/core/actors/nonliving.h"

#include "combat/core/rules/fight.h"
#include "combat/core/rules/targets.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/summon_base.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"

COMPONENT(Nonliving)

void Nonliving::created()
{
    roleInfo = object().getOrAdd<RoleInfo>();
    roleInfo->roleType = EnumRoleType::Nonliving;
    roleInfo->DamageNum = "whiteHitNum";
    head = object().find("head");
    Trail = object().getBelow<LineRenderer>();
    wind = get<SummonBase>();
}

void Nonliving::shown()
{
    if (LevelManger::Instance)
        LevelManger::Instance->Nonlivings.push_back(this);
}

void Nonliving::hidden()
{
    if (LevelManger::Instance)
        std::erase(LevelManger::Instance->Nonlivings, this);
}

void Nonliving::ReceiveAttack(float damage)
{
    if (!isShown())
        return;
    roleInfo->curHp -= damage;
    showDamageNum(combat::shownAmount(damage), combat::Number::Damage);
    if (roleInfo->curHp <= 0)
        vanish();
}

void Nonliving::frame()
{
    if (!combat::isRunning())
        return;
    const combat::Targets enemies(combat::Group::Enemies);
    if (enemies.empty())
        return;
    const RoleBase &goal = enemies[0];
    if (Trail)
        Trail->points = {wind ? wind->center() : position(), goal.bodyCenter().position()};
    object().setPosition(position() +
                         normalized(goal.position() - position()) * roleInfo->walkSpeed * Time::delta);
    if (distance(position(), goal.position()) >= 3)
        return;
    if (wind && wind->BuffTarget == 1)
        strengthenEnemies();
    vanish();
}

void Nonliving::strengthenEnemies()
{
    for (RoleBase &enemy : combat::Targets(combat::Group::Enemies))
        enemy.addBuffToList(wind->buff().stacking(100), true);
}

void Nonliving::vanish()
{
    combat::spawn(roleInfo->dead.deadEffect, position());
    object().setActive(false);
}

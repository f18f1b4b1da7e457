/*
 * Init hands a summoned hazard the strength its plan gives, and refills the hit points of its
 * Nonliving body if heroes can destroy it.
 */
#include "combat/core/scene/summon_base.h"

#include "combat/core/actors/nonliving.h"

COMPONENT(SummonBase)

void SummonBase::Init(float hit, float rt, int value, float bufflife, int target, float hp)
{
    damage = hit;
    RoteSpeed = rt;
    BuffID = value;
    Bufflife = bufflife;
    BuffTarget = target;
    NonlivingHp = hp;
    if (Nonliving *body = isNonliving ? get<Nonliving>() : nullptr)
        body->roleInfo->HP = body->roleInfo->curHp = hp; // each time: the pool hands out the destroyed again
}

#pragma once
#include "combat/core/rules/buff.h"

// A hazard that takes its strength from the plan that summons it.
class SummonBase : public Component {
public:
    float damage = 0; // of a hit, and of its buff
    int BuffID = 0;   // below 1: none
    float Bufflife = 0;
    int BuffTarget = 4;       // 4 the heroes, 1 and 2 the enemies
    float RoteSpeed = 0;      // degrees a second
    bool isNonliving = false; // heroes can destroy it
    float NonlivingHp = 0;
    Ref<Object> centerPt; // where it acts; left out: its own place

    void Init(float damage, float rt, int value, float bufflife, int target, float hp);
    Buff buff() const { return Buff(BuffID, Bufflife, damage); }
    Vec3 center() const { return (centerPt ? *centerPt : object()).position(); }

    COMMON_FIELDS(damage, BuffID, Bufflife, BuffTarget, RoteSpeed, isNonliving, NonlivingHp, centerPt)
};

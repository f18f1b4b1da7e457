/*
 * Turns ratings and percentages of attacker and target into the shares that decide a hit. Each
 * rating first loses what counters it in leftOf, and most then pass through saturated, so that
 * more rating helps less and less. landedDamage joins penetration and defenceFactor; the other
 * results stand by themselves. Nothing is stored, so the functions can be called in any order.
 */
#include "combat/core/rules/damage_formulas.h"

namespace combat {

// What is left of a rating against the one that counters it.
static float leftOf(float rating, float counter)
{
    // A negative counter counts as 0 and adds nothing; the floor of 1 keeps the divisors below
    // positive.
    return std::max(1.f, rating - std::max(counter, 0.f));
}

// Nears 1 as the rating grows, and is a half at `half`.
static float saturated(float rating, float half)
{
    return rating / (rating + half);
}

float defenceFactor(const RoleInfo &attacker, const RoleInfo &target, AttackType type)
{
    // Other attack types meet no defence, so landedDamage gives them whole.
    if (type != AttackType::Phys && type != AttackType::Magic)
        return 0;
    const float defence = type == AttackType::Phys ? leftOf(float(target.invalidphysics), attacker.AntiPd)
                                                   : leftOf(float(target.invalidmagic), attacker.AntiMd);
    const float levelsAbove = float(std::max(0, attacker.level - target.level));
    const float starsAbove = float(std::max(0, attacker.slv - target.slv));
    // With 300 defence left and equal levels it is 300 / 600 + 0.1 = 0.6; five levels above make
    // it about 0.53.
    return std::min(0.99f, defence / (defence + 300 + 20 * levelsAbove + 200 * starsAbove) + 0.1f);
}

float dodgeChance(const RoleInfo &attacker, const RoleInfo &target, float cap)
{
    return target.missRadio / 100 + 0.05f +
           std::min(cap, saturated(leftOf(target.Miss, attacker.HitRate), 1000));
}

float penetration(const RoleInfo &attacker, const RoleInfo &target)
{
    const float byRating = saturated(leftOf(attacker.IgnoreDefense, target.AntiIgoD), 15000);
    // The rating's share stops at 0.1, which about 1667 points reach.
    return std::min(0.5f, attacker.puncture / 100 + std::min(0.1f, byRating));
}

float criticalChance(const RoleInfo &attacker, const RoleInfo &target)
{
    return attacker.criRate / 100 +
           clamp(saturated(leftOf(attacker.CritChance, target.AntiCri), 1000), 0.05f, 0.7f);
}

float criticalMultiplier(const RoleInfo &attacker, const RoleInfo &target)
{
    // The cap of 180 is met at 5400 points left.
    const float byRating = std::min(180.f, leftOf(attacker.selfCritDamge, target.AntiCriDmg) / 30);
    return (attacker.critDamage + 120 + byRating) / 100;
}

float landedDamage(const RoleInfo &attacker, const RoleInfo &target, const AttackParam &hit)
{
    const float passing = penetration(attacker, target);
    const float defended = defenceFactor(attacker, target, hit.attackType);
    // A hit of 100 with 0.2 passing and 0.6 defended lands 20 + 0.8 * 0.4 * 100 = 52.
    return std::max(1.f, passing * hit.damage + (1 - passing) * (1 - defended) * hit.damage);
}

float pvpFactor(const RoleInfo &attacker, const RoleInfo &target)
{
    return clamp(1 - target.Reduce * 0.001f + attacker.Increase * 0.001f, 0.2f, 1.8f);
}

} // namespace combat

// The arithmetic of a hit, the same for both sides. Chances and shares are fractions of 1.
#pragma once
#include "combat/core/actors/role_info.h"

namespace combat {

// What the target's defence takes off: a tenth at least, 99 % at most.
float defenceFactor(const RoleInfo &attacker, const RoleInfo &target, AttackType type);
// `cap` limits what the dodge rating gives.
float dodgeChance(const RoleInfo &attacker, const RoleInfo &target, float cap);
// The part of the damage that passes all defence.
float penetration(const RoleInfo &attacker, const RoleInfo &target);
float criticalChance(const RoleInfo &attacker, const RoleInfo &target);
float criticalMultiplier(const RoleInfo &attacker, const RoleInfo &target);
// Of a hit that lands and is not critical: at least 1.
float landedDamage(const RoleInfo &attacker, const RoleInfo &target, const AttackParam &hit);
float pvpFactor(const RoleInfo &attacker, const RoleInfo &target);

} // namespace combat

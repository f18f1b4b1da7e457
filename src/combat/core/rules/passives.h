// Passive skills wait for a condition, and then give a buff.
#pragma once
#include "combat/core/actors/role_base.h"

namespace combat {

// The "ConditionID" of a passive in the skill table.
enum Passive {
    WhenLowOnHp = 2,
    OnStrikingWeak = 3,
    WhenHealedUp = 4,
    WhenStruck = 7,
    Always = 8,
    OnStrikingCursed = 9,
    OnCritical = 10,
    OnDodging = 11,
    OnStriking = 12,
    ByDamageTaken = 14,
    OnCriticalRenew = 17,
    OnDodgingStack = 19,
    WhenCursed = 21,
    OnCriticalStack = 22,
    OnStrikingStack = 23,
    WhenStruckCritically = 24,
    OnMissing = 25,
    WhenStruckStack = 26,
};

// Who strikes whom, with which damage before defence.
struct Exchange {
    RoleBase &attacker, &target;
    float rawDamage;
};

// At the first three the attacker's passives have their turn, at the others the target's.
enum class Occasion { Striking, Missing, StrikingCritically, Struck, Dodging, StruckCritically };
void firePassives(Occasion moment, const Exchange &exchange);

// A buff that grows with the damage that its owner has taken.
enum class DamageStages { OfHero, OfUnmovedBoss, OfShakenBoss };
void fireDamageStages(RoleBase &owner, DamageStages form);

void rearmPassives(RoleBase &healed);
void answerHarmfulBuff(RoleBase &owner);

} // namespace combat

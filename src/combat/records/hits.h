// One hit on its way to a target, and what may travel with it.
#pragma once
#include "engine/core/fields.h"
#include "engine/math/vector.h"

// Picks the defence that counts. Any other number passes all defence.
enum class AttackType { Phys, Magic };
// How the struck reacts: not at all, only when it is an enemy, or always, even when it is a hero.
enum class HurtType { NormalHurt, FlyHurt, None, OnlyEnemyHurt, AllHurt };

bool parseField(std::string_view text, AttackType &type);
bool parseField(std::string_view text, HurtType &type);
void formatField(AttackType type, std::string &out);
void formatField(HurtType type, std::string &out);

struct AttackParam {
    Vec3 force; // the push; with `forceIsPt` an offset from the attacker, and the push leads there
    HurtType hurtType = HurtType::NormalHurt;
    float damage = 0; // before defence, dodge and critical hits
    AttackType attackType = AttackType::Phys;
    bool forceIsPt = false;
};

struct Condition {
    int ConditionID = 0;
    float ConditionArgu = 0; // often a threshold
    int ConditionAttri = 0;  // which bonus applies
    int ConditionNum = 0;    // the bonus, or a count
    FIELDS(ConditionID, ConditionArgu, ConditionAttri, ConditionNum)
};

struct BuffProperties {
    int BuffID = 0;      // below 1: none
    int BuffTarget = 0;  // 1 and 2 the own side, 4 the struck
    float BuffRound = 0; // seconds
    float BuffRatio = 0; // chance in percent
    FIELDS(BuffID, BuffTarget, BuffRound, BuffRatio)
};

// The conditional bonus of one cast. The caster and its projectiles hold the same record.
struct ConditionData {
    Condition condition;
    float extraDamage = 0, hpAdd = 0, bloodsuck = 0, crit = 0, hitRatio = 0, dizzy = 0;
    float buffRate = 0; // added to the chance of `buff`
    BuffProperties buff;
};

struct BuffCdRecord {
    int buffID = 0;
    float curBuffCD = 0; // keeps falling below 0
};

/*
 * Holds a fighter's stats as plain floats and lists them as member pointers, so a loop can treat
 * them alike: stats.*FightAttribute::all[0] is HP.
 */
#pragma once

// What a fighter is worth in a fight.
struct FightAttribute {
    float HP = 0, Attack = 0, PhysicsDefense = 0, MagicDefense = 0, Speed = 0, Dodge = 0, IgnoreDefense = 0,
          CritChance = 0, CritDamage = 0, AbnormalCondition = 0, ColdDown = 0, AntiMd = 0, AntiCri = 0,
          AntiIgoD = 0, AntiCriDmg = 0, HitRate = 0, AntiPd = 0;

    // For sums and percentages over every attribute.
    static float FightAttribute::*const all[17];
};

// Follows the order of the fields. A new stat needs an entry here and a larger size in both
// places, or loops over the list miss it.
inline float FightAttribute::*const FightAttribute::all[17] = {
    &FightAttribute::HP,
    &FightAttribute::Attack,
    &FightAttribute::PhysicsDefense,
    &FightAttribute::MagicDefense,
    &FightAttribute::Speed,
    &FightAttribute::Dodge,
    &FightAttribute::IgnoreDefense,
    &FightAttribute::CritChance,
    &FightAttribute::CritDamage,
    &FightAttribute::AbnormalCondition,
    &FightAttribute::ColdDown,
    &FightAttribute::AntiMd,
    &FightAttribute::AntiCri,
    &FightAttribute::AntiIgoD,
    &FightAttribute::AntiCriDmg,
    &FightAttribute::HitRate,
    &FightAttribute::AntiPd,
};

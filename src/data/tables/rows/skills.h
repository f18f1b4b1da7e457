// Skills and the buffs that they leave behind.
#pragma once
#include "data/tables/table_text.h"
#include "engine/core/fields.h"
#include <string>
#include <vector>

// A skill of a hero, a card, a zecter or a set.
struct SkillData {
    int ID = 0;
    // Name and Describe are keys of texts; LName() and LDescribe() look them up for display.
    std::string Name, NamePic, Describe, Icon;
    std::string Record; // how it is cast: a file of `assets/skills`, or "FILE/boss"; none for a passive
    int SkillType = 0, CD = 0, TriggerRatio = 0, HurtNum = 0, HurtRate = 0;
    // Place 0 belongs to level 1. The lists may be shorter than the highest level, as the last
    // value then goes on, and an empty one counts as 0.
    std::vector<int> HurtRateAdd, CdRateAdd; // by skill level
    int HurtHpRate = 0, SuckBlood = 0, ConsumeHp = 0, Crit = 0, Clear = 0, AddHp = 0, ConditionID = 0,
        ConditionArgu = 0, ConditionAttri = 0, ConditionNum = 0, MultiTrg = 0;
    bool noTrg = false;
    int BuffID = 0, BuffTarget = 0;
    float BuffRound = 0;
    int BuffRatio = 0, PassiveAttri = 0, PassiveNum = 0, PassiveType = 0, AttackType = 0;
    std::string NeedIcon;
    // Level counts from 1 and decides which entry of the lists above applies. Nothing here holds
    // it to MaxLevel.
    int Level = 1, MaxLevel = 0;
    // The list behind fields() of the table: it names each data member, so a new column belongs
    // both above and here.
    FIELDS(ID, Name, NamePic, Describe, Icon, Record, SkillType, CD, TriggerRatio, HurtNum, HurtRate,
           HurtRateAdd, CdRateAdd, HurtHpRate, SuckBlood, ConsumeHp, Crit, Clear, AddHp, ConditionID,
           ConditionArgu, ConditionAttri, ConditionNum, MultiTrg, noTrg, BuffID, BuffTarget, BuffRound,
           BuffRatio, PassiveAttri, PassiveNum, PassiveType, AttackType, NeedIcon, Level, MaxLevel)

    std::string LName() const { return tableText(Name); }
    std::string LDescribe() const { return tableText(Describe); }
    // With HurtRateAdd 10, 20, 30, Level 2 gives 20 and Level 7 gives 30.
    int CurrentHurtRateAdd() const { return atLevel(HurtRateAdd); }
    int CurrentCdRateAdd() const { return atLevel(CdRateAdd); }

private:
    // Shared by both getters above, so that damage and cooldown lists follow the same rule at
    // their ends.
    int atLevel(const std::vector<int> &values) const;
};

// A lasting effect on a fighter.
struct BuffData {
    int ID = 0;
    // Describe is a key, too, and needs LDescribe() before it is shown.
    std::string Name, Describe, Icon;
    // isBad and isRemove are whole numbers, not bool as noTrg of SkillData is.
    int Status = 0, Type = 0, isBad = 0, TriggerRate = 0, AttackAdd = 0, HurtRate = 0, ReduceHurtRate = 0,
        MagicDefenseAdd = 0, PhysicsDefenseAdd = 0, Cooldown = 0, SpeedAdd = 0, HitAdd = 0, DodgeAdd = 0,
        CritRate = 0, ConsumeHpRate = 0, PerHurt = 0, PerResumeHp = 0, isRemove = 0, ImmuneRound = 0,
        Invalidphysics = 0, Invalidmagic = 0;
    // Fractions are kept here, whereas SuckBlood of SkillData is a whole number.
    float ResumeAdd = 0, SuckBlood = 0;
    std::string Influence;
    int TimeInf = 0, MaxTime = 0;
    float AtkNum = 0, AntiPd = 0, AntiMd = 0, AntiCri = 0, HitRate = 0, AntiIgoD = 0, AntiCriD = 0,
          Dodgeup = 0, Critup = 0;
    int IsSuperpose = 0, BuffPoint = 0;
    std::string BuffEffectName;
    int DebuffAdd = 0;
    // Also a fraction, unlike CD of SkillData.
    float CD = 0, IgnoreDefense = 0;
    FIELDS(ID, Name, Describe, Icon, Status, Type, isBad, TriggerRate, AttackAdd, HurtRate, ReduceHurtRate,
           MagicDefenseAdd, PhysicsDefenseAdd, Cooldown, SpeedAdd, HitAdd, DodgeAdd, CritRate, ConsumeHpRate,
           PerHurt, PerResumeHp, isRemove, ImmuneRound, Invalidphysics, Invalidmagic, ResumeAdd, SuckBlood,
           Influence, TimeInf, MaxTime, AtkNum, AntiPd, AntiMd, AntiCri, HitRate, AntiIgoD, AntiCriD, Dodgeup,
           Critup, IsSuperpose, BuffPoint, BuffEffectName, DebuffAdd, CD, IgnoreDefense)

    std::string LDescribe() const { return tableText(Describe); }
};

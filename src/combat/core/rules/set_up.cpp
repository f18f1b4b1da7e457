/*
 * Turns rows of the skill and hero tables into the numbers, skill slots and passives that an actor
 * fights with. Skill rows go through takeRow, which scales the damage by the attack it is given,
 * and makeReady then sets the cooldown state. Attack is copied into skills and attack steps, not
 * looked up later, so bonuses to it have to be added before those are filled.
 */
#include "combat/core/rules/set_up.h"
#include "combat/core/rules/passives.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skill_data_manager.h"
#include "inventory/heroes/skills.h"

namespace combat {

void setFullHp(RoleInfo &info, float hp)
{
    info.HP = info.curHp = hp;
}

void setAttackDamage(RoleInfo &info)
{
    // Each step gets its own copy of the attack, so a later change of attckNum needs another call.
    for (const auto &step : info.attacks)
        step->damage = info.attckNum;
}

void makeDoWithoutRecord(RoleInfo &info)
{
    Log::error("there is no record of the fighter " + std::to_string(info.RoleID));
    // At least 1 hit point is given: a HP of 0 becomes 1, while 500 stays 500.
    setFullHp(info, std::max(1.f, info.HP));
    setAttackDamage(info);
}

float duelCooldown(size_t place)
{
    // Places count from 0, so 3 is the fourth skill.
    return place == 3 ? 10 : place == 4 ? 15 : 0;
}

// --- Skills

std::vector<SkillData> activeSkills(const HeroData *hero)
{
    std::vector<SkillData> rows;
    if (hero)
        for (const auto &row : HeroSkills::getInitiativeSkill(*hero))
            if (row)
                rows.push_back(*row);
    return rows;
}

std::shared_ptr<HeroData> recordOfModel(int roleId, int model, int quality, int level)
{
    const auto hero = HeroRows::FindRoleNotClone(roleId);
    // The cast turns a negative model into a huge number, so this one comparison refuses both ends
    // of the range.
    if (!hero || size_t(model) >= hero->skins.size())
        return nullptr;
    return HeroRows::CreateRole(hero->skins[size_t(model)], quality, level);
}

void takeEffects(Skill &skill, const SkillData &row)
{
    skill.condition = {row.ConditionID, float(row.ConditionArgu), row.ConditionAttri, row.ConditionNum};
    skill.buffProperties = {row.BuffID, row.BuffTarget, row.BuffRound, float(row.BuffRatio)};
}

void takeRow(Skill &skill, const SkillData &row, float attack)
{
    skill.skillType = SkillType(row.SkillType);
    skill.attackType = AttackType(row.AttackType);
    skill.skillCD = float(row.CD - row.CurrentCdRateAdd());
    skill.HurtRate = float(row.HurtRate);
    skill.HurtRateAdd = float(row.CurrentHurtRateAdd());
    // damageAt is handed only the attack, so the rates it may need from the skill are set before
    // it is asked.
    skill.damage = skill.damageAt(attack);
    skill.TriggerRatio = row.TriggerRatio;
    skill.SuckBlood = row.SuckBlood;
    skill.ConsumeHp = row.ConsumeHp;
    skill.addHP = float(row.AddHp);
    takeEffects(skill, row);
}

void makeReady(Skill &skill, const RoleInfo &info)
{
    skill.curCDtime = -1;
    // A percentage becomes a fraction: a colddown of 20 gives 0.2.
    skill.reduceCD = float(info.colddown) / 100;
}

void fillSlotOfModel(Skill &skill, SkillData row, int level, const RoleInfo &info)
{
    // takeRow overwrites attackType with that of the row, so the template's is kept here and put
    // back at the end.
    const AttackType ofTemplate = skill.attackType;
    row.Level = std::max(1, level);
    takeRow(skill, row, info.attckNum);
    makeReady(skill, info);
    skill.attackType = ofTemplate;
}

void takeVariantRow(Skill &variant, int level, const RoleInfo &info)
{
    const auto row = SkillDataManager::CreateSkill(variant.skillId);
    if (!row)
        return;
    row->Level = level;
    takeRow(variant, *row, info.attckNum);
    // Unlike makeReady this leaves curCDtime alone, so a cooldown that is running goes on.
    variant.reduceCD = float(info.colddown) / 100;
}

void resetConditionData(RoleBase &actor)
{
    // A new object replaces the old one, so whoever still shares the old data keeps it unchanged.
    // Slot 0 has to be filled before this.
    actor.data = std::make_shared<ConditionData>();
    actor.data->buff = actor.roleInfo->skill(0).buffProperties;
}

// --- Passives

void addPassive(RoleBase &actor, const std::shared_ptr<SkillData> &passive)
{
    if (passive)
        actor.PassiveSkills.emplace_back(*passive).noTrg = true;
}

void addPassives(RoleBase &actor, const std::vector<std::shared_ptr<SkillData>> &passives)
{
    for (const auto &passive : passives)
        addPassive(actor, passive);
}

void addPassives(RoleBase &actor, const std::vector<int> &ids)
{
    for (const int id : ids)
        if (id > 0)
            addPassive(actor, SkillDataManager::CreateSkill(id));
}

bool givesLastingBuff(const SkillData &passive)
{
    return passive.ConditionID == Always && passive.BuffID > 0;
}

Buff lastingBuff(const SkillData &passive, float damage)
{
    return Buff(passive.BuffID, passive.BuffRound, damage, true);
}

void addCommonBonus(RoleInfo &info, const SkillData &passive)
{
    // Attack is multiplied, the others are added or subtracted. With 20, an attack of 100 becomes
    // 120, and a second such passive makes it 144. Hp and Cooldown match no branch and change
    // nothing here.
    const float amount = float(passive.PassiveNum);
    const PassiveBonus bonus = PassiveBonus(passive.PassiveAttri);
    if (bonus == PassiveBonus::Critical)
        info.criRate += amount;
    else if (bonus == PassiveBonus::Attack)
        info.attckNum *= 1 + amount / 100;
    else if (bonus == PassiveBonus::Dodge)
        info.missRadio += amount;
    else if (bonus == PassiveBonus::Guard)
        info.reduceDamage -= amount;
}

} // namespace combat

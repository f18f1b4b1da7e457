// What the set-ups of heroes and of enemies share: from the tables' rows to numbers, slots and passives.
#pragma once
#include "combat/core/actors/role_base.h"

struct HeroData;
class Enemy;

namespace combat {

// The "PassiveAttri" of a passive in the skill table: which number it raises for the whole fight.
enum class PassiveBonus { Critical = 1, Attack = 3, Hp = 4, Cooldown = 6, Dodge = 7, Guard = 8 };

// Attack, defences and ratings, from a hero's record or its fight attribute.
template<class Source> void takeRatings(RoleInfo &info, const Source &from)
{
    info.attckNum = from.Attack;
    info.invalidphysics = int(from.PhysicsDefense);
    info.invalidmagic = int(from.MagicDefense);
    info.AntiPd = from.AntiPd;
    info.AntiMd = from.AntiMd;
    info.Miss = from.Dodge;
    info.HitRate = from.HitRate;
    info.CritChance = from.CritChance;
    info.AntiCri = from.AntiCri;
    info.selfCritDamge = from.CritDamage;
    info.AntiCriDmg = from.AntiCriDmg;
    info.IgnoreDefense = from.IgnoreDefense;
    info.AntiIgoD = from.AntiIgoD;
}
void setFullHp(RoleInfo &info, float hp);
void setAttackDamage(RoleInfo &info);
// For an actor whose record is missing: it can still be beaten, so that the fight ends.
void makeDoWithoutRecord(RoleInfo &info);
// In a fight between players everybody has this part of the hit points.
constexpr float pvpShareOfHp = 0.3f;
// In a duel the two strongest skills, the fourth and the fifth, do not begin ready.
float duelCooldown(size_t place);

// The skills that the present step of a special boss's plan allows, as often as it says.
void learnStep(Enemy &boss);

// Copies, which the fight may write to. None for no hero.
std::vector<SkillData> activeSkills(const HeroData *hero);
// The hero's record as that model. None when it has no such one.
std::shared_ptr<HeroData> recordOfModel(int roleId, int model, int quality, int level);

void takeEffects(Skill &skill, const SkillData &row); // its condition and its buff
void takeRow(Skill &skill, const SkillData &row, float attack);
void makeReady(Skill &skill, const RoleInfo &info); // and shortens its cooldown by the actor's `colddown`
// After a change of model. The skill keeps the kind of damage that its template gives it.
void fillSlotOfModel(Skill &skill, SkillData row, int level, const RoleInfo &info);
void takeVariantRow(Skill &variant, int level, const RoleInfo &info);
// Slot 0 carries the cast's buff from here on.
void resetConditionData(RoleBase &actor);

void addPassive(RoleBase &actor, const std::shared_ptr<SkillData> &passive); // none is skipped
void addPassives(RoleBase &actor, const std::vector<std::shared_ptr<SkillData>> &passives);
void addPassives(RoleBase &actor, const std::vector<int> &ids);
bool givesLastingBuff(const SkillData &passive);
Buff lastingBuff(const SkillData &passive, float damage);
// The kinds that work alike for all; hit points and cooldown are up to the caller.
void addCommonBonus(RoleInfo &info, const SkillData &passive);

} // namespace combat

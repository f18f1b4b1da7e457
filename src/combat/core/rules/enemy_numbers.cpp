// Where an enemy's numbers and skills come from: the enemy table, another player's snapshot, or a hero's
// record.
#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/set_up.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/summon_manager.h"
#include "combat/ports/battle_hud.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/rows.h"
#include "inventory/heroes/skills.h"

using namespace combat;

namespace {

// InitData picks one; it decides which set-up runs and how passives count.
enum class EnemyKind { Monster, Opponent, Boss };

void setUpMonster(Enemy &enemy)
{
    RoleInfo &info = *enemy.roleInfo;
    const auto row = HeroRows::getEnemyData(info.RoleID);
    if (!row)
        return makeDoWithoutRecord(info);
    // The table's base values are for level 1: 1000 HP with 50 per level make 1200 at level 5.
    const float grown = float(info.level - 1);
    info.slv = row->Quality;
    info.CritChance = row->CritChance;
    info.Miss = std::min(row->Dodge, 70.f);
    setFullHp(info, row->HP + row->HPInc * grown);
    info.attckNum = row->Attack + row->AttackInc * grown;
    info.invalidphysics = int(row->PhysicsDefense + row->PhysicsDefenseInc * grown);
    info.invalidmagic = int(row->MagicDefense + row->MagicDefenseInc * grown);
    setAttackDamage(info);
    // Has to follow attckNum, from which each skill's damage is worked out.
    for (const auto &skill : info.skills) {
        enemy.curSkills.push_back(skill->skillId);
        skill->damage = skill->damageAt(info.attckNum);
    }
    addPassives(enemy, std::vector{row->Skill});
}

const PVPEnemyData &snapshotOf(const RoleInfo &info)
{
    return PvpState::EnemyData[size_t(PvpState::GetPVPEnemyID(info.RoleID))];
}

// The numbers come from a server, and so from anybody.
FightAttribute madePossible(FightAttribute numbers)
{
    // NaN needs its own test because it compares false with both bounds. A value of -5 becomes 0,
    // and an infinite one 1e9.
    for (const auto number : FightAttribute::all)
        numbers.*number = std::isnan(numbers.*number) ? 0 : clamp(numbers.*number, 0, 1e9f);
    // A snapshot without HP still counts as 1 before the PvP share is taken.
    numbers.HP = std::max(numbers.HP, 1.f);
    return numbers;
}

void setUpOpponent(Enemy &enemy)
{
    RoleInfo &info = *enemy.roleInfo;
    const PVPEnemyData &snapshot = snapshotOf(info);
    const HeroData *hero = snapshot.roleData.get();
    if (!hero)
        return makeDoWithoutRecord(info);
    const FightAttribute numbers = madePossible(snapshot.fightAttribute);
    setFullHp(info, numbers.HP * pvpShareOfHp);
    takeRatings(info, numbers);
    info.slv = hero->Quality;
    info.level = hero->Level;
    // madePossible has capped the value at 1e9, so it fits an int before the minimum is taken.
    info.colddown = std::min(int(numbers.ColdDown), RoleInfo::mostColddown);
    setAttackDamage(info);

    const std::vector<SkillData> rows = activeSkills(hero);
    for (size_t place = 0; place < rows.size(); ++place) {
        Skill &skill = info.skill(enemy.getSkillIndex(rows[place].ID));
        enemy.curSkills.push_back(rows[place].ID);
        const int drainChance = skill.TriggerRatio; // stays the template's
        takeRow(skill, rows[place], info.attckNum);
        skill.TriggerRatio = drainChance;
        // Only one against one staggers the first use by place; in side against side every skill
        // is ready at once.
        skill.curCDtime = isLevel(LevelType::PVP) ? duelCooldown(place) : 0;
    }
    addPassive(enemy, HeroSkills::getPassivitySkill(*hero));
    addPassive(enemy, HeroSkills::getZecterSkill(*hero));
    addPassive(enemy, HeroSkills::getEquipmentsCOmbinationSkill(hero));
    addPassives(enemy, snapshot.cardSkill);
}

void beginPlan(Enemy &boss)
{
    // The plan starts from its first step, so curBossAI is set back before SettingBossAI is
    // called.
    boss.NoBuffState = true;
    boss.curBossAI = 0;
    boss.SettingBossAI();
    if (SummonManager::Instance)
        SummonManager::Instance->getArgIndex(100);
}

void setUpBoss(Enemy &enemy)
{
    RoleInfo &info = *enemy.roleInfo;
    // The lookup needs slv as it stands here; further down it is overwritten with the record's
    // Quality.
    const auto hero = HeroRows::getBossData(info.RoleID, info.slv, info.level);
    if (!hero)
        return makeDoWithoutRecord(info);
    setFullHp(info, hero->HP);
    takeRatings(info, *hero);
    info.slv = hero->Quality;
    setAttackDamage(info);
    for (const SkillData &row : activeSkills(hero.get())) {
        enemy.curSkills.push_back(row.ID);
        takeRow(info.skill(enemy.getSkillIndex(row.ID)), row, info.attckNum);
    }
    addPassive(enemy, HeroSkills::getPassivitySkill(*hero));
    if (isSpecialBossLevel())
        beginPlan(enemy);
    addPassives(enemy, hero->Passive);
}

// The damage that was worked out before stays as it is.
void applyEnemyPassive(Enemy &enemy, const SkillData &passive, EnemyKind kind)
{
    RoleInfo &info = *enemy.roleInfo;
    // Only in PvP levels does the buff get the enemy's attack to work with; elsewhere it gets 0.
    if (givesLastingBuff(passive))
        enemy.addBuffToList(lastingBuff(passive, isPvpLevel() ? info.attckNum : 0), false,
                            kind == EnemyKind::Boss);
    addCommonBonus(info, passive);
    // PassiveNum is a percentage: 15 gives 0.15, and 1000 HP become 1150.
    const float part = float(passive.PassiveNum) / 100;
    if (PassiveBonus(passive.PassiveAttri) == PassiveBonus::Hp)
        setFullHp(info, info.HP * (1 + part));
    // Both skill forms are covered. For a boss the last such passive replaces the earlier ones,
    // for others they add up: 10 and 20 give a boss 0.2 and an opponent 0.3.
    if (PassiveBonus(passive.PassiveAttri) == PassiveBonus::Cooldown)
        for (const SkillSlots *form : {&info.skills, &info.transSkills})
            for (const auto &skill : *form)
                skill->reduceCD = kind == EnemyKind::Boss ? part : skill->reduceCD + part;
}

void setUpEnemyVariants(Enemy &enemy)
{
    RoleInfo &info = *enemy.roleInfo;
    // A variant takes the level of the skill it belongs to, found by its id. Without a match it
    // stays at 1; with several, the last one counts.
    for (const auto &variant : info.SeveralSkill) {
        int level = 1;
        for (const auto &skill : info.skills)
            if (std::ranges::count(variant->skillIDs, skill->skillId))
                level = skill->curSkillLevel;
        takeVariantRow(*variant, level, info);
    }
    // Slot and size are looked up anew each turn, so no reference goes stale if ChangeToBro alters
    // the skills.
    for (int slot = 0; slot < int(info.skills.size()); ++slot)
        if (info.skill(slot).isBrotherSkill) {
            info.skill(slot).curBrother = enemy.GetBrotherSkill();
            enemy.ChangeToBro(slot);
        }
}

// A copy from the pool has fought before.
void forgetLastFight(Enemy &enemy)
{
    enemy.BuffClear();
    enemy.buffRecords.clear();
    enemy.curSkills.clear();
    enemy.PassiveSkills.clear();
    enemy.roleInfo->restoreTemplate();
}

void takePassivesOfModel(Enemy &enemy, const HeroData &model, const HeroData *snapshot)
{
    // Outside PvP the snapshot is null, and the model's own passive is all that is taken.
    addPassive(enemy, HeroSkills::getPassivitySkill(model));
    if (!snapshot)
        return;
    addPassive(enemy, HeroSkills::getZecterSkill(*snapshot));
    addPassive(enemy, HeroSkills::getEquipmentsCOmbinationSkill(&model));
    std::string head = model.RoleIcon;
    // Searches from the front after each cut until no "_1" is left: "icon_1" becomes "icon". The
    // cut-down name is what the HUD gets.
    for (size_t at; (at = head.find("_1")) != head.npos;)
        head.erase(at, 2);
    hud().showOpponentHead(enemy.MutilPVPid, head);
}

} // namespace

void combat::learnStep(Enemy &boss)
{
    // The boss must have its `ai` set by now. The step's skills replace curSkills altogether.
    const AiData &step = *boss.ai;
    boss.curSkills = step.skills;
    // Skills and cooldowns are paired by place, and the shorter list ends the loop: with three
    // skills and two cooldowns, the third skill keeps the cooldown it had.
    for (size_t i = 0; i < std::min(step.skills.size(), step.skillcd.size()); ++i)
        boss.roleInfo->skill(boss.getSkillIndex(step.skills[i])).skillCD = float(step.skillcd[i]);
}

void Enemy::InitData()
{
    if (!roleInfo)
        roleInfo = get<RoleInfo>();
    RoleInfo &info = *roleInfo;
    // A clone keeps the numbers it already has; nothing below may reset them.
    if (info.isClone)
        return;
    // The set-ups append to curSkills, so without this a reused enemy would list its old skills
    // too.
    forgetLastFight(*this);
    if (info.haveSerialModel)
        info.splitIntoModels();

    // The role type is asked first, so a plain enemy stays a Monster even in a PvP level.
    const EnemyKind kind = info.roleType == EnumRoleType::Enemy ? EnemyKind::Monster
                           : isPvpLevel()                       ? EnemyKind::Opponent
                                                                : EnemyKind::Boss;
    if (kind == EnemyKind::Monster)
        setUpMonster(*this);
    else if (kind == EnemyKind::Opponent)
        setUpOpponent(*this);
    else
        setUpBoss(*this);
    // Passives come after the set-up, since they raise the HP and ratings it has just written.
    for (const SkillData &passive : PassiveSkills)
        applyEnemyPassive(*this, passive, kind);
    if (kind != EnemyKind::Monster) {
        info.runRadius = 30;
        info.walkRadius = 20;
        setUpEnemyVariants(*this);
    }
    // Read last, when the set-up, the passives and the variants are done with the skills.
    attackRadius = float(info.attack(0).attackRadius);
}

void Enemy::HeroRest()
{
    RoleInfo &info = *roleInfo;
    Restmaterial();
    collectRenderers();
    AddForce({}, false);
    stopMove = false;
    PassiveSkills.clear();

    // The new model's skills are as far as those in the same places were.
    if (const auto model = recordOfModel(info.RoleID, info.curModel, info.slv, info.level)) {
        // The levels come from the record the fight began with: the snapshot in PvP, the boss row
        // elsewhere.
        const auto before = isPvpLevel() ? snapshotOf(info).roleData
                                         : HeroRows::getBossData(info.RoleID, info.slv, info.level);
        const std::vector<SkillData> rows = activeSkills(model.get()), learnt = activeSkills(before.get());
        for (size_t place = 0; place < rows.size(); ++place) {
            Skill &skill = info.skill(getSkillIndex(rows[place].ID));
            // A place the earlier record lacks uses the new row's own level: with learnt levels 3
            // and 5, a third skill takes its level from `rows`.
            fillSlotOfModel(skill, rows[place], (place < learnt.size() ? learnt : rows)[place].Level, info);
            curSkills.push_back(skill.skillId);
        }
        takePassivesOfModel(*this, *model, isPvpLevel() ? before.get() : nullptr);
    }

    // Has to come before the lasting buffs are added below, or it would wipe them as well.
    if (!info.switchesWithFirstSkill())
        BuffClear();
    // The switch skill and the first skill begin with their cooldown running, so neither is ready
    // straight after the change.
    for (const int slot : {info.switchSlot(), 0})
        info.skill(slot).curCDtime = info.skill(slot).cooldown(info.CDnumber);
    // Only lasting buffs are given here; the HP, cooldown and common bonuses of applyEnemyPassive
    // are not applied again.
    for (const SkillData &passive : PassiveSkills)
        if (givesLastingBuff(passive))
            addBuffToList(lastingBuff(passive, 0), false, true);
    resetConditionData(*this);
}

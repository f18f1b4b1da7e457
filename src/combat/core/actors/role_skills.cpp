// Choosing a skill, and the records that take each other's place in the slots.
#include "combat/core/actors/enemy.h"
#include "combat/core/rules/fight.h"
#include "combat/core/rules/set_up.h"
#include "combat/core/scene/level_manager.h"
#include "data/tables/rows/heroes.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"

using namespace combat;

// Finds the slot whose record has this id or lists it among its variants, so an id kept in
// curSkills still leads to its slot after a swap, as long as the new record lists it. An unknown
// id gives 0, just like a find in the first slot.
int RoleBase::getSkillIndex(int skillId) const
{
    const SkillSlots &slots = roleInfo->skills;
    const auto found = std::ranges::find_if(slots, [=](const auto &skill) {
        return skill->skillId == skillId || std::ranges::count(skill->skillIDs, skillId);
    });
    return found == slots.end() ? 0 : int(found - slots.begin());
}

// Covers only what holds for the actor as a whole. Whether a single skill is ready is asked in
// choseNextSkill.
bool RoleBase::SkillCDjudge() const
{
    return !silenttime && !roleInfo->skills.empty() && curskillCD <= 0;
}

static void removeFirst(std::vector<int> &ids, int id)
{
    // One occurrence goes at most: a duplicate stays, and an id that is absent changes nothing.
    if (const auto found = std::ranges::find(ids, id); found != ids.end())
        ids.erase(found);
}

// Collects the ready skills in tempSkill and settles on one. When none is ready, CurSkill and
// skillRadius keep their values from the last choice.
bool RoleBase::choseNextSkill()
{
    RoleInfo &info = *roleInfo;
    tempSkill.clear();
    for (const int id : curSkills)
        if (info.skill(getSkillIndex(id)).isReady())
            tempSkill.push_back(id);
    if (info.isTrans)
        removeFirst(tempSkill, info.skill(RoleInfo::formSlot).skillId);
    if (tempSkill.empty())
        return false;

    // A special boss follows its plan, though it draws like the others.
    const int drawn = drawOne(tempSkill);
    // tempSkill keeps the order of curSkills, so a boss with a plan takes the earliest ready id of
    // that list.
    const bool followsPlan = info.roleType == EnumRoleType::Boss && isSpecialBossLevel();
    // CurSkill holds a slot, not a skill id.
    CurSkill = getSkillIndex(followsPlan ? tempSkill.front() : drawn);
    skillRadius = float(currentSkill().skillRadius);
    return true;
}

// The record of one of a skill's variants, or none.
static std::shared_ptr<Skill> variantOf(const Skill &skill, int which, const RoleInfo &info)
{
    // A negative index becomes a huge size_t, so one test covers both ends: with three variants,
    // -1 and 3 both give none.
    if (size_t(which) >= skill.skillIDs.size())
        return nullptr;
    const auto found = std::ranges::find(info.SeveralSkill, skill.skillIDs[size_t(which)], &Skill::skillId);
    return found == info.SeveralSkill.end() ? nullptr : *found;
}

// Puts the variant at curSeverlID into the slot, or leaves the slot alone when there is none. The
// slot then shares that record with SeveralSkill, and nothing of the old one, such as its cooldown
// or level, is carried over as in ChangeToBro.
void RoleBase::changeSkillIndex(int curskills)
{
    const Skill &now = roleInfo->skill(curskills);
    if (const auto stage = variantOf(now, now.curSeverlID, *roleInfo))
        roleInfo->skills[size_t(curskills)] = stage;
}

// Gives a place counted from 1 in brothers, or 0 for none. The order of the fight list decides
// among several: with brothers 7 and 9, a list that has 9 before 7 gives 2.
int RoleBase::GetBrotherSkill() const
{
    if (!isHero())
        return 0;
    const std::vector<int> &brothers = roleInfo->brothers;
    for (const auto &member : HeroRoster::Instance().fightRoleList)
        if (const auto found = std::ranges::find(brothers, member ? baseIdOf(*member) : -1);
            found != brothers.end()) // whatever he wears
            return int(found - brothers.begin()) + 1;
    return 0;
}

void RoleBase::ChangeToBro(int curskills)
{
    // This refers to the record in the slot, which the swap may destroy, so everything is copied
    // from it before the slot is assigned.
    const Skill &old = roleInfo->skill(curskills);
    const auto variant = variantOf(old, old.curBrother, *roleInfo);
    if (!variant)
        return;
    // Each record's own ChangeOtherskill tells which field holds the number. If the old one has it
    // off with curBrother 2 and the variant has it on, the variant's nextBrother becomes 2.
    const int brother = old.ChangeOtherskill ? old.nextBrother : old.curBrother;
    (variant->ChangeOtherskill ? variant->nextBrother : variant->curBrother) = brother;
    // With the list of ids handed on, getSkillIndex still finds the slot by them and the next swap
    // can look up its variant.
    variant->skillIDs = old.skillIDs;
    // A skill that is cooling down must not come back fresh through the swap.
    variant->curCDtime = old.curCDtime;
    variant->curSkillLevel = old.curSkillLevel;
    roleInfo->skills[size_t(curskills)] = variant;
}

// Reaches only the records now in the slots; the effects of one that was swapped out are not
// touched.
void RoleBase::effectClear()
{
    for (const auto &skill : roleInfo->skills)
        for (const EffectPoint &point : skill->effectPoints)
            setActive(point.effectShow, false);
}

// The factor database scales attckNum and the damages only: at 0.5, an attckNum of 200 becomes
// 100, while speeds, chances and cooldowns are taken as they are. Values are set from the actor,
// not multiplied onto the clone's own, so a repeated call does not compound.
void RoleBase::CloneProperty(RoleBase &actor, float database)
{
    RoleInfo &own = *roleInfo;
    const RoleInfo &from = *actor.roleInfo;
    attackRadius = float(own.attack(0).attackRadius);

    static constexpr float RoleInfo::*copied[] = {
        &RoleInfo::runRadius, &RoleInfo::walkRadius, &RoleInfo::runSpeed, &RoleInfo::walkSpeed,
        &RoleInfo::AntiPd,    &RoleInfo::CritChance, &RoleInfo::AntiMd,   &RoleInfo::AntiCri,
        &RoleInfo::AntiIgoD,  &RoleInfo::AntiCriDmg, &RoleInfo::HitRate,  &RoleInfo::IgnoreDefense};
    for (const auto number : copied)
        own.*number = from.*number;
    own.attckNum = from.attckNum * database;
    own.colddown = std::min(from.colddown, RoleInfo::mostColddown);
    own.selfCritDamge = from.critDamage;

    // Wraps around when the actor has fewer attacks: with two of his and five here, the sources
    // are 0, 1, 0, 1, 0. The test for empty keeps the remainder from dividing by zero.
    for (size_t i = 0; i < own.attacks.size() && !from.attacks.empty(); ++i)
        own.attacks[i]->damage = from.attacks[i % from.attacks.size()]->damage * database;
    for (size_t i = 0; i < own.skills.size() && !from.skills.empty(); ++i) {
        Skill &skill = *own.skills[i];
        const Skill &model = *from.skills[i % from.skills.size()];
        skill.damage = model.damage * database;
        skill.skillType = model.skillType;
        skill.skillCD = model.skillCD;
        skill.HurtRate = model.HurtRate;
        skill.HurtRateAdd = model.HurtRateAdd;
        // The actor's running cooldown is not taken over.
        skill.curCDtime = -1;
    }
    // Not added to what a pooled clone had before, where the form's skill would stay behind.
    curSkills = actor.curSkills;
    removeFirst(curSkills, own.skill(RoleInfo::formSlot).skillId);
}

void RoleBase::ChangeModel(int, float animatime)
{
    RoleInfo &info = *roleInfo;
    // Each model gets an equal share of the list: 12 entries for 3 models make 4. A ModelCount of
    // 0 counts as 1, which avoids a division by zero.
    info.takeModel(info.Kavroattcks.size() / size_t(std::max(1, info.ModelCount)));
    removeBuffs(&Buff::isPassive);
    effectPoints.keepFront(); // the point that is changing the model, which its playback is about to drop
    HeroRest();
    // An id that is no longer in a slot would pass for slot 0 in getSkillIndex, so the list is
    // built anew from the slots.
    curSkills.clear();
    for (const auto &skill : info.skills)
        curSkills.push_back(skill->skillId);
    if (Enemy *boss = as<Enemy>(); boss && boss->isInitAI) // it follows a plan
        learnStep(*boss);

    const Skill &skill = currentSkill();
    moveMents.clear();
    moveMents.appendLater(skill.moveMents, animatime);
    damagePoints.clear();
    damagePoints.appendLater(skill.damagePoints, animatime);
    // Appended without clearing, unlike the others, because the front point kept above must
    // survive.
    effectPoints.appendLater(skill.effectPoints, animatime);
    rotationPoints.refill(skill.rotationPoints);
    cameraeffectPoints.clear();
    // Cleared for everyone, but filled again only for the controlled actor outside MultiPvP.
    if (isControlled() && !isLevel(LevelType::MultiPvP))
        cameraeffectPoints.appendLater(skill.cameraEffectPoints, animatime);

    NoBuffState = false;
}

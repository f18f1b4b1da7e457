#include "combat/core/states/casting.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/buff_area.h"
#include "engine/core/log.h"
#include "framework/core/m_debug.h"

namespace combat {

// --- Records

Skill &playedSkill(const Fighter &caster)
{
    const RoleInfo &info = *caster.roleInfo;
    const auto slot = size_t(caster.CurSkill);
    return info.isTrans && slot < info.transSkills.size() ? *info.transSkills[slot] : caster.currentSkill();
}

const SkillAnimation *segmentOf(const Skill &skill)
{
    const auto index = size_t(skill.curMultiAnima);
    return skill.haveMultiAimationName && index < skill.SkillAniamtions.size() ? &skill.SkillAniamtions[index]
                                                                               : nullptr;
}

const Points &runningPart(const Skill &skill)
{
    const Points *segment = segmentOf(skill);
    return segment ? *segment : skill;
}

bool hasNextSegment(const Skill &skill)
{
    return skill.haveMultiAimationName && skill.curMultiAnima + 1 < int(skill.SkillAniamtions.size());
}

int loopCount(const Skill &skill, const Points &part)
{
    return skill.isLoop ? int(part.animaEnd) : 1;
}

void takeMoveWindow(Skill &skill, const SkillAnimation &segment)
{
    skill.canMove = segment.canMove;
    skill.moveSpeedInSkill = segment.moveSpeed;
    skill.moveStartAnimapoint = segment.moveStartAnimapoint;
    skill.moveEndAnimapoint = segment.moveEndAnimapoint;
}

void takeSegment(Skill &skill, const SkillAnimation &segment)
{
    takeMoveWindow(skill, segment);
    skill.isLoop = segment.isLoop;
    skill.stopTotarget = segment.stopTotarget;
    skill.stopdistance = segment.stopdistance;
}

int variantId(const Skill &skill, int index)
{
    return skill.skillIDs.empty() ? skill.skillId : skill.skillIDs[size_t(index) % skill.skillIDs.size()];
}

int buttonId(const Skill &skill)
{
    return skill.isSeveralID || skill.isBrotherSkill || skill.curBrother > 0 ? variantId(skill, 0)
                                                                             : skill.skillId;
}

float stageWindow(const Skill &skill, int stage)
{
    return size_t(stage) < skill.SeveralCDs.size() ? float(skill.SeveralCDs[size_t(stage)]) : 0;
}

float heroCooldown(const Skill &skill, float added)
{
    return std::max(1.f, skill.skillCD * std::max(0.01f, 1 - skill.reduceCD) + added);
}

// --- The start

void giveBuff(RoleBase &to, int id, float time, float damage)
{
    if (id > 0)
        to.addBuffToList(Buff(id, time, damage));
}

void protectBy(Fighter &caster, const Skill &skill)
{
    caster.PhysicsMov = skill.isPhysicsMove;
    caster.nochangeState = skill.notChangeState;
    caster.damagNohurt = skill.damagNohurt;
}

void rollCastPassives(Fighter &caster)
{
    for (const SkillData &passive : caster.PassiveSkills) {
        if (passive.ConditionID != BuffOnCast || !chance(float(passive.BuffRatio)))
            continue;
        const bool isOwn = passive.BuffTarget == ToSelf || passive.BuffTarget == ToOwnSide;
        if (RoleBase *to = isOwn ? &caster : passive.BuffTarget == ToOpponent ? caster.Target.get() : nullptr)
            giveBuff(*to, passive.BuffID, passive.BuffRound, caster.roleInfo->attckNum);
    }
}

void payHp(Fighter &caster, const Skill &skill)
{
    RoleInfo &info = *caster.roleInfo;
    if (const float cost = info.HP * float(skill.ConsumeHp) / 100; info.curHp > cost)
        info.curHp -= cost;
}

static bool holdsFor(const Condition &condition, const Fighter &caster)
{
    const RoleInfo &own = *caster.roleInfo;
    const RoleInfo *other = caster.Target ? caster.Target->roleInfo.get() : nullptr;
    switch (condition.ConditionID) {
    case OwnHpBelow:
        return own.curHp / own.HP < condition.ConditionArgu;
    case TargetHpBelow:
        return other && other->curHp / other->HP < condition.ConditionArgu;
    case HpCompared:
        return other &&
               (int(condition.ConditionArgu) != 0 ? own.curHp < other->curHp : own.curHp > other->curHp);
    default:
        return false;
    }
}

static void grantBonus(ConditionData &data, const Skill &skill)
{
    static constexpr struct {
        float ConditionData::*bonus;
        bool isPartOfDamage;
    } byAttribute[] = {
        {&ConditionData::extraDamage, true}, {&ConditionData::hpAdd, true},
        {&ConditionData::bloodsuck, false},  {&ConditionData::crit, false},
        {&ConditionData::hitRatio, false},   {&ConditionData::dizzy, false},
        {&ConditionData::buffRate, false},
    };
    const auto index = size_t(skill.condition.ConditionAttri - 1);
    if (index >= std::size(byAttribute))
        return;
    const auto amount = float(skill.condition.ConditionNum);
    data.*byAttribute[index].bonus = byAttribute[index].isPartOfDamage ? skill.damage * amount / 100 : amount;
}

// Each held buff of the wanted kind is a chance for the hits to carry the skill's own.
static void rollForHeldBuffs(Fighter &caster, const Skill &skill)
{
    caster.data = nullptr;
    for (const auto &held : caster.buffLists) {
        if (held->BuffID != skill.condition.ConditionNum || !chance(skill.buffProperties.BuffRatio))
            continue;
        caster.data = std::make_shared<ConditionData>();
        caster.data->buff = skill.buffProperties;
        if (caster.isHero())
            caster.data->condition = skill.condition;
        return;
    }
}

static void takeOff(Fighter &caster, Buff &buff)
{
    buff.BuffRemove(caster);
    caster.removeBuffFromList(buff);
}

static void consumeBuff(Fighter &caster, const Condition &condition)
{
    Buff *held = caster.findBuff(condition.ConditionNum);
    if (held || caster.isHero())
        caster.data = nullptr;
    if (!held)
        return;
    caster.SkillHurtAddBase = condition.ConditionArgu * float(held->percentage / 100) + 100;
    takeOff(caster, *held);
}

void applyEntryEffects(Fighter &caster, const Skill &skill)
{
    constexpr int buffOfFixedLife = 174; // on a hero it does not last longer with the skill's level
    const BuffProperties &buff = skill.buffProperties;
    if (skill.skillType == SkillType::BuffSkill) {
        const bool isFixed = caster.isHero() && buff.BuffID == buffOfFixedLife;
        giveBuff(caster, buff.BuffID, buff.BuffRound + (isFixed ? 0 : skill.HurtRateAdd), skill.damage);
    } else if (skill.skillType == SkillType::ConditionSkill) {
        if (holdsFor(skill.condition, caster))
            grantBonus(*caster.data, skill);
    } else if (skill.condition.ConditionID == WhileHoldingBuff) {
        rollForHeldBuffs(caster, skill);
    } else if (skill.condition.ConditionID == ConsumesBuff) {
        consumeBuff(caster, skill.condition);
    }
}

static std::string skillStateName(const Fighter &caster, const char *stem)
{
    return (caster.roleInfo->isTrans ? "Trans" : "") + (stem + std::to_string(caster.CurSkill));
}

void playSegmentAnimation(Fighter &caster, const Skill &played)
{
    caster.play("Skill" + std::to_string(caster.CurSkill) + "-" + std::to_string(played.curMultiAnima));
}

// A variant or a later stage may have a state of its own: "Skill0.2" beside "Skill0".
static void playMainAnimation(Fighter &caster, const Skill &played)
{
    if (segmentOf(played) && !caster.roleInfo->isTrans)
        return playSegmentAnimation(caster, played);
    const std::string state = skillStateName(caster, "Skill");
    const std::string own = state + "." + std::to_string(int(caster.animator->get("CurSkillIndex")));
    caster.play(!played.skillIDs.empty() && caster.animator->has(own) ? own : state);
}

void playSkillAnimation(Fighter &caster, const Skill &played)
{
    if (played.havaPre)
        caster.play(skillStateName(caster, "SkillPre"));
    else
        playMainAnimation(caster, played);
}

static void transferStacks(Fighter &caster, const Skill &played)
{
    Buff *held = caster.findBuff(played.condition.ConditionNum);
    if (!held)
        return;
    const BuffProperties &wanted = played.buffProperties;
    Buff heir = Buff(wanted.BuffID, wanted.BuffRound, caster.roleInfo->attckNum)
                    .stacking(played.condition.ConditionNum);
    heir.curAddcount = held->curAddcount;
    heir.percentage = 100 * heir.curAddcount;
    takeOff(caster, *held);
    MDebug::Log(heir.curAddcount);
    caster.addBuffToList(heir, true);
}

void applyStacks(Fighter &caster, const Skill &played)
{
    if (played.condition.ConditionID == TransfersStacks)
        transferStacks(caster, played);
    for (const SkillData &passive : caster.PassiveSkills)
        if (passive.ConditionID == StacksOnCast && chance(float(passive.BuffRatio)) && passive.BuffID > 0 &&
            !caster.IsHaveBuff(passive.ConditionArgu))
            caster.addBuffToList(Buff(passive.BuffID, passive.BuffRound, caster.roleInfo->attckNum)
                                     .stacking(passive.ConditionNum),
                                 true);
}

// --- Each frame

bool waitsForAnimation(Fighter &caster, const Skill &played)
{
    if (playsSkill(caster, played))
        return false;
    // The animator goes on from the preparation by itself, if it knows where to.
    if (caster.animaInfo.time > 1 && caster.animaInfo.name.find("SkillPre") != std::string::npos)
        playMainAnimation(caster, played);
    return true;
}

void carryCaster(Fighter &caster, const Skill &played)
{
    if (!caster.closeForce)
        caster.DoForceMove(true);
    if (caster.animaInfo.time > played.gravityAnimatime)
        caster.isGravity = true;
}

static void spawnSkillEffect(Fighter &caster, const Skill &cast, const Effect &effect)
{
    Object *made = spawnEffect(effect, caster.object(),
                               effect.IsLockTarget ? caster.lockedPlace() : std::optional<Vec3>());
    if (!made || !effect.isBuffArea)
        return;
    if (auto area = made->get<BuffArea>())
        area->castBy(caster, cast.HurtRateAdd);
    else
        MDebug::LogError("特效没有添加buffarea脚本 不是buff区域类型");
}

void playSkillEffects(Fighter &caster, const Skill &cast)
{
    const Loops loops = loopsOf(cast, &Points::effectPoints);
    caster.effectPoints.play(caster.animaInfo.time, loops, [&](const EffectPoint &point) {
        for (const Effect &effect : point.effectIns)
            spawnSkillEffect(caster, cast, effect);
        // For an enemy the flag means the opposite.
        const bool remembers = point.isAddshow == caster.isHero();
        for (const Ref<Object> &part : point.effectShow) {
            show(part);
            if (remembers && std::ranges::find(caster.curDisable, part) == caster.curDisable.end())
                caster.curEffectPointShow.push_back(part);
        }
        for (const Ref<Object> &part : point.disapear) {
            show(part, false);
            if (point.isWinshow && std::ranges::find(caster.curDisable, part) == caster.curDisable.end())
                caster.curDisable.push_back(part);
        }
        if (caster.isControlled())
            for (const Ref<Object> &part : point.OnlyPlayer) {
                show(part);
                caster.curEffectPointShow.push_back(part);
            }
    });
}

// --- The robot form

bool becomesRobot(const Fighter &caster, const Skill &skill)
{
    return skill.isRobotSkill && caster.animaInfo.time > skill.changeTime && skill.curBrother == 0;
}

void switchToRobotSkills(Fighter &caster, Skill &skill)
{
    caster.isRobot = true;
    caster.curRobotTime = caster.RobotTime = skill.robottime;
    caster.RobtSkill.clear();
    skill.curBrother = 1;
    for (const int slot : skill.robotSkillId) {
        ++caster.roleInfo->skill(slot).curBrother;
        caster.ChangeToBro(slot);
        caster.RobtSkill.push_back(variantId(caster.roleInfo->skill(slot), 0));
        if (caster.isHero())
            caster.roleInfo->skill(slot).curCDtime = 0;
    }
}

void wearRobotModel(Fighter &caster, const Skill &skill, size_t model)
{
    if (model >= skill.robotAnimator.size() || !skill.robotAnimator[model])
        return Log::warning(caster.name() + " has no robot model " + std::to_string(model));
    caster.animator->object().setActive(false);
    caster.animator = skill.robotAnimator[model];
    caster.animator->object().setActive(true);
    caster.collectRenderers();
}

Skill &goOnAsRobot(Fighter &caster, const Skill &skill)
{
    wearRobotModel(caster, skill, 1);
    caster.ChangeToBro(caster.CurSkill);
    Skill &robot = caster.currentSkill();
    caster.play("Skill4", caster.isHero() ? skill.robotChangetime : robot.robotChangetime);
    caster.animator->speed = 1;

    const SkillAnimation *segment = segmentOf(robot);
    if (segment)
        takeSegment(robot, *segment);
    const Points &part = runningPart(robot);
    const int times = loopCount(robot, part);
    caster.moveMents.append(part.moveMents, segment ? 1 : times);
    caster.damagePoints.append(part.damagePoints, times);
    caster.effectPoints.append(part.effectPoints, times);
    caster.rotationPoints.append(part.rotationPoints);
    return robot;
}

} // namespace combat

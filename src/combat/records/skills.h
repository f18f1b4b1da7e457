// Attacks and skills are no code but records on an actor's template.
#pragma once
#include "combat/records/hits.h"
#include "combat/records/points.h"
#include "engine/world/curve.h"

#include <memory>

class Animator;

enum class SkillType {
    HurtSkill = 1,
    BuffSkill,
    TeamSkill,
    DeadSkill,
    AddHpSkill,
    PassiveSkill,
    ConditionSkill
};
bool parseField(std::string_view text, SkillType &type);
void formatField(SkillType type, std::string &out);

namespace combat {
// What happens during one animation.
struct Points {
    float animaEnd = 0; // where it ends; the number of loops when it loops
    std::vector<AnimaPoint> damagePoints;
    std::vector<MovePoint> moveMents;
    std::vector<EffectPoint> effectPoints;
    std::vector<RotationPoint> rotationPoints;
    std::vector<CameraEffectPoint> cameraEffectPoints;
    std::vector<AudioPoint> audioPoints;
};

// What an attack and a skill have in common.
struct Blow : Points {
    float damage = 0;                   // of each hit; the actor works it out
    float damageR = 0, damageAngle = 0; // the struck sector; degrees to either side
    AttackType attackType = AttackType::Phys;
    HurtType hurtType = HurtType::NormalHurt;
    Ref<Object> HurtEffect;
    Curve AnimationSpeedCure;
    bool isPhysicsMove = true; // the scene may push the actor meanwhile
    float stopXZmoveTime = 0;
};
} // namespace combat

// One step of the normal attack.
struct Attack : combat::Blow {
    bool isAncher = false;  // launches projectiles
    bool AtkRot = true;     // turns to the target first
    int attackRadius = 0;   // starts within this reach
    int NextAttackRate = 0; // chance in percent that an automatic actor goes on with the next step
    float attackCD = 0, damage_base = 0;
    FIELDS(animaEnd, damagePoints, moveMents, effectPoints, rotationPoints, cameraEffectPoints, audioPoints,
           damage, damageR, damageAngle, attackType, hurtType, HurtEffect, AnimationSpeedCure, isPhysicsMove,
           stopXZmoveTime, isAncher, AtkRot, attackRadius, NextAttackRate, attackCD, damage_base)
};

// One of the animations of a skill that plays several.
struct SkillAnimation : combat::Points {
    std::string skillName;
    bool canMove = false;
    float moveStartAnimapoint = 0, moveEndAnimapoint = 0, moveSpeed = 0;
    bool canRotate = false;
    float rotateAnimaPoint = 0;
    bool isLoop = false;
    int curloop = 0;
    bool TouchEndSkill = false; // letting go of the button ends the skill
    bool stopTotarget = false;
    float stopdistance = 0;
    FIELDS(animaEnd, damagePoints, moveMents, effectPoints, rotationPoints, cameraEffectPoints, audioPoints,
           skillName, canMove, moveStartAnimapoint, moveEndAnimapoint, moveSpeed, canRotate, rotateAnimaPoint,
           isLoop, TouchEndSkill, stopTotarget, stopdistance)
};

// What a skill's record says, by subject.
namespace combat {
// Where the caster looks and goes meanwhile.
struct SkillMotion {
    bool NeedTarget = false, LookTarget = true, TowardsTarget = false;
    bool canMove = false;
    float moveStartAnimapoint = 0, moveEndAnimapoint = 0, moveSpeedInSkill = 0;
    bool stopTotarget = false;
    float stopdistance = 0;
    bool AutoRotate = false;
    float Autostart = 0, AutoEnd = 0, AutoSpeed = 0;
    bool canSkillMove = false; // the player steers
    float skillMoveSpeed = 30;
    Ref<Object> Point, targetPosition;
    Vec3 worldPoint; // where `Point` was at the start
};

// Several animations in a row, in one cast.
struct AnimationSeries {
    bool haveMultiAimationName = false;
    std::vector<SkillAnimation> SkillAniamtions;
    int curMultiAnima = 0;
};

// Other records take this one's place: by who is in the line-up ("brothers"), or in turn with each cast.
struct SkillVariants {
    std::vector<int> skillIDs; // theirs; or those of the stages below
    bool isBrotherSkill = false, ChangeOtherskill = false;
    int curBrother = 0, nextBrother = 0;
    int changeSkillID = 0; // the slot that moves on with this one; none when negative
};

// The button may be pressed again for the next of `skillIDs`, while the time for it lasts.
struct SkillStages {
    bool isSeveralID = false, auToskill = false;
    std::vector<int> SeveralCDs; // seconds in which each next stage may be cast
    int curSeverlID = 0;
    float curIndexTime = 0, IndexTime = 0; // what is left of that time, and all of it
};

// The caster climbs into a machine with skills of its own.
struct RobotForm {
    bool isRobotSkill = false;
    float changeTime = 0, robotChangetime = 0, robottime = 10;
    std::vector<int> robotSkillId;
    std::vector<Ref<Animator>> robotAnimator;
};

// What it is worth, from the skill table.
struct SkillWorth {
    SkillType skillType = SkillType::HurtSkill;
    int curSkillLevel = 0;
    float HurtRate = 0, HurtRateAdd = 0; // percent of the attack value, and what comes on top
    int TriggerRatio = 0, SuckBlood = 0; // the chance of a drain, and its percent of the damage
    int ConsumeHp = 0;                   // percent of all hit points
    float addHP = 0;
    Condition condition;
    BuffProperties buffProperties;

    float damageAt(float attack) const { return HurtRateAdd + attack * HurtRate / 100; }
};

struct Cooldown {
    float skillCD = 0;
    float reduceCD = 0;  // a fraction
    float curCDtime = 0; // ready below 0
    float curTime = 0;   // when it began

    // The full time that a cast has to wait: at least a second, and reductions count up to a half.
    float cooldown(float added) const
    {
        return std::max(1.f, added + skillCD * std::max(0.5f, 1 - reduceCD));
    }
};

// Templates may say these; nothing reads them.
struct SilentSkillFields {
    int skillRate = 0;
    bool canRotate = false, haveSkilldir = false;
    float rotateAnimaPoint = 0;
    std::vector<Ref<Object>> skillPreObj;
    Ref<Object> skillBullet;
};
} // namespace combat

struct Skill : combat::Blow,
               combat::SkillMotion,
               combat::AnimationSeries,
               combat::SkillVariants,
               combat::SkillStages,
               combat::RobotForm,
               combat::SkillWorth,
               combat::Cooldown,
               combat::SilentSkillFields {
    int skillId = 0;
    int skillRadius = 0; // is cast within this reach
    std::vector<ScalePoint> scalePoints;
    std::vector<Ref<Object>> enterSkillObj; // shown while it runs
    int SkillSpeed = 1;
    bool havaPre = false; // begins with the animation "SkillPre"
    bool isLoop = false;
    int curloop = 0;
    bool notChangeState = false; // the caster is untouchable
    bool damagNohurt = false;    // the caster does not flinch
    float gravityAnimatime = 0;

    FIELDS(animaEnd, damagePoints, moveMents, effectPoints, rotationPoints, cameraEffectPoints, audioPoints,
           damage, damageR, damageAngle, attackType, hurtType, HurtEffect, AnimationSpeedCure, isPhysicsMove,
           stopXZmoveTime, skillId, skillRadius, scalePoints, enterSkillObj, SkillSpeed, havaPre, isLoop,
           notChangeState, damagNohurt, gravityAnimatime, NeedTarget, LookTarget, TowardsTarget, canMove,
           moveStartAnimapoint, moveEndAnimapoint, moveSpeedInSkill, stopTotarget, stopdistance, AutoRotate,
           Autostart, AutoEnd, AutoSpeed, canSkillMove, skillMoveSpeed, Point, targetPosition,
           haveMultiAimationName, SkillAniamtions, skillIDs, isBrotherSkill, ChangeOtherskill, curBrother,
           nextBrother, changeSkillID, isSeveralID, auToskill, SeveralCDs, isRobotSkill, changeTime,
           robotChangetime, robottime, robotSkillId, robotAnimator, skillType, curSkillLevel, HurtRate,
           HurtRateAdd, TriggerRatio, SuckBlood, ConsumeHp, condition, buffProperties, skillCD, reduceCD,
           curCDtime, skillRate, canRotate, haveSkilldir, rotateAnimaPoint, skillPreObj, skillBullet)

    bool isReady() const
    {
        return curCDtime < 0 || (isSeveralID && curIndexTime > 0 && curSeverlID < int(skillIDs.size()));
    }
};

// A slot points at its record: cooldown and stage live in the record, which variants and models swap.
using SkillSlots = std::vector<std::shared_ptr<Skill>>;
using AttackSlots = std::vector<std::shared_ptr<Attack>>;

struct Dead {
    Ref<Object> deadEffect;
    Ref<Object> warning; // shown while it lies there, of one that blows up
    FIELDS(deadEffect, warning)
};
struct Hurt {};

// The rules of a cast that hold for a hero and for an enemy.
#pragma once
#include "combat/core/states/playback.h"

namespace combat {

// What a skill's or a passive's `ConditionID` means to a cast.
enum CastCondition {
    OwnHpBelow = 2,
    TargetHpBelow = 3,
    HpCompared = 4,
    WhileHoldingBuff = 6,
    AgainstDebuffed = 9,
    Revival = 13,
    StacksOnSelf = 16,
    GrowsWithStacks = 20,
    StacksOnTarget = 22,
    BuffOnCast = 27,
    ConsumesBuff = 28,
    TransfersStacks = 29,
    StacksOnCast = 30,
};
// A buff's `BuffTarget`.
enum BuffReceiver { ToSelf = 1, ToOwnSide = 2, ToOpponent = 4 };

// --- Records
Skill &playedSkill(const Fighter &caster);     // the transformed form has records of its own
const Points &runningPart(const Skill &skill); // its segment, when it has several
const SkillAnimation *segmentOf(const Skill &skill);
bool hasNextSegment(const Skill &skill);
int loopCount(const Skill &skill, const Points &part);
// The loop rule for one kind of points: loopsOf(skill, &Points::damagePoints).
template<class Point> Loops loopsOf(const Skill &skill, std::vector<Point> Points::*kind)
{
    const Points &part = runningPart(skill);
    return skill.isLoop ? Loops{part.animaEnd, (part.*kind).size()} : Loops{};
}
void takeMoveWindow(Skill &skill, const SkillAnimation &segment);
void takeSegment(Skill &skill, const SkillAnimation &segment); // also how it loops and stops
int variantId(const Skill &skill, int index);                  // goes round
int buttonId(const Skill &skill);                              // by which the HUD knows it
float stageWindow(const Skill &skill, int stage);
float heroCooldown(const Skill &skill, float added = 0);

// --- The start
void giveBuff(RoleBase &to, int id, float time, float damage);
void protectBy(Fighter &caster, const Skill &skill);
void rollCastPassives(Fighter &caster);
void payHp(Fighter &caster, const Skill &skill);
void applyEntryEffects(Fighter &caster, const Skill &skill);
void playSkillAnimation(Fighter &caster, const Skill &played);
void playSegmentAnimation(Fighter &caster, const Skill &played);
void applyStacks(Fighter &caster, const Skill &played);

// --- Each frame
bool waitsForAnimation(Fighter &caster, const Skill &played);
void carryCaster(Fighter &caster, const Skill &played);
void playSkillDamage(Fighter &caster, const Skill &cast);
void playSkillEffects(Fighter &caster, const Skill &cast);

// --- The robot form
bool becomesRobot(const Fighter &caster, const Skill &skill);
void switchToRobotSkills(Fighter &caster, Skill &skill);
void wearRobotModel(Fighter &caster, const Skill &skill, size_t model);
// Plays on in the robot's model; answers the record that now has the slot.
Skill &goOnAsRobot(Fighter &caster, const Skill &skill);

} // namespace combat

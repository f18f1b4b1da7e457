// An enemy's cast: plainer than a hero's, without sounds, camera or steering.
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"

using namespace combat;

static void takeNextEnemyStage(Enemy &enemy)
{
    Skill &before = enemy.currentSkill();
    if (before.curSeverlID >= int(before.skillIDs.size()))
        before.curSeverlID = 0;
    const int stage = before.curSeverlID, id = before.skillId;
    enemy.changeSkillIndex(enemy.CurSkill);

    Skill &skill = enemy.currentSkill();
    enemy.animator->set("CurSkillIndex", float(stage));
    MDebug::Log("CurSkillIndex:", stage);
    skill.curIndexTime = stageWindow(skill, stage);
    skill.curSeverlID = stage + 1;
    MDebug::Log(" cur", skill.curSeverlID);
    skill.skillId = id;
}

static void startEnemyCooldown(Enemy &enemy, Skill &skill)
{
    enemy.curskillCD = 2;
    if (skill.curSeverlID >= int(skill.skillIDs.size())) {
        skill.curSeverlID = 0;
        skill.curIndexTime = -1;
    }
    skill.curCDtime = skill.cooldown(0);
}

// Every point stands in its queue once, so those of a looping skill come in its last loop.
static void queueEnemyPart(Enemy &enemy, Skill &skill)
{
    if (const SkillAnimation *segment = segmentOf(skill))
        takeMoveWindow(skill, *segment);
    queueStrikePoints(enemy, runningPart(skill));
}

void EnemySkill::Enter(Enemy &enemy)
{
    if (enemy.currentSkill().isSeveralID)
        takeNextEnemyStage(enemy);
    else if (!enemy.currentSkill().skillIDs.empty() && !enemy.currentSkill().isRobotSkill)
        enemy.ChangeToBro(enemy.CurSkill);
    Skill &skill = enemy.currentSkill();

    rollCastPassives(enemy);
    enemy.willSkill = false;
    enemy.curEffectPointShow.clear();
    protectBy(enemy, skill);
    enemy.animator->speed = 1;
    skill.SkillSpeed = 1;
    enemy.SkillHurtAddBase = 100;
    enemy.data = std::make_shared<ConditionData>();
    enemy.data->condition = skill.condition;
    enemy.data->buff = skill.buffProperties;
    applyEntryEffects(enemy, skill);

    enemy.navigate(false);
    enemy.curDisable.clear();
    startEnemyCooldown(enemy, skill);
    enemy.state = EnemyStateType::Skill;
    enemy.isGravity = false;
    enemy.AddForce({});
    payHp(enemy, skill);

    const Skill &played = playedSkill(enemy);
    clearStrikePoints(enemy);
    if (enemy.roleInfo->isTrans) {
        queueStrikePoints(enemy, played);
        if (!played.havaPre)
            MDebug::Log("trans skill", enemy.CurSkill);
    } else {
        queueEnemyPart(enemy, skill);
    }
    playSkillAnimation(enemy, played);
    enemy.faceTarget();
    enemy.stopMove = false;
    applyStacks(enemy, skill);
}

static void endEnemyAnimation(Enemy &enemy, Skill &skill)
{
    if (std::exchange(enemy.WillStand, false)) {
        enemy.enter<BossStandSkillState>();
    } else if (skill.canSkillMove && skill.curSeverlID < 2) {
        MDebug::Log(skill.curSeverlID);
        enemy.enter<EnemySkill>();
    } else if (hasNextSegment(skill)) {
        ++skill.curMultiAnima;
        playSegmentAnimation(enemy, skill);
        clearStrikePoints(enemy);
        queueEnemyPart(enemy, skill);
    } else {
        skill.curMultiAnima = 0;
        enemy.enter<EnemyIdleState>();
    }
}

void EnemySkill::Execute(Enemy &enemy)
{
    const Skill &skill = enemy.currentSkill();
    if (waitsForAnimation(enemy, skill)) {
        enemy.animator->speed = 1; // a pause may have stopped what comes before it
        return;
    }
    const float time = enemy.animaInfo.time;
    const float pace = playedSkill(enemy).AnimationSpeedCure.at(time);
    enemy.animator->speed = enemy.roleInfo->isTrans ? pace : pace * float(skill.SkillSpeed);
    carryCaster(enemy, skill);
    stopPushAfter(enemy, skill.stopXZmoveTime);
    playMoves(enemy);
    playTurns(enemy);
    playSkillDamage(enemy, skill);
    playSkillEffects(enemy, skill);

    // A hit may have come back on the caster, and an effect may have changed its model and with it the slot.
    if (!enemy.isIn<EnemySkill>())
        return;
    if (Skill &now = enemy.currentSkill(); becomesRobot(enemy, now)) {
        switchToRobotSkills(enemy, now);
        goOnAsRobot(enemy, now);
    }
    if (Skill &now = enemy.currentSkill(); time > runningPart(now).animaEnd)
        endEnemyAnimation(enemy, now);
}

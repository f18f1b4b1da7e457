#include "combat/core/states/enemy_states.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/states/playback.h"
#include "combat/records/const_data.h"
#include "engine/core/time.h"
#include "engine/world/navigation.h"

using namespace combat;

// --- The entrance

void EnemyShow::Enter(Enemy &enemy)
{
    LevelManger &level = *LevelManger::Instance;
    if (enemy.roleInfo->isClone) {
        level.RemoveEnemy(enemy);
        return enemy.enter<EnemyIdleState>();
    }
    enemy.state = EnemyStateType::Show;
    enemy.play("Show");
    enemy.effectPoints.refill(enemy.roleInfo->showEffects);
    enemy.navY = groundHeight();
    enemy.animator->speed = 1;
    if (enemy.isBoss() &&
        (isLevel(LevelType::KillBoss) || isLevel(LevelType::Guide) || isLevel(LevelType::LimitTime)))
        level.curboss = enemy;
}

void EnemyShow::Execute(Enemy &enemy)
{
    RoleInfo &info = *enemy.roleInfo;
    info.isactive = false;
    if (!enemy.hasEnded("Show"))
        return playEntranceEffects(enemy);
    if (enemy.isBoss() && !isPvpLevel())
        hud().OpenBossBlood(info.RoleID);
    if (info.ispatrol)
        enemy.enter<EnemyPatrol>();
    else
        enemy.enter<EnemyIdleState>();
}

void TreeSleep::Enter(Enemy &enemy)
{
    enemy.animator->speed = 0;
}

void TreeSleep::Execute(Enemy &enemy)
{
    if (!enemy.Target)
        enemy.FindNearstEnemy();
    else if (enemy.targetDistance() < enemy.roleInfo->viewRadius)
        enemy.enter<EnemyShow>();
}

// --- Standing

static void dropProtection(Enemy &enemy)
{
    enemy.nochangeState = enemy.damagNohurt = false;
    enemy.PhysicsMov = enemy.isGravity = true;
}

void EnemyIdleState::Enter(Enemy &enemy)
{
    dropProtection(enemy);
    enemy.playInForm("Idle", "TransIdle");
    enemy.animator->speed = 1;
    enemy.state = EnemyStateType::Idle;
    enemy.navigate(false);
    enemy.CurAttack = 0;
}

static bool canAttackNow(const Enemy &enemy)
{
    return enemy.AttacckCDjudge() && enemy.targetDistance() < enemy.attackRadius;
}

static void idleAsTree(Enemy &tree)
{
    if (!tree.hasLivingTarget())
        tree.Target = nullptr;
    if (!tree.Target)
        tree.FindNearstEnemy();
    else if (canAttackNow(tree))
        tree.enter<EnemyNormalAttck>();
}

static void returnToCentre(Enemy &boss)
{
    const Ref<Object> &centre = LevelManger::Instance->SceneCenter;
    boss.nochangeState = true;
    boss.escaptime = 1000;
    boss.orignPt = centre ? centre->position() : boss.position();
    boss.enter<EnemyRunState>();
}

static void chooseAction(Enemy &enemy)
{
    const float toTarget = enemy.targetDistance();
    if (enemy.SkillCDjudge() && !enemy.willSkill && enemy.choseNextSkill()) {
        enemy.willSkill = true;
    } else if (toTarget <= enemy.attackRadius) {
        // A boss does not wait for its attack to cool down.
        if (!enemy.Target->nochangeState && (canAttackNow(enemy) || enemy.isBoss()))
            enemy.enter<EnemyNormalAttck>();
        return;
    }
    if (toTarget > enemy.roleInfo->walkRadius)
        enemy.enter<EnemyRunState>();
    else if (toTarget > enemy.roleInfo->stopRadius)
        enemy.enter<EnemyWalkState>();
}

void EnemyIdleState::Execute(Enemy &enemy)
{
    if (!enemy.isGround)
        return;
    if (enemy.isTree())
        return idleAsTree(enemy);
    if (!LevelManger::Instance->EnemyAct)
        return;
    if (RoleInfo &info = *enemy.roleInfo; !info.isactive) {
        info.isactive = !Targets(Group::ActiveHeroes, enemy.position(), info.viewRadius).empty();
        return;
    }
    if (enemy.ai->isReturnCenter)
        return returnToCentre(enemy);

    if (!enemy.AttacckCDjudge() && PlayerManager::curPlayer)
        face(enemy.object(), PlayerManager::curPlayer->position());
    if (!enemy.Target)
        enemy.FindNearstEnemy();
    if (enemy.Target)
        chooseAction(enemy);
}

// --- Walking and running

static void keepPace(Enemy &enemy)
{
    enemy.animator->speed = enemy.slowRate;
    enemy.autoAgent->speed = enemy.slowRate * enemy.roleInfo->angentSpeed;
}

void EnemyWalkState::Enter(Enemy &enemy)
{
    dropProtection(enemy);
    enemy.playInForm("Walk", "TransRun");
    enemy.state = EnemyStateType::Walk;
    enemy.navigate(true);
    enemy.autoAgent->speed = enemy.roleInfo->walkSpeed;
}

void EnemyWalkState::Execute(Enemy &enemy)
{
    if (!LevelManger::Instance->EnemyAct)
        return enemy.enter<EnemyIdleState>();
    if (!enemy.Target)
        return;
    keepPace(enemy);
    const float toTarget = enemy.targetDistance();
    if (enemy.willSkill) {
        if (toTarget < enemy.skillRadius && !enemy.silenttime)
            return enemy.enter<EnemySkill>();
        if (toTarget <= enemy.skillRadius && enemy.silenttime)
            return enemy.autoAgent->stop();
    } else if (canAttackNow(enemy)) {
        enemy.navigate(false);
        return enemy.enter<EnemyNormalAttck>();
    } else if (toTarget <= std::max(enemy.roleInfo->stopRadius, enemy.attackRadius)) {
        return enemy.enter<EnemyIdleState>();
    }
    enemy.navigate(true);
    enemy.headFor(enemy.Target->position());
}

void EnemyWalkState::Exit(Enemy &enemy)
{
    enemy.play("Idle");
    enemy.enter<EnemyIdleState>();
}

void EnemyRunState::Enter(Enemy &enemy)
{
    enemy.showWhatTimelineHid();
    enemy.PhysicsMov = true;
    enemy.playInForm("Run", "TransRun");
    enemy.state = EnemyStateType::Run;
    enemy.animator->speed = 1;
    enemy.navigate(true);
    enemy.nochangeState =
        enemy.isBoss() && isSpecialBossLevel() && enemy.escaptime > 0 && enemy.ai->isReturnCenter;
    if (!enemy.nochangeState)
        enemy.damagNohurt = false;
    enemy.autoAgent->speed = enemy.roleInfo->runSpeed;
    if (enemy.fearstime)
        enemy.beginFear();
}

// A boss's flight, and its way back to the centre.
static void runToOrigin(Enemy &boss)
{
    if (boss.isNavigating() && distance(boss.position(), boss.orignPt) > 3) {
        boss.autoAgent->speed = boss.slowRate * boss.roleInfo->angentSpeed;
        boss.headFor(boss.orignPt);
        boss.escaptime -= Time::delta;
        return;
    }
    boss.escaptime = -1;
    if (boss.isNavigating() && boss.ai->isReturnCenter)
        BossStandSkillState::arriveAtCentre(boss);
}

void EnemyRunState::Execute(Enemy &enemy)
{
    if (!LevelManger::Instance->EnemyAct)
        return enemy.enter<EnemyIdleState>();
    if (enemy.fearstime)
        return enemy.runInFear();
    if (enemy.isBoss() && enemy.escaptime > 0)
        return runToOrigin(enemy);
    if (!enemy.Target)
        return;
    keepPace(enemy);
    if (enemy.targetDistance() < enemy.roleInfo->walkRadius)
        enemy.enter<EnemyWalkState>();
    else if (enemy.isNavigating())
        enemy.headFor(enemy.Target->position());
}

void EnemyRunState::Exit(Enemy &enemy)
{
    MDebug::Log("exit attack");
    EnemyWalkState::Instance()->Exit(enemy);
}

// --- Burrowing

void EnemyPatrol::Enter(Enemy &enemy)
{
    enemy.play("UnderGroundRun");
    enemy.navigate(true);
    enemy.autoAgent->speed = 40;
    enemy.nochangeState = true;
    enemy.areaTarget = anyPlaceNear(enemy.position(), 40);
    enemy.state = EnemyStateType::Patrol;
    show(enemy.roleInfo->patrolEffect);
}

void EnemyPatrol::Execute(Enemy &enemy)
{
    if (!enemy.Target)
        return;
    RoleInfo &info = *enemy.roleInfo;
    const Vec3 prey = enemy.Target->position();
    enemy.headFor(enemy.areaTarget);
    if (info.patroltime > 0) {
        info.patroltime -= Time::delta;
        info.patrolCd -= Time::delta;
        if (info.patrolCd <= 0) {
            enemy.areaTarget = anyPlaceNear(prey, 40);
            info.patrolCd = 1;
        }
        return;
    }
    // Nobody can strike it down there, so one that finds no way to its prey comes up where it is.
    constexpr float longestHunt = 6;
    enemy.areaTarget = prey;
    info.patrolCd -= Time::delta;
    const bool hasArrived = distance(enemy.position(), prey) < float(enemy.currentSkill().skillRadius);
    if (!hasArrived && info.patrolCd > -longestHunt)
        return;
    info.patrolCd = 0;
    show(info.patrolEffect, false);
    hasArrived ? enemy.enter<EnemySkill>() : enemy.enter<EnemyIdleState>();
}

// --- Hurt, stunned and frozen

void EnemyHurt::Enter(Enemy &enemy)
{
    enemy.PhysicsMov = enemy.isGravity = true;
    enemy.setAgent(false);
    enemy.animator->speed = 1;
    enemy.state = EnemyStateType::Hurt;
    enemy.play(enemy.roleInfo->isTrans ? "TransNormalHurt" : ConstData::EnemyNormalHurt);
    enemy.restoreScale();
    enemy.hideTimelineEffects();
    enemy.showWhatTimelineHid();
}

static bool takesFlight(Enemy &boss)
{
    if (!boss.isBoss() || boss.escapCD <= 0 || !chance(15))
        return false;
    boss.escaptime = 5;
    boss.escapCD = -15;
    if (isLevel(LevelType::MultiPvP)) {
        boss.chooseEscapePoint();
        boss.escapCD = -5;
    }
    return true;
}

void EnemyHurt::Execute(Enemy &enemy)
{
    if (!enemy.isTree())
        enemy.DoForceMove(false);
    if (!enemy.hasEnded(ConstData::EnemyNormalHurt) && !enemy.hasEnded("TransNormalHurt"))
        return;
    if (enemy.roleInfo->curHp < 0)
        enemy.enter<EnemyDead>();
    else if (enemy.isHeldStill())
        enemy.enter<EnemyFrozen>();
    else if (enemy.isStunned())
        enemy.enter<EnemyDizzy>();
    else if (enemy.fearstime || takesFlight(enemy))
        enemy.enter<EnemyRunState>();
    else
        enemy.enter<EnemyIdleState>();
}

void EnemyDizzy::Enter(Enemy &enemy)
{
    enemy.play("Dizzy");
    if (enemy.state == EnemyStateType::Skill) // which may have been holding its wind-up
        enemy.animator->speed = 1;
    enemy.setAgent(false);
    enemy.hideTimelineEffects();
    enemy.showWhatTimelineHid();
}

void EnemyDizzy::Execute(Enemy &enemy)
{
    if (!enemy.dizzytime)
        enemy.enter<EnemyIdleState>();
}

void EnemyFrozen::Enter(Enemy &enemy)
{
    enemy.state = EnemyStateType::Frozen;
    enemy.freeze();
}

void EnemyFrozen::Execute(Enemy &enemy)
{
    if (enemy.isHeldStill())
        return;
    if (enemy.isStunned())
        return enemy.enter<EnemyDizzy>();
    enemy.enter<EnemyIdleState>();
    enemy.removeice();
}

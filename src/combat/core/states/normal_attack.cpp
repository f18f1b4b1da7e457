// The combo of normal attacks, of heroes and of enemies. A step's numbers are those of `attacks` in either
// form; the transformed one brings its own timeline.
#include "combat/core/actors/surroundings.h"
#include "combat/core/states/enemy_states.h"
#include "combat/core/states/playback.h"
#include "combat/core/states/player_states.h"
#include "engine/core/draws.h"
#include "engine/core/time.h"
#include "engine/world/figure.h"

using namespace combat;

// --- What both sides do

static const Attack &stepOf(const Fighter &actor)
{
    return actor.roleInfo->attack(actor.CurAttack);
}

static const Attack &playedStep(const Fighter &actor)
{
    const RoleInfo &info = *actor.roleInfo;
    const auto step = size_t(actor.CurAttack);
    return info.isTrans && step < info.transAttacks.size() ? *info.transAttacks[step] : stepOf(actor);
}

static bool hasNextStep(const Fighter &actor)
{
    return actor.CurAttack + 1 < int(actor.roleInfo->attacks.size());
}

static int nextStep(const Fighter &actor)
{
    return hasNextStep(actor) ? actor.CurAttack + 1 : 0;
}

static float reachOfStep(const Fighter &actor, int step)
{
    return float(actor.roleInfo->attack(step).attackRadius);
}

static void beginStep(Fighter &actor)
{
    actor.PhysicsMov = stepOf(actor).isPhysicsMove;
    actor.nochangeState = actor.damagNohurt = actor.stopMove = false;
    actor.curEffectPointShow.clear();
    actor.play((actor.roleInfo->isTrans ? "TransAttack" : "Attack") + std::to_string(actor.CurAttack));
    clearStrikePoints(actor);
    queueStrikePoints(actor, playedStep(actor));
    if (stepOf(actor).AtkRot)
        actor.faceTarget();
}

static void strikeWithStep(Fighter &actor, const AnimaPoint &point, Hit hit)
{
    for (RoleBase &foe : Targets(foesOf(actor)))
        if (isInSector(foe, actor, stepOf(actor))) {
            hit.param.force = pushOn(foe, actor, point);
            strike(foe, hit.param, &actor, hit.effect);
        }
}

static void playStepEffects(Fighter &actor, bool forgetsEarlier)
{
    actor.effectPoints.play(actor.animaInfo.time, [&](const EffectPoint &point) {
        for (const Effect &effect : point.effectIns) {
            Object *made = spawnEffect(effect, actor.object());
            if (const Figure *figure = actor.figure(); made && figure && actor.isHero() && !effect.pos)
                made->setRotation(figure->facing()); // the way in which his weapon is seen to go
            if (made && effect.Isparent && actor.roleInfo->roleType == EnumRoleType::TreeMonster)
                MDebug::Log(made->name());
        }
        if (forgetsEarlier)
            actor.curEffectPointShow.clear();
        for (const Ref<Object> &part : point.effectShow) {
            show(part);
            actor.curEffectPointShow.push_back(part);
        }
    });
}

// --- A hero

// With each step, each teammate has a small chance to come in for one skill.
static void callAssistant(Player &hero)
{
    if (!hero.isControlled() || isPvpLevel() || isLevel(LevelType::Guide))
        return;
    RoleInfo &info = *hero.roleInfo;
    PlayerManager &roster = *PlayerManager::Instance;
    for (size_t slot = 0; slot < roster.roleList.size() && !info.haveSummon; ++slot) {
        const Ref<Player> &mate = roster.roleList[slot];
        if (!mate || mate == &hero || mate->isDead)
            continue;
        if (Draws::below(0, 1000) < 50 && info.summonRadioCD > 30 && !isLevel(LevelType::TestMod)) {
            info.haveSummon = true;
            info.summonRadioCD = 0;
            roster.summonAssistant(int(slot));
        }
    }
}

void PlayerNormalAttack::Enter(Player &hero)
{
    hero.curattackTime = Time::game;
    hero.stateType = PlayerStateType::Attack;
    beginStep(hero);
    callAssistant(hero);
    const Attack &played = playedStep(hero);
    if (&played == &stepOf(hero))
        hero.audioPoints.append(played.audioPoints);
    hero.cameraeffectPoints.refill(played.cameraEffectPoints, movesCamera(hero) ? 1 : 0);
    hero.AddForce({});
}

static void hitAsHero(Player &hero, const AnimaPoint &point)
{
    const Attack &step = stepOf(hero);
    Hit hit = hitOf(step, point);
    if (point.isAncher)
        return fireVolley(hero, point, hit);
    hit.param.forceIsPt = false;
    strikeWithStep(hero, point, hit);
    if (hero.Target && hero.Target->roleInfo->roleType == EnumRoleType::Box)
        return strike(*hero.Target, hit.param, &hero);
    strikeThings(Group::Nonlivings, hero, step);
    strikeThings(Group::Boxes, hero, step);
}

static void goOnWithTarget(Player &hero)
{
    if (!hero.willDoSkill)
        hero.attackRadius = reachOfStep(hero, nextStep(hero));
    if (hero.willDoSkill || (hero.GetTargetDistance(*hero.Target) > hero.attackRadius && !hero.willmove)) {
        hero.autoNav = true;
        return hero.enter<PlayerRun>();
    }
    const bool chains = hasNextStep(hero) && chance(float(stepOf(hero).NextAttackRate)) && !hero.willmove;
    if (!chains && (hero.moveToarea || hero.willmove))
        return hero.enter<PlayerRun>();
    if (!chains)
        hero.resetReach();
    hero.CurAttack = nextStep(hero);
    hero.enter<PlayerNormalAttack>();
}

static bool findsEnemyInReach(Player &hero)
{
    hero.FindNearstEnemy(true);
    hero.CurAttack = nextStep(hero);
    hero.attackRadius = reachOfStep(hero, hero.CurAttack);
    const Enemy *enemy = hero.hasLivingTarget() ? hero.Target->as<Enemy>() : nullptr;
    return enemy && !enemy->nochangeState && enemy->distanceToRole.to(&hero) < hero.attackRadius;
}

void PlayerNormalAttack::Execute(Player &hero)
{
    if (!isRunning())
        return hero.enter<PlayerIdle>();
    if (hero.isGround)
        hero.curSpeedZ = 0;
    if (!playsAttack(hero))
        return;
    const float time = hero.animaInfo.time;
    stopPushAfter(hero, stepOf(hero).stopXZmoveTime);
    if (hero.hasLivingTarget())
        hero.DoForceMove(true);
    else
        hero.AddForce({});
    hero.animator->speed = playedStep(hero).AnimationSpeedCure.at(time);

    playMoves(hero);
    playTurns(hero);
    playSounds(hero);
    hero.damagePoints.play(time, [&](const AnimaPoint &point) { hitAsHero(hero, point); });
    playStepEffects(hero, false);
    hero.cameraeffectPoints.play(time, [](const CameraEffectPoint &point) {
        if (CameraManager *rig = CameraManager::getInstance();
            rig && point.effectType <= SharkType::MotionBlurClose)
            rig->play(point);
    });
    if (hero.stateType != PlayerStateType::Attack || time <= stepOf(hero).animaEnd)
        return;

    hero.AtackEndTm = Time::game;
    if (gameState() == GameState::Win || (hero.Target && hero.Target->nochangeState)) {
        hero.enter<PlayerIdle>();
    } else if (hero.hasLivingTarget()) {
        goOnWithTarget(hero);
    } else if (hero.willmove) {
        MDebug::Log("no target");
        hero.enter<PlayerRun>();
    } else if (findsEnemyInReach(hero)) {
        hero.enter<PlayerNormalAttack>();
    } else {
        Exit(hero);
    }
}

void PlayerNormalAttack::Exit(Player &hero)
{
    hero.animator->speed = 1;
    hero.enter<PlayerIdle>();
}

// --- An enemy

void EnemyNormalAttck::Enter(Enemy &enemy)
{
    enemy.animator->speed = 1;
    enemy.state = EnemyStateType::NormalAttack;
    beginStep(enemy);
}

// A tree monster's blows only push away, and its shots are physical.
static void hitAsTree(Enemy &tree, AnimaPoint point)
{
    point.forceToPt = false;
    Hit hit = hitOf(stepOf(tree), point);
    if (!point.isAncher)
        return strikeWithStep(tree, point, hit);
    hit.param.attackType = AttackType::Phys;
    fireVolley(tree, point, hit);
}

static void hitAsEnemy(Enemy &enemy, const AnimaPoint &point)
{
    if (enemy.isTree())
        hitAsTree(enemy, point);
    else if (point.isAncher)
        fireVolley(enemy, point, hitOf(stepOf(enemy), point));
    else
        strikeWithStep(enemy, point, hitOf(stepOf(enemy), point));
}

// False: the combo is over.
static bool goesOnAfterStep(Enemy &enemy)
{
    const bool mayReturn = enemy.isTree() || (enemy.isBoss() && isSpecialBossLevel());
    if (mayReturn && enemy.ai->isReturnCenter) {
        enemy.enter<EnemyIdleState>();
        return true;
    }
    if (!enemy.Target)
        return false;
    const bool canBeHit = !enemy.Target->nochangeState;
    if ((canBeHit || enemy.isTree()) && enemy.SkillCDjudge() && enemy.choseNextSkill() &&
        enemy.targetDistance() < enemy.skillRadius) {
        enemy.enter<EnemySkill>();
        return true;
    }
    if (!canBeHit || !hasNextStep(enemy) ||
        enemy.targetDistance() >= reachOfStep(enemy, enemy.CurAttack + 1) ||
        !chance(float(stepOf(enemy).NextAttackRate)))
        return false;
    ++enemy.CurAttack;
    enemy.enter<EnemyNormalAttck>();
    return true;
}

void EnemyNormalAttck::Execute(Enemy &enemy)
{
    if (!playsAttack(enemy))
        return Exit(enemy);
    const float time = enemy.animaInfo.time;
    enemy.animator->speed = (enemy.isTree() ? stepOf(enemy) : playedStep(enemy)).AnimationSpeedCure.at(time);
    if (!enemy.isTree()) {
        stopPushAfter(enemy, stepOf(enemy).stopXZmoveTime);
        if (enemy.hasLivingTarget())
            enemy.DoForceMove(true);
        playMoves(enemy);
        playTurns(enemy);
    }
    enemy.damagePoints.play(time, [&](const AnimaPoint &point) { hitAsEnemy(enemy, point); });
    playStepEffects(enemy, !enemy.isTree());
    if (enemy.isIn<EnemyNormalAttck>() && time > stepOf(enemy).animaEnd && !goesOnAfterStep(enemy))
        Exit(enemy);
}

void EnemyNormalAttck::Exit(Enemy &enemy)
{
    enemy.play("Idle");
    enemy.curattackCD = enemy.roleInfo->attackCD;
    enemy.enter<EnemyIdleState>();
}

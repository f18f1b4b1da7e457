/*
 * Runs a hero's entrance, idling, running and the states that follow a hit. Idle is the hub: the
 * other states fall back to it, and from there an automatic hero picks a target or an area and
 * starts to run, while the running state hands over to a skill or a normal attack once the target
 * is in reach. The state objects hold no data here; what one state leaves for the next, such as
 * autoNav, willDoSkill, moveToarea and escaptime, lies in the hero and must be set before the next
 * state is entered.
 */
#include "combat/core/states/player_states.h"
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/states/playback.h"
#include "engine/core/time.h"
#include "engine/stage/crossing.h"
#include "engine/ui/event_system.h"
#include "engine/world/navigation.h"

using namespace combat;

static void closeBackdrops()
{
    if (CameraManager *rig = CameraManager::getInstance()) {
        rig->CloseOrinthUIbackgroun();
        rig->SceneEffectClose();
    }
}

void combat::resetCamera()
{
    if (CameraManager *rig = CameraManager::getInstance()) {
        rig->TimeRest();
        rig->CloseBlacksceen();
        rig->MotionBlurClose();
        rig->ViewRest();
    }
    closeBackdrops();
}

// The loop only logs, one line for each effect still shown; hideTimelineEffects does the ending.
static void cutEffectsShort(Player &hero)
{
    for (size_t left = hero.curEffectPointShow.size(); left > 0; --left)
        MDebug::Log("dizzy");
    hero.hideTimelineEffects();
}

// --- The entrance

void PlayerShow::Enter(Player &hero)
{
    hero.stateType = PlayerStateType::Show;
    hero.play("Show");
    hero.effectPoints.refill(hero.roleInfo->showEffects);
}

static void sendToReserve(Player &hero)
{
    hero.automatic = true;
    hero.object().setActive(false);
    Crossing::begin();
}

void PlayerShow::Execute(Player &hero)
{
    if (!hero.hasEnded("Show"))
        return playEntranceEffects(hero);
    // In PvP the other heroes stay on the field and go idle. Elsewhere they wait in reserve while
    // the controlled hero fights.
    if (!hero.isControlled())
        return isPvpLevel() ? hero.enter<PlayerIdle>() : sendToReserve(hero);

    PlayerManager &roster = *PlayerManager::Instance;
    hero.enter<PlayerIdle>();
    if (!isPvpLevel()) {
        setGameState(GameState::GameRun);
        roster.RandomRoleEnter(true);
    }
    if (!isLevel(LevelType::TestMod))
        hud().openHud();
    // The controlled hero's entrance settles it for the whole roster, including mates whose own
    // entrance has not ended. Empty places in the list are skipped.
    if (!isPvpLevel())
        for (const Ref<Player> &mate : roster.roleList)
            if (mate && mate != &hero)
                sendToReserve(*mate);
}

// --- Standing

void PlayerIdle::Enter(Player &hero)
{
    hero.nochangeState = hero.damagNohurt = false;
    hero.PhysicsMov = hero.isGravity = true;
    hero.stateType = PlayerStateType::Idle;
    hero.setAgent(false);
    hero.SetFsmAct();
    hero.animator->speed = 1;
    hero.resetReach();
    hero.forgetStick(); // it may have been let go in a pause, which nobody hears
    // A skill part that is shown in a pause does not begin. Left as it is, it would miss the next cast, too.
    if (gameState() == GameState::Pause)
        hero.hideTimelineEffects();
    closeBackdrops();
    hero.playInForm("Idle", "TransIdle");
}

static bool isMakingEntrance(RoleBase &target)
{
    // The cast gives null for a target that is no Enemy, such as a hero in PvP, who then counts as
    // ready to be fought.
    const Enemy *enemy = target.as<Enemy>();
    return enemy && enemy->state == EnemyStateType::Show;
}

static bool hasReachedTarget(const Player &hero)
{
    return hero.Target && hero.GetTargetDistance(*hero.Target) < hero.attackRadius;
}

static void findSomethingToDo(Player &hero)
{
    hero.FindNearstEnemy(false);
    if (hero.hasLivingTarget()) {
        // A robot has no normal attack. Without a skill to cast it stays idle beside its target,
        // or PlayerRun would send it back here at once and the two states would alternate.
        const bool onlyCasts = hero.isRobot && !hero.willDoSkill;
        if (isMakingEntrance(*hero.Target) || (onlyCasts && hasReachedTarget(hero)))
            return;
    } else {
        hero.FindNearsArea();
        if (!hero.moveToarea)
            return;
        hero.setAgent(true);
    }
    hero.autoNav = true;
    hero.enter<PlayerRun>();
}

void PlayerIdle::Execute(Player &hero)
{
    if (gameState() == GameState::Win && LevelManger::Instance->showCamera)
        PlayerWin::gatherAround(hero);
    else if (!hero.automatic)
        hero.autoNav = false;
    else if (isRunning())
        findSomethingToDo(hero);
}

// --- Running

void PlayerRun::Enter(Player &hero)
{
    hero.nochangeState = hero.damagNohurt = false;
    hero.PhysicsMov = true;
    // The scale is global, so a slow motion that was cut short would otherwise go on for everyone.
    Time::scale = 1;
    if (hero.fearstime)
        resetCamera();
    else
        closeBackdrops();
    hero.showWhatTimelineHid();
    cutEffectsShort(hero);
    hero.play(hero.roleInfo->isTrans ? "TransRun" : hero.autoNav ? "Rush" : "Run");
    hero.animator->speed = 1;
    hero.stateType = PlayerStateType::Run;
    if (hero.fearstime)
        hero.beginFear();
}

static void runToEscapePoint(Player &hero)
{
    // PlayerHurt grants 5 seconds. At a distance of 12 the hero keeps running and the time goes
    // down; at 9 it is set to -1, and the next frame runs as usual.
    if (hero.isNavigating() && distance(hero.position(), hero.orignPt) > 10) {
        hero.headFor(hero.orignPt);
        hero.escaptime -= Time::delta;
    } else {
        hero.escaptime = -1;
    }
}

static void stopAtPlace(Player &hero)
{
    hero.moveToarea = false;
    hero.enter<PlayerIdle>();
}

// False when something is in the way.
static bool runStraight(Player &hero)
{
    const Vec3 before = hero.position();
    const float speed = hero.roleInfo->angentSpeed;
    hero.setAgent(false);
    hero.moveAhead(speed);
    // Less than a tenth of the full step counts as blocked. At a speed of 5 and a frame of 0.02
    // seconds the step is 0.1, so a move below 0.01 reports an obstacle.
    return distance(before, hero.position()) >= speed * Time::delta / 10;
}

// False: nothing more is to be done this frame.
static bool runToPlace(Player &hero)
{
    if (!hero.moveToarea || distance(hero.position(), hero.areaTarget) < 2) {
        stopAtPlace(hero);
        return false;
    }
    const Vec3 goal{hero.areaTarget.x, hero.navY, hero.areaTarget.z};
    // The agent takes over unless the path is merely partial. In that case the hero runs straight
    // towards the goal.
    if (hero.isNavigating() && hero.autoAgent->setDestination(goal) != PathKind::Partial) {
        hero.willDoSkill = false;
        return false;
    }
    if (!hero.Target)
        face(hero.object(), goal);
    // A tap beyond the fence leads to the fence.
    if (runStraight(hero) || hero.automatic || EventSystem::isHeld())
        return true;
    stopAtPlace(hero);
    return false;
}

static void actOnArrival(Player &hero)
{
    // A pending skill holds back the normal attack, even while the target is still too far away
    // for the cast.
    if (hero.willDoSkill && hero.Target) {
        if (hero.GetTargetDistance(*hero.Target) < hero.skillRadius) {
            hero.stopNavigating();
            hero.enter<PlayerSkill>();
        }
        return;
    }
    // The combo survives a pause of half a second: after 0.4 the next attack continues it, after
    // 0.6 it begins at step 0.
    if (Time::game - hero.curattackTime > 0.5) {
        hero.CurAttack = 0;
        hero.resetReach();
    }
    if (!hasReachedTarget(hero))
        return;
    hero.stopNavigating();
    if (hero.isRobot)
        hero.enter<PlayerIdle>();
    else
        hero.enter<PlayerNormalAttack>();
}

void PlayerRun::Execute(Player &hero)
{
    // The order matters: death, a fight that is not running and fear each end the frame before
    // navigation or the stick is looked at.
    if (hero.isDead)
        return;
    if (!isRunning())
        return hero.enter<PlayerIdle>();
    if (hero.fearstime)
        return hero.runInFear();
    if (hero.autoNav && hero.isGround)
        hero.navigate(true);
    hero.animator->speed = hero.slowRate;
    // Legs and agent are slowed by the same rate, so they stay in step: 0.5 with a speed of 6
    // gives 3.
    hero.autoAgent->speed = hero.slowRate * hero.roleInfo->angentSpeed;
    if (hero.escaptime > 0 && hero.automatic)
        return runToEscapePoint(hero);

    if (hero.autoNav || hero.moveToarea) {
        // A target is followed by the agent. Otherwise the place is the goal, and a false from
        // runToPlace means that the frame is done or the state has already changed.
        if (hero.Target && hero.isNavigating())
            hero.headFor(hero.Target->position());
        else if (!runToPlace(hero))
            return;
        actOnArrival(hero);
    } else if (MyJoystickManager::isStickTouched() || isLevel(LevelType::TestMod) ||
               PlayerManager::isClickMove) {
        hero.RunMove();
    } else {
        hero.enter<PlayerIdle>();
    }
}

// --- Hurt, stunned and frozen

void PlayerHurt::Enter(Player &hero)
{
    hero.setAgent(false);
    hero.PhysicsMov = hero.isGravity = true;
    hero.stateType = PlayerStateType::Hurt;
    hero.animator->speed = 1;
    Time::scale = 1;
    hero.playInForm("NormalHurt", "TransNormalHurt");
    hero.hideTimelineEffects();
    hero.SetFsmAct();
    hero.showWhatTimelineHid();
    hero.curDisable.clear();
    hero.restoreScale();
    // The camera is shared, so a blow to another hero must not end what the player's own skill
    // shows.
    if (hero.isControlled())
        resetCamera();
}

static bool fleesFromTeamFight(Player &hero)
{
    // The roll comes last and is made only when the hero could flee at all.
    if (!isLevel(LevelType::MultiPvP) || !hero.automatic || hero.escapCD <= 0 || !chance(15))
        return false;
    hero.escaptime = 5;
    // Bars another flight until the value is above zero again.
    hero.escapCD = -10;
    hero.chooseEscapePoint();
    return true;
}

void PlayerHurt::Execute(Player &hero)
{
    hero.DoForceMove(false);
    if (hero.animaInfo.time <= 1)
        return;
    // The first match wins: being held still outranks a stun, and a stun outranks fear.
    // fleesFromTeamFight stands behind them because its success already changes the escape values.
    if (!hero.hasEnded("NormalHurt") && !hero.hasEnded("TransNormalHurt"))
        hero.enter<PlayerIdle>();
    else if (hero.isHeldStill())
        hero.enter<PlayerFrozen>();
    else if (hero.isStunned())
        hero.enter<PlayerDizzy>();
    else if (hero.fearstime || fleesFromTeamFight(hero))
        hero.enter<PlayerRun>();
    else
        hero.enter<PlayerIdle>();
}

void PlayerDizzy::Enter(Player &hero)
{
    if (hero.isControlled())
        resetCamera();
    hero.restoreScale();
    hero.play("Dizzy");
    hero.stateType = PlayerStateType::Dizzy;
    hero.setAgent(false);
    cutEffectsShort(hero);
    hero.showWhatTimelineHid();
}

void PlayerDizzy::Execute(Player &hero)
{
    if (!hero.isStunned())
        hero.enter<PlayerIdle>();
}

void PlayerFrozen::Enter(Player &hero)
{
    if (hero.isControlled())
        resetCamera();
    hero.stateType = PlayerStateType::Frozen;
    hero.freeze();
}

void PlayerFrozen::Execute(Player &hero)
{
    if (hero.isHeldStill())
        return;
    // A stun may outlast the ice, so it is looked at before the hero is free.
    if (hero.isStunned())
        return hero.enter<PlayerDizzy>();
    hero.enter<PlayerIdle>();
}

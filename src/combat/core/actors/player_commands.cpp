// What the player tells a hero, and how a hero finds something to do. A command that is refused says nothing.
#include "combat/core/actors/enemy.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/rules/targets.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/states/playback.h"
#include "combat/core/states/player_states.h"
#include "combat/records/const_data.h"
#include "data/stages/fight_setup.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/world/navigation.h"
#include "engine/world/physics.h"

bool Player::obeys() const
{
    return stateType != PlayerStateType::Dead && !isDead && !isHeldStill() && !isStunned() && !fearstime;
}

// A lesson holds the game until the right button is pressed.
static bool buttonsCount()
{
    return combat::isRunning() ||
           (combat::isLevel(LevelType::Guide) && combat::gameState() != GameState::Win);
}

static bool isLesson(GuideType lesson)
{
    return combat::isLevel(LevelType::Guide) && GuideState::guideType == lesson;
}

static void endLesson(int highlight)
{
    combat::setGameState(GameState::GameRun);
    hud().OpenDialogue(false);
    hud().OpenEffect(false, highlight);
}

// --- The attack button

void Player::SetAttack()
{
    if (!obeys() || Time::game - AtackEndTm < 0.5 || !buttonsCount())
        return;
    if (isLesson(GuideType::Attack))
        endLesson(0);
    skillList.clear();
    if (stateType != PlayerStateType::Idle && (stateType != PlayerStateType::Run || isNavigating()))
        return;
    willDoSkill = false;
    if (hasLivingTarget())
        return runToTarget();

    Target = nullptr;
    FindNearstEnemy(true);
    if (!Target) {
        walkOn();
    } else if (!MyJoystickManager::isStickTouched()) {
        runToTarget();
    } else if (GetTargetDistance(*Target) < float(roleInfo->attack(0).attackRadius)) {
        CurAttack = 0;
        enter<PlayerNormalAttack>();
        stopNavigating();
    }
}

void Player::runToTarget()
{
    autoNav = true;
    enter<PlayerRun>();
    resetReach();
}

void Player::stopNavigating()
{
    autoNav = false;
    setAgent(false);
}

// With nobody to fight, the button leads on through the stage.
void Player::walkOn()
{
    MDebug::Log("2");
    FindNearsArea();
    if (!moveToarea)
        return;
    autoNav = true;
    setAgent(true);
    if (autoAgent->setDestination(areaTarget) != PathKind::None)
        enter<PlayerRun>();
    else
        stopNavigating();
}

// --- The skill buttons

void Player::SetSkill(int m, bool isTest)
{
    const int slot = isTest ? m : getSkillIndex(m);
    if (!obeys() || silenttime || !buttonsCount() || slot < 0 || slot >= int(roleInfo->skills.size()))
        return;
    const Skill &skill = roleInfo->skill(slot);
    const bool coolsDown = skill.curCDtime > 0;
    if (coolsDown && !skill.isSeveralID)
        return;
    if (isLesson(GuideType::Skill0) || isLesson(GuideType::Skill4)) {
        endLesson(1);
        hud().showAttackButton(true);
        if (isLesson(GuideType::Skill4)) {
            hud().OpenEffect(false, 5);
            hud().ResetSkillUI();
        }
    }

    skillRadius = float(skill.skillRadius);
    if (stateType == PlayerStateType::Idle || stateType == PlayerStateType::Run) {
        castOrApproach(slot);
    } else if (stateType == PlayerStateType::Attack) {
        if (!Target || combat::isThing(*Target))
            skill.NeedTarget ? findForSkill() : FindNearstEnemy(true);
        if (Target)
            willDoSkill = true, CurSkill = slot;
    } else if (stateType == PlayerStateType::Skill) {
        skillList.clear();
        if (!coolsDown && !automatic)
            skillList.push_back(slot);
    }
}

void Player::castOrApproach(int slot)
{
    skillList.clear(); // a cast that was cut short has left its queue
    if (roleInfo->skill(slot).NeedTarget) {
        findForSkill();
        if (!Target)
            return;
        if (!MyJoystickManager::isStickTouched()) {
            autoNav = willDoSkill = true;
            CurSkill = slot;
            return enter<PlayerRun>();
        }
        if (GetTargetDistance(*Target) >= skillRadius)
            return;
    }
    CurSkill = slot;
    willDoSkill = false;
    enter<PlayerSkill>();
    stopNavigating();
}

void Player::SetAssistant()
{
    automatic = isAssistant = willDoSkill = true;
    if (!curSkills.empty())
        CurSkill = getSkillIndex(combat::drawOne(curSkills));
    skillRadius = float(currentSkill().skillRadius);
    enter<PlayerIdle>();
}

void Player::dismissAssistant()
{
    isAssistant = autoNav = false;
    if (PlayerManager::curPlayer)
        PlayerManager::curPlayer->roleInfo->haveSummon = false;
    obstacle->setEnabled(false);
    enter<PlayerIdle>();
    object().setActive(false);
}

// --- The stick

void Player::SetMove(float x, float y)
{
    if (TouchMoveAct)
        TouchMoveAct({x, y});
    if (!obeys() || stateType == PlayerStateType::Hurt || !combat::isRunning() || automatic)
        return;
    _dir = {x, y};
    if (isNavigating()) {
        stopNavigating();
        moveToarea = false;
    }
    skillList.clear();

    switch (stateType) {
    case PlayerStateType::Show:
        break;
    case PlayerStateType::Run:
        willDoSkill = false;
        Target = nullptr;
        turnTo({x, 0, y}, 0);
        break;
    case PlayerStateType::Skill:
        if (combat::isInMoveWindow(currentSkill(), animaInfo.time))
            turnTo({x, 0, y}, 2);
        else
            willmove = true;
        break;
    case PlayerStateType::Attack:
        isRun = willmove = true;
        willDoSkill = false;
        break;
    default:
        isRun = true;
        Target = nullptr;
        enter<PlayerRun>();
    }
}

void Player::forgetStick()
{
    willmove = false;
    _dir = {};
    TouchMoveAct = nullptr;
}

void Player::turnTo(Vec3 way, float beyond)
{
    if (angleBetween(object().forward(), way) > beyond)
        object().setRotation(Quat::look(way));
}

// --- Tapping

void Player::ClickMove()
{
    if (!obeys() || !combat::isRunning() || automatic || !EventSystem::isHeld() ||
        EventSystem::isPointerOverUi())
        return;
    const Camera *camera = Camera::main();
    if (!camera || stateType == PlayerStateType::Attack || stateType == PlayerStateType::Skill)
        return;
    const Vec2 onScreen =
        Canvas::toScreen(EventSystem::position()) * (Camera::screen.y / Canvas::screenSize().y);
    const RayHit hit = Physics::cast(camera->ray(onScreen), 1e6f, 1 << Layer::Enemy | 1 << Layer::Scene);
    if (!hit)
        return;
    if (const Object &struck = hit.collider->object(); struck.tag == "Enemy")
        chase(struck.getAbove<RoleBase>());
    else
        tapped(hit.point);
}

// A tap near an enemy or a box means that one.
void Player::tapped(Vec3 point)
{
    if (const combat::Targets enemies(combat::Group::Enemies, point, 10); !enemies.empty()) {
        chase(&enemies[0]);
        markTap(Target->position());
    } else if (const combat::Targets boxes(combat::Group::Boxes, point, 20); !boxes.empty()) {
        const bool isNearer =
            !Target || distance(boxes[0].position(), point) < distance(position(), Target->position());
        chase(isNearer ? &boxes[0] : Target.get());
        markTap(Target->position());
    } else {
        walkTo(point);
    }
}

void Player::walkTo(Vec3 point)
{
    Target = nullptr;
    moveToarea = true;
    areaTarget = point;
    markTap(point);
    combat::face(object(), point);
    keepRunning();
}

void Player::chase(RoleBase *target)
{
    autoNav = true;
    Target = target;
    keepRunning();
    resetReach();
}

void Player::keepRunning()
{
    if (stateType != PlayerStateType::Run)
        enter<PlayerRun>();
}

void Player::markTap(Vec3 point)
{
    if (!clickShow)
        return;
    clickShow->setPosition(point + Vec3::Up * 0.5f);
    clickShow->setActive(true);
}

// --- A developer's keys

bool Player::readsKeysItself()
{
    return Device::platform == Device::Editor || Device::platform == Device::Desktop;
}

void Player::getKey()
{
    if (EventSystem::wentDown(Key::J)) {
        if (PlayerManager::curPlayer && PlayerManager::curPlayer->stateType == PlayerStateType::Run)
            MyJoystickManager::donwTime = float(Time::game);
        SetAttack();
    }
    for (const int slot : {0, 4, 1, 2, 3})
        if (EventSystem::wentDown(Key(int(Key::Digit0) + slot)))
            SetSkill(slot, true);
    if (!automatic && isControlled() && !isRun && !autoNav)
        moveByKeys();
}

void Player::moveByKeys()
{
    static constexpr std::pair<Key, Vec3> ways[] = {
        {Key::W, {0, 0, 1}}, {Key::S, {0, 0, -1}}, {Key::A, {-1, 0, 0}}, {Key::D, {1, 0, 0}}};
    for (const auto &[key, way] : ways) {
        if (!EventSystem::isHeld(key))
            continue;
        Target = nullptr;
        combat::turnTowards(object(), way, 10);
        MDebug::Log("run");
        if (stateType == PlayerStateType::Run && animaInfo.is("Rush"))
            play("Run");
        return keepRunning();
    }
    if (stateType == PlayerStateType::Run)
        enter<PlayerIdle>();
}

// --- Finding a target

// The nearest that may be chosen. Where nobody may, the first enemy gives the direction.
template<class MayBeChosen> static Enemy *nearestEnemyTo(const Player &hero, MayBeChosen mayBeChosen)
{
    Enemy *nearest = nullptr;
    const auto isBetter = [&](const Enemy &enemy) {
        return mayBeChosen(enemy) &&
               (!mayBeChosen(*nearest) || enemy.distanceToRole.to(&hero) < nearest->distanceToRole.to(&hero));
    };
    for (const Ref<Enemy> &enemy : LevelManger::Instance->LevelEnemys)
        if (enemy && (!nearest || isBetter(*enemy)))
            nearest = enemy.get();
    return nearest;
}

void Player::FindNearstEnemy(bool addbox)
{
    if (isRandomRole)
        return findForGuest();
    const auto canBeFought = [](const Enemy &enemy) {
        return !enemy.nochangeState && enemy.state != EnemyStateType::Show &&
               enemy.state != EnemyStateType::Patrol;
    };
    if (const Enemy *nearest = nearestEnemyTo(*this, canBeFought))
        Target = nearest;
    if (addbox)
        findThings();
}

// No skill is spent on a crate: who stands beside one means the nearest foe.
void Player::findForSkill()
{
    FindNearstEnemy(true);
    if (!Target || Target->roleInfo->roleType != EnumRoleType::Box)
        return;
    Target = nullptr;
    FindNearstEnemy(false);
}

void Player::findThings()
{
    const auto isNearer = [this](const RoleBase &thing) {
        return !Target || distance(position(), thing.position()) < distance(position(), Target->position());
    };
    for (const auto group : {combat::Group::Trees, combat::Group::Boxes})
        for (const RoleBase &thing : combat::Targets(group, position(), 20))
            if (isNearer(thing))
                Target = thing;
    for (const RoleBase &thing : combat::Targets(combat::Group::Nonlivings, position(), 1000))
        if (isNearer(thing) || Target->nochangeState)
            Target = thing;
}

// The guest stays near the controlled hero; its clones go for anybody.
void Player::findForGuest()
{
    if (roleInfo->isClone) {
        if (const RoleBase *any = combat::Targets(combat::Group::Enemies).any())
            Target = any;
    } else if (const Enemy *nearest = nearestEnemyTo(*this, [](const Enemy &) { return true; })) {
        const float fromLeader = nearest->distanceToRole.to(PlayerManager::curPlayer.get());
        Target = fromLeader <= ConstData::RandomRoleFindRadius ? nearest : nullptr;
    }
}

void Player::FindNearsArea()
{
    const LevelManger &level = *LevelManger::Instance;
    if (level.isPvp())
        return;
    const auto goTo = [this](Vec3 point) {
        areaTarget = {point.x, navY, point.z};
        moveToarea = true;
    };
    if (isRandomRole) {
        const Ref<Player> &leader = PlayerManager::curPlayer;
        if (leader && distance(position(), leader->position()) > ConstData::RandomRoleToPlayer)
            goTo(leader->position());
    } else if (level.curArea && level.curArea->TransDoor && level.CtEnd) {
        goTo(level.curArea->TransDoor->position());
    } else if (level.curArea && level.curArea->trgBox) {
        goTo(level.curArea->trgBox->position());
    } else {
        moveToarea = false;
    }
}

// An enemy's death, and what follows from it: a blast, drops, a revival, the next opponent, the win.
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/rules/archer_bullet.h"
#include "combat/core/scene/item.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "engine/world/camera.h"
#include "engine/world/effects.h"
#include "engine/world/figure.h"
#include "engine/world/navigation.h"

using namespace combat;

// A boss's clone falls like any monster: the stage, the bar and the loot are not its own.
static bool isTrueBoss(const Enemy &enemy)
{
    return enemy.isBoss() && !enemy.roleInfo->isClone;
}

// What was marked stays on the ground until it has faded.
static void leaveMarks()
{
    for (const GroundMark *mark : Scene::findAll<GroundMark>())
        if (mark->sortingOrder > 0)
            mark->still().destroyAfter(0.05f); // in slow motion
}

// His helpers fall with him: they are gone at once, and their likenesses tumble.
static void leaveFalling(const Enemy &helper)
{
    const auto figure = helper.figure();
    if (!figure || !figure->get<Animator>())
        return;
    Object &fallen = figure->object().copy();
    fallen.setWorld(figure->object().world());
    fallen.get<Animator>()->unscaled = true;
    fallen.get<Animator>()->speed = 1.7f;
    fallen.get<Animator>()->play("Dead");
    fallen.destroyAfter(0.18f); // in slow motion; then the winners are shown
}

// Whoever lies there should be seen.
static void fadeEffects()
{
    constexpr float length = 0.3f;
    if (!Camera::main())
        return;
    auto &seen = Camera::main()->object().getOrAdd<EffectsSeen>();
    Tween::run(seen, length, [&seen](float part) { seen.part = 1 - part; }).realTime();
}

// It would hang in the air as long as all is slow.
static void shrinkAway(Object &thing)
{
    const Vec3 size = thing.localScale();
    Tween::scaleTo(thing, {}, 0.15f).delay(0.1f).ease(Ease::InQuad).realTime().onEnd([&thing, size] {
        thing.setActive(false);
        thing.setLocalScale(size); // the pool shows it again
    });
}

static void clearShots()
{
    for (const ArcherBullet *shot : Scene::findAll<ArcherBullet>())
        shrinkAway(shot->object());
}

// As he hits the ground. Not Tween::shake: its random numbers would change those that the loot gets.
static void shakeGround()
{
    constexpr float falls = 0.66f, lasts = 0.35f, height = 0.7f;
    const CameraManager *rig = CameraManager::getInstance();
    if (!rig || !rig->MainCamera)
        return;
    Object &camera = rig->MainCamera->object();
    Tween::run(camera, lasts,
               [&camera, home = camera.localPosition()](float part) {
                   camera.setLocalPosition(home + Vec3::Up * (height * (1 - part) * std::sin(part * 5 * Pi)));
               })
        .delay(falls)
        .ease(Ease::Linear)
        .realTime();
}

static void winWithLastBoss(Enemy &boss)
{
    LevelManger &level = *LevelManger::Instance;
    hud().UpdateBossBoold(0, boss.roleInfo->HP, boss.roleInfo->RoleID);
    boss.showBossTag(false);
    for (const Ref<Enemy> &other : std::exchange(level.LevelEnemys, {}))
        if (other && other != &boss) {
            if (other->object().isShown())
                leaveFalling(*other);
            other->object().setActive(false);
        }
    fadeEffects();
    clearShots();
    if (const Ref<Player> &hero = PlayerManager::curPlayer)
        if (const auto figure = hero->figure())
            figure->marvelAt(boss.position());
    shakeGround();
    level.GameWin();
}

void EnemyDead::Enter(Enemy &enemy)
{
    LevelManger &level = *LevelManger::Instance;
    if (isPvpLevel() && !enemy.roleInfo->isClone)
        hud().UpdateEnemysBlood(enemy.MutilPVPid, 0, enemy.roleInfo->HP);
    enemy.state = EnemyStateType::Dead;
    enemy.isDead = true;
    enemy.clearHurtEffect();
    enemy.relive =
        !enemy.relived && std::ranges::count(enemy.PassiveSkills, Revival, &SkillData::ConditionID);
    if (!enemy.relive && isTrueBoss(enemy) && level.bossCout == 1 && isLevel(LevelType::KillBoss))
        leaveMarks();
    enemy.hideTimelineEffects();
    enemy.setAgent(false);
    enemy.obstacle->setEnabled(false);
    enemy.showBlood(false);
    enemy.SetFsmAct();
    enemy.play("Dead");
    enemy.animator->speed = 1;
    enemy.object().layer = Layer::Passing;
    enemy.isGravity = enemy.blade = enemy.freezetime = enemy.timeStop = false;
    enemy.Restmaterial();
    show(enemy.roleInfo->dead.warning);

    if (enemy.relive) {
        enemy.relived = true;
        level.AddEnemyInList(enemy);
    } else if (isTrueBoss(enemy) && --level.bossCout < 1 && isLevel(LevelType::KillBoss)) {
        winWithLastBoss(enemy);
    }
    enemy.BuffClear();
}

static void blowUp(Enemy &enemy)
{
    RoleInfo &info = *enemy.roleInfo;
    Player *hero = PlayerManager::curPlayer.get();
    if (hero && enemy.distanceToRole.to(hero) < info.boomRadius)
        hero->ReceiveAttack({{}, HurtType::NormalHurt, info.attack(0).damage * info.damageBase / 100},
                            nullptr);
}

static void reviveBoss(Enemy &boss)
{
    boss.roleInfo->curHp = boss.roleInfo->HP;
    boss.isDead = boss.relive = false;
    boss.object().layer = Layer::Enemy;
    boss.enter<EnemyIdleState>();
}

static void winPvpFight()
{
    LevelManger::Instance->LevelEnemys.clear();
    LevelManger::Instance->GameWin();
}

// The next opponent appears where the last one fell.
static void sendNextOpponent(Enemy &fallen)
{
    PvPManager &team = *PvPManager::Instance;
    PvPManager::PvpRole = nullptr;
    const auto found = std::ranges::find_if(
        team.roleList, [](const Ref<Enemy> &member) { return member && !member->isDead; });
    if (found == team.roleList.end())
        return winPvpFight();

    Enemy &next = **found;
    PvPManager::PvpRole = next;
    team.id = int(found - team.roleList.begin());
    if ((next.bossGuanghuan = std::exchange(fallen.bossGuanghuan, {}))) // marks who is on the field
        next.bossGuanghuan->setParent(&next.object());
    next.invincible = 1;
    next.object().setActive(true);
    showArrival(next.object());
    if (PlayerManager::curPlayer)
        PlayerManager::curPlayer->explodeForce(fallen.position(), 0.15f, 25);
    next.object().setPosition(fallen.position());
}

static void leaveTeamFight(Enemy &fallen)
{
    show(fallen.MultiPvpTag, false);
    fallen.object().setActive(false);
    const auto fightsOn = [](const Ref<Enemy> &member) { return member && member->object().isShown(); };
    if (std::ranges::none_of(PvPManager::Instance->roleList, fightsOn))
        winPvpFight();
}

static void dropGuardLoot(Enemy &boss)
{
    scatter(boss.coinPrefab, boss.position(), 10);
    if (boss.bossDrop) {
        Object &drop = boss.bossDrop->copy();
        drop.setPosition(boss.position());
        if (auto item = drop.get<Item>()) {
            item->type = DropItemType::Box;
            item->dropid = LevelManger::Instance->getLevelDrop();
        }
    }
    hud().UpdateGuardGold(PlayerManager::Instance->bossmoney += boss.roleInfo->money);
}

// The last one falls at once, though all else is slow, and lies there until the winners are shown.
static float paceOfFall(const Enemy &enemy)
{
    constexpr float lies = 0.6f; // part of the animation
    if (gameState() != GameState::Win || Time::scale >= 1)
        return 1;
    return enemy.animator->current().time < lies ? 8.4f : 0.4f;
}

void EnemyDead::Execute(Enemy &enemy)
{
    const RoleInfo &info = *enemy.roleInfo;
    enemy.animator->speed = paceOfFall(enemy);
    if ((enemy.isBoss() || info.willDeadBoom) && !enemy.hasEnded("Dead"))
        return;
    if (!isTrueBoss(enemy)) {
        spawn(info.dead.deadEffect, enemy.position());
        if (info.willDeadBoom)
            blowUp(enemy);
    } else if (enemy.relive) {
        return reviveBoss(enemy);
    } else if (isLevel(LevelType::PVP)) {
        sendNextOpponent(enemy);
    } else if (isLevel(LevelType::MultiPvP)) {
        leaveTeamFight(enemy);
    } else {
        if (isLevel(LevelType::LimitTime))
            dropGuardLoot(enemy);
        hud().CloseBossBlood(info.RoleID);
    }
    enemy.object().setActive(false);
}

// An enemy's death, and what follows from it: a blast, drops, a revival, the next opponent, the win.
#include "combat/core/actors/player.h"
#include "combat/core/actors/surroundings.h"
#include "combat/core/scene/finale.h"
#include "combat/core/scene/item.h"
#include "combat/core/scene/pvp_manager.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/enemy_states.h"
#include "engine/core/time.h"
#include "engine/world/effects.h"
#include "engine/world/navigation.h"
#include "engine/world/pose.h"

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

static void winWithLastBoss(Enemy &boss)
{
    LevelManger &level = *LevelManger::Instance;
    hud().UpdateBossBoold(0, boss.roleInfo->HP, boss.roleInfo->RoleID);
    boss.showBossTag(false);
    int burst = 0;
    for (const Ref<Enemy> &other : std::exchange(level.LevelEnemys, {}))
        if (other && other != &boss) {
            if (other->object().isShown())
                finale::burst(*other, burst++);
            other->object().setActive(false);
        }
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
    } else if (isTrueBoss(enemy)) {
        if (--level.bossCout < 1 && isLevel(LevelType::KillBoss))
            winWithLastBoss(enemy);
        else
            setLayer(enemy.object(), Layer::Passing); // the next one's introduction leaves him out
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

// The last one falls at once, though all else is slow, and lies there until he comes apart.
static float paceOfFall(const Enemy &enemy)
{
    if (gameState() != GameState::Win || Time::scale >= 1)
        return 1;
    return enemy.animator->current().time < Pose::Fallen ? 8.4f : 0.4f;
}

void EnemyDead::Execute(Enemy &enemy)
{
    const RoleInfo &info = *enemy.roleInfo;
    enemy.playUnlessShown("Dead"); // a skill that was under way may have played another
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

#include "combat/core/scene/player_manager.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/placing.h"
#include "combat/core/states/casting.h"
#include "combat/ports/battle_hud.h"
#include "data/save/m_player_prefs.h"
#include "data/stages/fight_setup.h"
#include "data/tables/rows/heroes.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"

#include <algorithm>

COMPONENT(PlayerManager)

void PlayerManager::ClearData()
{
    willShow = true;
    noPassID.clear();
    curModel = -1;
    CurModels.clear();
    isTry = false;
}

std::map<int, const RoleInfo *> PlayerManager::fighters()
{
    std::map<int, const RoleInfo *> fighters;
    if (Instance)
        for (const Ref<Player> &hero : Instance->roleList)
            if (const auto row = hero ? HeroRows::FindRoleNotClone(hero->roleInfo->RoleID) : nullptr)
                fighters[baseIdOf(*row)] = &*hero->roleInfo;
    return fighters;
}

void PlayerManager::created()
{
    Instance = this;
    RandomPt = object().find("PlayerBirth (3)");
}

void PlayerManager::hidden()
{
    std::ranges::fill(roleList, nullptr);
}

// --- Placing the line-up

void PlayerManager::frame()
{
    if (isInit || combat::gameState() != GameState::Loading || GameManager::Instance().isLoading)
        return;
    isInit = true;
    if (LevelManger::Instance->levelType == LevelType::MultiPvP)
        MPlayerPrefs::SetInt("IsRelived", 0); // each team fight has its one revival
    InstatiateRole(getRoles());
    CreatTryHero();
}

std::vector<PlayerManager::Entrant> PlayerManager::getRoles() const
{
    if (IsTest) {
        MDebug::Log(roleName);
        return {{roleName, 5025}};
    }
    std::vector<Entrant> roles;
    for (const auto &hero : HeroRoster::Instance().fightRoleList)
        if (hero)
            roles.push_back({hero->RoleModel, hero->RoleID});
    return roles;
}

const Object &PlayerManager::birthPoint(int slot) const
{
    return size_t(slot) < playerBitthPoint.size() && playerBitthPoint[slot] ? *playerBitthPoint[slot]
                                                                            : object();
}

static Player *placeHero(const std::string &model, int id, Vec3 position, Quat rotation)
{
    const Ref<Object> pattern = actorTemplate(model);
    if (!pattern)
        return nullptr;
    RoleInfo &info = placeActor(*pattern, position, rotation);
    info.roleType = EnumRoleType::Player;
    info.RoleID = id;
    info.Init();
    return info.get<Player>();
}

void PlayerManager::InstatiateRole(const std::vector<Entrant> &roles)
{
    if (roles.size() > playerBitthPoint.size())
        Log::error("the scene " + Scene::name() + " has too few birth points");
    for (int slot = 0; slot < int(roles.size()); ++slot) {
        const Object &point = birthPoint(slot);
        if (Player *hero = placeHero(roles[slot].model, roles[slot].id, point.position(), point.rotation())) {
            hero->MutilPVPid = slot;
            roleList.push_back(hero);
        }
    }
    if (roleList.empty()) {
        Log::error("nobody of the line-up can fight");
        return LevelManger::Instance->GameFail();
    }

    // The controlled hero stands in front.
    if (size_t(RoleID) >= roleList.size())
        RoleID = 0;
    curPlayer = roleList[RoleID];
    curPlayer->automatic = isAutomod;
    if (RoleID != 0) {
        curPlayer->object().setPosition(birthPoint(0).position());
        roleList[0]->object().setPosition(birthPoint(RoleID).position());
    }

    const LevelManger &level = *LevelManger::Instance;
    if (level.curArea && !level.isPvp() && level.levelType != LevelType::Guide)
        level.curArea->isCreat = true;
}

// --- Trial heroes

void PlayerManager::CreatTryHero()
{
    const auto rebuild = [roster = Ref<PlayerManager>(this)](const char *line) {
        return [=] {
            MDebug::Log(line);
            if (roster)
                roster->NewCreatFightRole();
        };
    };
    MDebug::Log("重新读取出战列表", SkinTrialState::IsTryRole_Ads);
    const int stage = HubState::CurrentLevel;
    if (stage == 4 || stage == 6 || stage == 8) {
        HeroTrialState::function_1 = rebuild("月卡试玩读取");
    } else {
        MDebug::Log("皮肤试玩读取_1");
        SkinTrialState::PlayEndFunction_2 = rebuild("皮肤试玩读取");
    }
}

static void removePassiveIcons(const Player &hero)
{
    for (const auto &passive : hero.PassiveSkills)
        if (passive.NeedIcon != "0")
            hud().RemovePassSkillShow(passive.NeedIcon);
}

static void showHero(Player &hero, bool shown)
{
    hero.object().setActive(shown);
    combat::show(hero.showDir, shown);
}

void PlayerManager::NewCreatFightRole()
{
    if (curPlayer)
        removePassiveIcons(*curPlayer);
    for (const Ref<Player> &hero : std::exchange(roleList, {}))
        showHero(*hero, false);
    const std::vector<Entrant> roles = getRoles();
    for (const Entrant &role : roles)
        MDebug::Log(role.model);
    InstatiateRole(roles);
    isTry = true;
}

// --- Changing the controlled hero

void PlayerManager::choseRole(int i, bool isdead)
{
    if (!combat::isRunning() || size_t(i) >= roleList.size() || roleList[i]->isDead)
        return;
    if (LevelManger::Instance->levelType == LevelType::MultiPvP)
        return moveMarkerTo(i);
    const PlayerStateType state = curPlayer->stateType;
    const bool isBusy = state == PlayerStateType::Skill || (state == PlayerStateType::Dead && !isdead);
    if (!isBusy)
        swapIn(i);
}

// What one hero did to the buttons and icons does not hold for the next.
static void handHudOver(Player &before, const Player &next)
{
    hud().ClearBuff();
    hud().OpenSilenceMask(next.silenttime);
    if (before.isRobot)
        before.RobotCloseUI();
}

// In a team fight all stay on the field; only the player's hand moves on.
void PlayerManager::moveMarkerTo(int slot)
{
    Player &before = *curPlayer, &hero = *roleList[slot];
    if (!before.isDead)
        before.automatic = true;
    std::swap(before.MultiPvpTag, hero.MultiPvpTag);
    for (const Player *each : {&before, &hero})
        if (each->MultiPvpTag)
            each->MultiPvpTag->setPosition(each->object().position());
    handHudOver(before, hero);
    RoleID = slot;
    curPlayer = hero;
    hero.automatic = isAutomod;

    hud().RefreshRoleInfo(slot);
    for (const auto &skill : hero.roleInfo->skills)
        if (skill->curCDtime > 0)
            hud().OpenCDMask(skill->skillId, combat::heroCooldown(*skill));
    hero.RestBuffIcon();
    if (hero.roleInfo->haveSerialModel)
        hud().changeModel();
    if (hero.isRobot)
        hero.showRobotButtons();
}

static void putInReserve(Player &hero)
{
    removePassiveIcons(hero);
    hero.roleInfo->haveSummon = false; // its assistant will report to the next hero
    hero.curEffectPointShow.clear();
    hero.BuffClear();
    showHero(hero, false);
}

static void throwEnemiesBack(Vec3 from)
{
    for (const Ref<Enemy> &enemy : LevelManger::Instance->LevelEnemys)
        if (distance(enemy->object().position(), from) < 20)
            enemy->explodeForce(from, 0.15f, 25);
}

static void showCooldowns(const Player &hero)
{
    for (const auto &skill : hero.roleInfo->skills)
        if (skill->curCDtime > 0)
            hud().OpenCDMask(combat::variantId(*skill, 0), skill->curCDtime);
}

void PlayerManager::swapIn(int slot)
{
    Player &hero = *roleList[slot];
    if (hero.isAssistant) // already there, but without the passives of a hero in control
        hero.object().setActive(false);
    RoleID = slot;
    hero.object().setPosition(curPlayer->object().position());
    putInReserve(*curPlayer);
    handHudOver(*curPlayer, hero);

    curPlayer = hero;
    showHero(hero, true);
    combat::showArrival(hero.object());
    if (CameraManager *camera = CameraManager::getInstance())
        camera->Shark(0.25f, {5, 0, 0}, 20);
    hero.automatic = isAutomod;
    hero.SetFsmAct();
    hero.react(combat::Reaction::Idle);
    hero.invincible = 1;
    hero.isAssistant = false;

    hud().RefreshRoleInfo(slot);
    if (hero.roleInfo->haveSerialModel)
        hud().changeModel();
    throwEnemiesBack(hero.object().position());
    hero.switchToBrotherSkills();
    if (hero.isRobot) // he has the rest of that form still before him
        hero.showRobotButtons();
    showCooldowns(hero);
}

void PlayerManager::summonAssistant(int i)
{
    Player &hero = *roleList.at(i);
    hero.object().setActive(true);
    hero.SetAssistant();
    hero.object().setPosition(curPlayer->object().position());
    hud().OpenHeroCDMask(i, 5);
}

void PlayerManager::ChangeAutoMod(bool automatic)
{
    isAutomod = automatic;
    if (curPlayer)
        curPlayer->automatic = automatic;
}

void PlayerManager::Relive()
{
    if (roleList.empty())
        return;
    Time::scale = 1;
    for (int slot = 0; slot < int(roleList.size()); ++slot) {
        Player &hero = *roleList[slot];
        RoleInfo &info = *hero.roleInfo;
        hero.isDead = hero.relived = false;
        hero.buffRecords.clear();
        info.curDamageSum = info.preDamageSum = 0;
        info.curHp = info.HP;
        hero.react(combat::Reaction::Idle);
        hud().UpdateRolesBlood(slot, info.curHp, info.HP);
    }
    if (Player &hero = *roleList[RoleID]; hero.object().isActive())
        hero.PassiveInit();
    else
        hero.object().setActive(true);
    MDebug::Log(RoleID);
    hud().closeMask();
    combat::setGameState(GameState::GameRun);
}

// --- The guest

void PlayerManager::RandomRoleEnter(bool showUI)
{
    if (!BattleHud::DisorderlyRole)
        return;
    if (showUI)
        hud().OpenDisorderlyShow();
    else
        CreatRandomRole();
}

static void resumeAfterGuest()
{
    const Ref<Object> &bossCamera = LevelManger::Instance->bossCamera;
    if (!bossCamera || !bossCamera->isActive())
        combat::setGameState(GameState::GameRun);
}

void PlayerManager::CreatRandomRole()
{
    const auto &guest = BattleHud::DisorderlyRole;
    const Vec3 place = (RandomPt ? *RandomPt : birthPoint()).position();
    curRadomRole =
        guest ? placeHero(guest->RoleModel, guest->RoleID, place, birthPoint().rotation()) : nullptr;
    if (!curRadomRole)
        return resumeAfterGuest();
    curRadomRole->isRandomRole = true;
    combat::showArrival(curRadomRole->object());

    Object &rig = CameraManager::getInstance()->object();
    Tween::moveToWorld(rig, place, 0.5f).onEnd([&rig] {
        Tween::moveToWorld(rig, curPlayer->object().position(), 0.5f).onEnd(resumeAfterGuest);
    });
}

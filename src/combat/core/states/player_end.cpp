// How a fight ends for a hero: it falls, or it wins.
#include "combat/core/actors/surroundings.h"
#include "combat/core/input/go_on.h"
#include "combat/core/rules/archer_bullet.h"
#include "combat/core/scene/finale.h"
#include "combat/core/states/casting.h"
#include "combat/core/states/player_states.h"
#include "combat/records/const_data.h"
#include "data/save/m_player_prefs.h"
#include "engine/core/time.h"
#include "engine/stage/crossing.h"
#include "framework/widgets/show_effects.h"

using namespace combat;

// --- Falling

// A hero has one revival in a stage; in a team fight the whole team has one.
static void claimRevival(Player &hero)
{
    const auto passive = std::ranges::find(hero.PassiveSkills, Revival, &SkillData::ConditionID);
    if (passive == hero.PassiveSkills.end() || hero.relived)
        return;
    if (!isLevel(LevelType::MultiPvP))
        PlayerManager::noPassID.push_back(hero.roleInfo->RoleID);
    else if (MPlayerPrefs::GetInt("IsRelived") < 1)
        MPlayerPrefs::SetInt("IsRelived", 1);
    else
        return;
    hero.relived = hero.relive = true;
    hud().RemovePassSkillShow(passive->NeedIcon);
}

static void reviveHero(Player &hero)
{
    hero.relive = hero.isDead = false;
    hero.roleInfo->curHp = hero.roleInfo->HP;
    hero.buffRecords.clear(); // or what it had from the start would still be cooling down
    hero.PassiveInit();
    setGameState(GameState::GameRun);
    hero.enter<PlayerIdle>();
}

static void showAsFallen(const Player &hero)
{
    hud().UpdateRolesBlood(hero.MutilPVPid, 0, hero.roleInfo->HP);
    hud().OpenHeroCDMask(hero.MutilPVPid, 0);
}

void PlayerDead::Enter(Player &hero)
{
    resetCamera();
    hero.play(ConstData::PlayerDeadAnima);
    hero.animator->speed = 1;
    hero.stateType = PlayerStateType::Dead;
    hero.isDead = true;
    hero.setAgent(false);
    hero.SetFsmAct();
    if (hero.roleInfo->isTrans)
        hero.leaveForm();
    Time::scale = 1;
    hero.relive = false;
    for (const auto &skill : hero.roleInfo->skills)
        skill->curCDtime = 0;
    claimRevival(hero);
    hero.BuffClear();
    if (hero.isControlled())
        hud().ClearBuff();
    if (!hero.isShown()) // one in reserve plays no animation whose end could be waited for
        hero.relive ? reviveHero(hero) : showAsFallen(hero);
}

static void leaveField(Player &hero)
{
    show(hero.MultiPvpTag, false);
    hero.object().setActive(false);
}

static void loseFight()
{
    for (RoleBase &enemy : Targets(Group::Enemies))
        enemy.react(Reaction::Idle);
    LevelManger::Instance->GameFail();
}

static void handOver(Player &fallen)
{
    PlayerManager &roster = *PlayerManager::Instance;
    showAsFallen(fallen);
    const auto heir =
        std::ranges::find_if(roster.roleList, [](const Ref<Player> &hero) { return hero && !hero->isDead; });
    if (heir == roster.roleList.end())
        return loseFight();
    setGameState(GameState::GameRun);
    roster.choseRole(int(heir - roster.roleList.begin()), true);
    if (isLevel(LevelType::MultiPvP))
        leaveField(fallen);
}

void PlayerDead::Execute(Player &hero)
{
    hero.playUnlessShown(ConstData::PlayerDeadAnima); // a skill that was under way may have played another
    // A boss that has just come introduces itself first. Nobody takes over a fight that is lost, be it by its
    // clock.
    if (!hero.hasEnded(ConstData::PlayerDeadAnima) || gameState() == GameState::Pause ||
        gameState() == GameState::Fail)
        return;
    if (gameState() == GameState::Win) // a fight that was won meanwhile stays won
        return hero.enter<PlayerIdle>();
    if (hero.relive)
        return reviveHero(hero);
    if (hero.isControlled())
        return handOver(hero);
    if (isLevel(LevelType::MultiPvP) && !hero.roleInfo->isClone) {
        MDebug::Log(std::to_string(hero.MutilPVPid) + ":" + hero.name());
        showAsFallen(hero);
    }
    leaveField(hero);
}

// --- Winning

static void standAt(Object &object, const Ref<Object> &point)
{
    if (!point)
        return;
    object.setPosition(point->position());
    object.setRotation(point->rotation());
}

static void showWinCamera(const Player &winner, Vec3 fought)
{
    LevelManger &level = *LevelManger::Instance;
    if (!level.winCamera)
        return;
    standAt(*level.winCamera, winner.object());
    level.winCamera->setActive(true);
    if (auto camera = level.winCamera->getBelow<Camera>())
        camera->mask = 1 << Layer::Default | 1 << Layer::Player | 1 << Layer::OnlyWall | 1 << Layer::Scene |
                       1 << Layer::Glow;
    finale::flyTo(*level.winCamera, winner, fought);
    level.cameraAnima = level.winCamera->getBelow<Animator>();
}

// What is still under way would drift through the winners' picture.
static void clearTheAir()
{
    for (ArcherBullet *shot : Scene::findAll<ArcherBullet>())
        shot->object().setActive(false);
    // Effects and labels, but for the beaten one's light.
    for (autoDestroy *passing : Scene::findAll<autoDestroy>())
        if (passing->object().layer != Layer::Glow)
            passing->object().setActive(false);
}

void PlayerWin::gatherAround(Player &winner)
{
    if (!winner.isControlled())
        return;
    clearTheAir();
    const LevelManger &level = *LevelManger::Instance;
    const Vec3 fought = winner.position();
    bool isLeftFree = true;
    int turn = 0;
    for (const Ref<Player> &hero : PlayerManager::Instance->roleList) {
        if (!hero)
            continue;
        const bool wasShown = hero->isShown();
        const Vec3 before = hero->position();
        show(hero->MultiPvpTag, false);
        hero->object().setActive(true);
        hero->BuffClear();
        show(hero->slowEffect, false);
        if (hero == &winner)
            continue;
        standAt(hero->object(), std::exchange(isLeftFree, false) ? level.RoleLeft : level.RoleRight);
        hero->enter<PlayerIdle>();
        finale::leapIn(*hero, wasShown ? before : hero->position() + Vec3(0, 34, 10), ++turn);
    }
    standAt(winner.object(), level.RoleFront);
    hud().hideHud();
    if (!level.isPvp())
        Crossing::begin(nullptr, Arrival::Cut); // the HUD has faded by now
    winner.enter<PlayerWin>();
    finale::leapIn(winner, fought, 0);
    showWinCamera(winner, fought);
    PlayerManager::willShow = true;
}

void PlayerWin::Enter(Player &hero)
{
    const PlayerManager &roster = *PlayerManager::Instance;
    hero.stateType = PlayerStateType::Win;
    if (roster.curRadomRole)
        roster.curRadomRole->object().setActive(false);
    hero.showWhatTimelineHid();
    for (const Ref<Player> &mate : roster.roleList) {
        if (!mate)
            continue;
        for (const auto &skill : mate->roleInfo->skills)
            for (const EffectPoint &point : skill->effectPoints)
                if (point.isAddshow)
                    setActive(point.effectShow, false);
        mate->Restmaterial();
        mate->BuffClear();
    }
    show(hero.showDir, false);
    hero.play("Win");
    isoP = isHurried = false;
}

// Who still strikes as the last foe falls sees the winners all the same, until their first leap is over.
bool PlayerWin::hastensOn(const Player &winner)
{
    constexpr float glance = 0.05f, lands = 1.2f;
    const AnimationState *cheer = winner.animator->find("Win");
    const float time = cheer ? winner.animator->current().time * cheer->length : 0;
    isHurried = isHurried || (time > glance && pressesToGoOn());
    return isHurried && time > lands;
}

void PlayerWin::Execute(Player &hero)
{
    LevelManger &level = *LevelManger::Instance;
    const bool cameraMoves =
        level.cameraAnima && level.cameraAnima->isShown() && level.cameraAnima->current().time <= 1;
    if ((!hero.hasEnded("Win") || cameraMoves) && !hastensOn(hero))
        return;
    if (isLevel(LevelType::Guide)) // is refused while somebody speaks, so it is asked until it ends the scene
        return hud().SkipTutorial();
    if (std::exchange(isoP, true))
        return;
    level.OpenSuccessPanel();
}

#include "combat/core/scene/level_manager.h"

#include "combat/core/actors/enemy.h"
#include "combat/core/actors/player.h"
#include "combat/core/input/go_on.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/finale.h"
#include "combat/core/scene/item.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "combat/ports/hub_port.h"
#include "data/stages/fight_setup.h"
#include "data/stages/map_data_manager.h"
#include "data/tables/rows/maps.h"
#include "engine/core/draws.h"
#include "engine/core/enum_names.h"
#include "engine/core/hold.h"
#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/world/animator.h"
#include "framework/core/m_debug.h"
#include "framework/core/state.h"

#include <algorithm>

COMPONENT(LevelManger)

static constexpr std::string_view levelTypeNames[] = {"KillAllEnemy", "KillBoss", "JumpToScene",
                                                      "TestMod",      "PVP",      "Guide",
                                                      "LimitTime",    "MultiPvP", "WorldBoss"};
ENUM_FIELD(LevelType, levelTypeNames)

static constexpr std::string_view bossChange = "BOSS change";

// --- The start

void LevelManger::created()
{
    Instance = this;
    templimit = limitTime;
    if (isSpeciaBoss)
        loadBossAI();
    if (areas.empty())
        for (AreaManager *area : Scene::findAll<AreaManager>())
            areas.push_back(area);
    if (!areas.empty())
        curArea = areas.front();
    if (!isPvp() && levelType != LevelType::TestMod && levelType != LevelType::Guide)
        findNextScene();
}

void LevelManger::loadBossAI()
{
    const Object *asset =
        Resources::pattern("BossSetting/AI/" + std::to_string(HubState::CurrentLevel) + "_ai");
    const BossAISeriable *stored = asset ? asset->get<BossAISeriable>() : nullptr;
    BossAI = std::make_shared<LevelBossAI>(stored ? stored->freshCopy() : LevelBossAI{});
}

void LevelManger::findNextScene()
{
    const auto map = MapDataManager::getMapData(HubState::CurrentLevel);
    if (!map)
        return;
    const auto scenes = map->Scenes();
    const auto here = std::ranges::find(scenes, Scene::name());
    if (scenes.end() - here < 2)
        return;
    jumpScene = here[1];
    if (jumpScene == "0" || jumpScene.empty())
        return;
    if (!areas.empty() && areas.back()->TransDoor)
        levelType = LevelType::JumpToScene;
    else // so the stage ends here
        Log::error("the scene " + Scene::name() + " has no TransDoor to " + jumpScene);
}

// --- The field

void LevelManger::AddEnemyInList(Enemy &enemy)
{
    if (std::find(LevelEnemys.begin(), LevelEnemys.end(), &enemy) == LevelEnemys.end())
        LevelEnemys.push_back(enemy);
}

void LevelManger::RemoveEnemy(Enemy &enemy)
{
    std::erase_if(LevelEnemys, [&](const Ref<Enemy> &listed) { return listed == &enemy || !listed; });
}

void LevelManger::NextArea()
{
    if (curAreaIndex + 1 >= int(areas.size())) {
        if (levelType == LevelType::JumpToScene && curArea->TransDoor)
            curArea->TransDoor->setActive(true);
        CtEnd = true;
        return;
    }
    if (curArea->AreaDoor)
        curArea->AreaDoor->setActive(false);
    curArea = areas[++curAreaIndex];
    if (levelType != LevelType::Guide)
        curArea->isCreat = true;
}

int LevelManger::getLevelDrop() const
{
    int sum = 0;
    for (const BossDrop &drop : bossDrops)
        sum += drop.weight;
    int rest = sum > 0 ? Draws::below(0, sum) : 0;
    for (const BossDrop &drop : bossDrops)
        if ((rest -= drop.weight) < 0)
            return drop.id;
    return -1;
}

// --- The boss's introduction

void LevelManger::introduceBoss(const std::string &name, const Object &point)
{
    const bool introduces = levelType == LevelType::KillBoss || levelType == LevelType::Guide ||
                            levelType == LevelType::LimitTime;
    if (!introduces || !bossCamera)
        return;
    bossCamera->setPosition(point.position());
    bossCamera->setRotation(point.rotation());
    bossCamera->setActive(true);
    hud().OpenBossShow(name);
    combat::setGameState(GameState::Pause);
}

void LevelManger::watchBossCamera()
{
    const Animator *move = bossCamera && bossCamera->isActive() ? bossCamera->getBelow<Animator>() : nullptr;
    if (!move || TimeHold::any()) // a window lies above the introduction
        return;
    const Animator::Now &now = move->current();
    if (curboss && now.time >= 1 && curboss->state != EnemyStateType::Show) {
        if (move->name() == bossChange)
            MDebug::Log("boss run");
        else if (PlayerManager::isAutomod)
            endIntroduction();
        else if (pressesToGoOn())
            dismissIntroduction();
    } else if (isSpeciaBoss && now.is(bossChange) && now.time > 1) {
        combat::setGameState(GameState::GameRun);
        bossCamera->setActive(false);
    }
}

void LevelManger::endIntroduction()
{
    curboss = nullptr;
    bossCamera->setActive(false);
    combat::setGameState(GameState::GameRun);
    hud().CloseBossShow();
}

// In the first fight the boss is the occasion to teach the fifth skill.
void LevelManger::dismissIntroduction()
{
    endIntroduction();
    if (levelType != LevelType::Guide)
        return;
    hud().CtrlSkillUI(0);
    hud().CtrlSkillUI(5);
    GuideState::guideType = GuideType::Skill4;
    hud().OpenEffect(true, 5);
    hud().OpenDialogue(true);
}

// --- The end

void LevelManger::frame()
{
    if (CtEnd)
        watchIdleEnd();
    watchBossCamera();
    if (combat::isRunning() && levelType == LevelType::LimitTime)
        countGuardTime();
    if (combat::isRunning() && isCleared())
        GameWin();
}

// A boss that left the field without dying must not hold the stage open for ever.
void LevelManger::watchIdleEnd()
{
    endtime += Time::delta;
    if (std::ranges::any_of(LevelEnemys,
                            [](const Ref<Enemy> &enemy) { return enemy && enemy->object().isActive(); }))
        endtime = 0;
    else if (endtime > 10 && levelType == LevelType::KillBoss && combat::gameState() != GameState::Fail)
        OpenSuccessPanel();
}

static bool isBossFalling()
{
    return std::ranges::any_of(Scene::findAll<Enemy>(),
                               [](const Enemy *enemy) { return enemy->isDead && enemy->isBoss(); });
}

// A boss who was beaten in time is paid, though he still falls, and his chest still bounces.
void LevelManger::countGuardTime()
{
    if (templimit > 0 || isBossFalling()) {
        templimit -= Time::delta;
        hud().UpdateGuardTimeCD(std::max(templimit, 0.f));
        return;
    }
    for (const Ref<Enemy> &enemy : std::vector(LevelEnemys))
        enemy->react(combat::Reaction::Idle);
    if (PlayerManager::curPlayer)
        PlayerManager::curPlayer->react(combat::Reaction::Idle);
    Item::bringNear();
    GameFail();
}

bool LevelManger::isCleared() const
{
    using enum LevelType;
    constexpr float timeToPickUp = 6; // the guard's last boss falls, and its loot with it
    const bool endsSo = levelType == KillAllEnemy || levelType == Guide ||
                        (levelType == LimitTime && endtime > timeToPickUp) ||
                        (levelType == KillBoss && bossCout <= 0);
    return endsSo && CtEnd && LevelEnemys.empty() && !areas.back()->isCreat;
}

void LevelManger::GameWin()
{
    if (combat::gameState() == GameState::Fail) // the last opponent fell after the last hero
        return;
    start(slowMotion());
    combat::setGameState(GameState::Win);
    hud().fadeControls();
    settleWin();
}

void LevelManger::GameFail()
{
    combat::setGameState(GameState::Fail);
    HubPort::decided(false);
    HubPort::lost();
}

// The last foe may still be falling: what he let go of is counted before the fight is.
void LevelManger::settleWin()
{
    if (std::exchange(isSettled, true))
        return;
    Item::bringNear();
    HubPort::decided(true);
}

// A press ends it, once the last foe has been seen to fall.
Routine LevelManger::slowMotion()
{
    constexpr float length = 0.2f;
    float atLeast = 0.08f;
    if (!isPvp()) {
        Time::scale = 0.1f;
        atLeast = combat::finale::begin() * Time::scale;
    }
    showCamera = false;
    for (float time = 0; time < length && !(time > atLeast && pressesToGoOn()); time += Time::delta)
        co_await nextFrame();
    Time::scale = 1;
    if (PlayerManager::curPlayer)
        PlayerManager::curPlayer->react(combat::Reaction::Idle);
    showCamera = true;
}

void LevelManger::OpenSuccessPanel()
{
    if (std::exchange(isOpen, true))
        return;
    settleWin(); // nobody declared the win of a field that stood idle
    HubPort::won();
}

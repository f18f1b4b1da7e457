/*
 * Runs the guided first fight as one coroutine, lead(), which alternates between walking to a
 * light and fighting in an area. curGuidept picks the light and moves on after each walk, while
 * guideType tells which lesson is on. Fights are tracked through the current area's isCreat flag:
 * the guide raises it and waits for it to fall.
 */
#include "ui/battle/story/guide_manager.h"
#include "combat/core/actors/player.h"
#include "combat/core/input/my_joystick_manager.h"
#include "combat/core/rules/fight.h"
#include "combat/core/scene/area_manager.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "framework/core/m_debug.h"
#include "framework/widgets/audio_manager.h"
#include "framework/widgets/do_sth.h"
#include "ui/battle/hud/fighting_panel_manager.h"
#include "ui/battle/story/dialogue_system.h"

COMPONENT(GuideManager)

static FightingPanelManager &guidedHud()
{
    return *FightingPanelManager::Instance();
}

// The guide may begin once there is a hero, the game is in its Show state and no dialogue is
// running.
static bool isHeroWaiting()
{
    return PlayerManager::curPlayer && GameManager::Instance().gamestate == GameState::Show &&
           !DialogueSystem::isPlayingDialogue;
}

// An area still making enemies counts as busy even while none is alive, so a gap between them
// doesn't end a fight.
static bool isFieldQuiet()
{
    return LevelManger::Instance->LevelEnemys.empty() && !LevelManger::Instance->curArea->isCreat;
}

static void armArea()
{
    AreaManager &area = *LevelManger::Instance->curArea;
    area.isCreat = true;
    area.maxEnemyCount = 10;
}

void GuideManager::firstFrame()
{
    Instance = this;
    guideType = GuideType::JoystickMove;
    start(lead());
}

// Takes four walks, so guidePoints needs at least four entries; at() throws on fewer. The order
// matters, as each step shows the buttons that the next lesson needs.
Routine GuideManager::lead()
{
    co_await until([] { return isHeroWaiting(); });
    startGuide();
    co_await walkToPoint();
    guidedHud().OpenDialogue(true);

    co_await walkToPoint();
    guidedHud().OpenDialogue(true);
    guidedHud().showAttackButton(true);
    guidedHud().OpenEffect(true, 0);
    co_await fightArea(GuideType::Attack);

    co_await walkToPoint();
    guidedHud().OpenDialogue(true);
    guidedHud().CtrlSkillUI(1);
    guidedHud().showAttackButton(false);
    guidedHud().OpenEffect(true, 1);
    co_await fightArea(GuideType::Skill0);
    // Nothing waits here: the next walkToPoint() doesn't end before this crowd is gone.
    armArea(); // a crowd, to try both on

    co_await walkToPoint();
    co_await fightArea(GuideType::Skill4); // the end of the boss's introduction teaches it
}

void GuideManager::startGuide()
{
    MDebug::Log("ss");
    GameManager::Instance().gamestate = GameState::GameRun;
    guidedHud().showAttackButton(false);
    guidedHud().CtrlOpenJoystick(true);
}

// Maps the ground's x and z to the stick's x and y. A way of 3 and 4 is normalized to 0.6 and 0.8,
// so the hand ends 45.6 and 60.8 from its start. The tips belong to the first light alone.
void GuideManager::lightStick(bool isLit)
{
    constexpr int stick = 6;
    constexpr float reach = 76;
    // The hand drags it towards the light.
    const Vec3 way = guidePoints.at(size_t(curGuidept))->position() - PlayerManager::curPlayer->position();
    const Ref<DoSth> hand = guidedHud().JoystickEffect->find("Drag")->get<DoSth>();
    hand->endPos = hand->startPos + normalized({way.x, way.z, 0}) * reach;
    guidedHud().OpenEffect(isLit, stick);
    if (curGuidept == 0)
        guidedHud().OpenTips(isLit);
}

// The stick shines until the hero runs. It comes back for who stands about, or taps on the light instead.
void GuideManager::remindOfStick()
{
    constexpr float patience = 3;
    const bool runs = PlayerManager::curPlayer->stateType == PlayerStateType::Run;
    const bool isTapped = EventSystem::wentDown();
    // Time spent standing in a fight counts too, so the light may come back as soon as the field
    // is quiet.
    standsFor = runs ? 0 : standsFor + Time::delta;
    if (runs || isTapped)
        lightStick(false);
    // Past the patience this runs each frame until the hero runs, which keeps the hand pointing at
    // the light.
    if (!runs && isFieldQuiet() && (isTapped || standsFor > patience))
        lightStick(true);
}

Routine GuideManager::walkToPoint()
{
    constexpr float nearEnough = 9;
    const Ref<Object> point = guidePoints.at(size_t(curGuidept));
    const Ref<Player> hero = PlayerManager::curPlayer;
    guideType = GuideType::JoystickMove;
    point->setActive(true);
    hero->showDir->setActive(true);
    // Both must hold to arrive: the hero is nearer than 9 and the field is quiet. Standing on the
    // light during a fight isn't enough.
    while ((point->position() - hero->object().position()).length() >= nearEnough || !isFieldQuiet()) {
        combat::face(*hero->showDir, point->position()); // while there are enemies, the hero turns it to them
        remindOfStick();
        co_await nextFrame();
    }
    point->setActive(false);
    // Only after the loop, since lightStick() reads the same index.
    ++curGuidept;
    hero->react(combat::Reaction::Idle);
    AudioManager::Instance().PlayButton("star");
}

Routine GuideManager::fightArea(GuideType lesson)
{
    guideType = lesson;
    MyJoystickManager::Instance->letGo();
    // Raised before the wait below, which would otherwise be over at once. The wait covers the
    // making of enemies, not their defeat; the next walk waits for that.
    armArea();
    GameManager::Instance().gamestate = GameState::Pause;
    co_await until([] { return !LevelManger::Instance->curArea->isCreat; });
}

#include "ui/battle/story/cutscene.h"
#include "engine/media/video_player.h"
#include "engine/ui/event_system.h"
#include "engine/world/animator.h"
#include "framework/battle/game_manager.h"
#include "inventory/heroes/roster.h"
#include "inventory/heroes/rows.h"
#include "shell/hub/scene_changes.h"

COMPONENT(CutsceneMsg)
COMPONENT(AnimatorEventManager)

static void enterFirstFight()
{
    HeroRoster::Instance().fightRoleList = {HeroRows::CreateRole(5008, 6, 60)};
    SceneChanges::EnterLevel("jiaoxue", GameType::Tutorial, true);
}

void CutsceneMsg::firstFrame()
{
    if (cgVideo)
        cgVideo->ended.listen(*this, [this] { VideoEnd(); });
}

void CutsceneMsg::frame()
{
    if (EventSystem::wentDown(Key::Back))
        Jump();
}

void CutsceneMsg::Jump()
{
    if (GameManager::Instance().isLoading) // the hub would drop the move, and leave an empty screen
        return;
    videoShow->setActive(false);
    enterFirstFight();
}

void AnimatorEventManager::frame()
{
    animator->speed = GameManager::Instance().isLoading ? 0 : 1; // nobody sees it behind the loading page
    constexpr float lit = 0.1f; // of the shot: nobody passes what he hasn't seen
    const float time = animator->current().time;
    const bool isPassed = (EventSystem::wentDown() && !EventSystem::isPointerOverUi()) || // not on "Skip"
                          EventSystem::wentDown(Key::Enter);
    if (animator->speed == 0 || (time <= 1 && !(isPassed && time > lit)))
        return;
    object().setActive(false);
    if (isEndtutorial)
        enterFirstFight();
    else
        next->setActive(true);
}

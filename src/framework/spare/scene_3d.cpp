/*
 * Reacts to being shown: one component switches on a list of objects, the other starts a timer
 * that pauses the battle and hides its own object.
 */
#include "framework/spare/scene_3d.h"
#include "engine/core/object.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"

COMPONENT(Open3DScene)
COMPONENT(Loading)

void Open3DScene::shown()
{
    for (const Ref<Object> &object : sthToTrueOrNot)
        object->setActive(true);
}

void Loading::shown()
{
    MDebug::Log("loading 3s ");
    invoke("loadEnd", 4);
}

void Loading::loadEnd()
{
    GameManager::Instance().gamestate = GameState::Pause;
    object().setActive(false);
}

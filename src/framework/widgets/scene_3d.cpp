#include "framework/widgets/scene_3d.h"
#include "framework/battle/game_manager.h"
#include "framework/core/m_debug.h"

COMPONENT(Scene3DManager)
COMPONENT(Open3DScene)
COMPONENT(Loading)

static void setShown(const Ref<Object> &backdrop, bool shown)
{
    if (backdrop)
        backdrop->setActive(shown);
}

void Scene3DManager::openOne(const Ref<Object> &backdrop)
{
    for (const Ref<Object> &each : {Main3D, Toll3D, Team3D})
        setShown(each, backdrop && each == backdrop);
}

void Scene3DManager::showEliteSky(bool isElite)
{
    for (const Ref<Object> &sky : normalSkies)
        sky->setActive(!isElite);
    for (const Ref<Object> &sky : eliteSkies)
        sky->setActive(isElite);
}

void Scene3DManager::CloseAll()
{
    for (const Ref<Object> &each : {Main3D, Toll3D, Team3D, Home3D, Spark3D})
        setShown(each, false);
}

void Scene3DManager::StartSpark3D()
{
    CloseAll();
    setShown(Spark3D, true);
}

void Scene3DManager::EndSpark3D()
{
    setShown(Spark3D, false);
}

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

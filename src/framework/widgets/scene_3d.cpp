#include "framework/widgets/scene_3d.h"
#include "engine/core/object.h"

COMPONENT(Scene3DManager)
COMPONENT(ChapterPlaces)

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
    Toll3D->get<ChapterPlaces>()->showEliteSky(isElite);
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

void ChapterPlaces::ShowChapter(int number)
{
    chapter = number;
    for (size_t i = 0; i < places.size(); ++i) {
        places[i]->setActive(int(i) + 1 == chapter);
        skies.at(i)->setActive(int(i) + 1 == chapter && !eliteSky->isActive());
    }
}

void ChapterPlaces::showEliteSky(bool isElite)
{
    eliteSky->setActive(isElite);
    ShowChapter(chapter);
}

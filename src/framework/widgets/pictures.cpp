#include "framework/widgets/pictures.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"

COMPONENT(SpinnerRotate)
COMPONENT(NameTip)
COMPONENT(Navigator)

void SpinnerRotate::frame()
{
    if (Time::sinceStart < nextFrame)
        return;
    nextFrame = Time::sinceStart + 0.1;
    rotation = Segments ? (rotation + 1) % Segments : 0;
    object().setLocalRotation(Quat::euler({0, 0, float(-interval * rotation)}));
}

void Navigator::NavigateTo(int level)
{
    Scene::load(scenes.at(size_t(level)));
}

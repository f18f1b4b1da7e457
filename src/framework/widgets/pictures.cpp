#include "framework/widgets/pictures.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/ui/image.h"

COMPONENT(ImgSwitch)
COMPONENT(SpinnerRotate)
COMPONENT(NameTip)
COMPONENT(Navigator)

void ImgSwitch::shown()
{
    if (SetF)
        SetF->setActive(false);
    if (!sprite.empty())
        invokeEvery("ChangImg", time, time);
}

void ImgSwitch::ChangImg()
{
    Img->setSprite(sprite[size_t(CurrNum++) % sprite.size()]);
}

void ImgSwitch::hidden()
{
    cancelInvoke();
    if (SetT)
        SetT->setActive(true);
}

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

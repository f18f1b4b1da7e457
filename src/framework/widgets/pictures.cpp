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
    constexpr int64_t Second = 10'000'000;
    const int64_t now = Clock::ticks();
    if (now < nextFrame)
        return;
    nextFrame = now + Second / 10;
    rotation = Segments ? (rotation + 1) % Segments : 0;
    object().setLocalRotation(Quat::euler({0, 0, float(-interval * rotation)}));
}

void Navigator::NavigateTo(int level)
{
    Scene::load(scenes.at(size_t(level)));
}

#include "framework/widgets/show_effects.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

COMPONENT(DOAlpha)
COMPONENT(MyRotate)
COMPONENT(autoDestroy)

void DOAlpha::Alpha()
{
    auto &group = object().getOrAdd<CanvasGroup>();
    group.setAlpha(startAlpha);
    Tween tween = Tween::fadeTo(group, endAlpha, ALife);
    if (AlphaLoop)
        tween.loops(AlphaLoopTimes, AlphaLoopType);
    tween.delay(AlphaDelay).realTime(IgnoreTime).ease(curve);
}

void DOAlpha::hidden()
{
    Tween::kill(object());
    if (const auto image = get<Image>())
        Tween::kill(*image);
    if (const auto group = get<CanvasGroup>())
        Tween::kill(*group);
}

void MyRotate::shown()
{
    const auto turnInSteps = [this](float part) {
        const float steps = Time / calm;
        object().setLocalRotation(Quat::euler(lerp(InitV3, RotateV3, std::floor(part * steps) / steps)));
    };
    Tween turn = calm > 0 ? Tween::run(object(), Time, turnInSteps)
                          : Tween::rotateTo(object(), RotateV3, Time, RotateMode::FastBeyond360);
    turn.ease(settles && !IsLoop ? Ease::OutQuad : Ease::Linear);
    if (IsLoop)
        turn.loops(-1);
    if (yoyoLoop)
        Tween::rotateTo(object(), RotateV3, Time, RotateMode::FastBeyond360).loops(-1, LoopType::Yoyo);
}

void MyRotate::hidden()
{
    Tween::kill(object());
    object().setLocalRotation(Quat::euler(InitV3));
}

void autoDestroy::shown()
{
    realBeginTime = Time::sinceStart;
    if (!unTimescale)
        start(hideLater());
}

Routine autoDestroy::hideLater()
{
    co_await seconds(t);
    object().setActive(false);
}

void autoDestroy::frame()
{
    if (unTimescale && Time::sinceStart - realBeginTime > t)
        object().setActive(false);
}

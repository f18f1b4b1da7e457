#include "framework/widgets/do_sth.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"

COMPONENT(DoSth)

void DoSth::shown()
{
    static constexpr struct {
        bool DoSth::*wanted;
        void (DoSth::*start)();
    } parts[] = {{&DoSth::doScale, &DoSth::Scale},
                 {&DoSth::doMove, &DoSth::Move},
                 {&DoSth::doFade, &DoSth::Fade},
                 {&DoSth::doAlpha, &DoSth::Alpha},
                 {&DoSth::doRotate, &DoSth::Roate}};
    for (const auto &part : parts)
        if (this->*part.wanted)
            (this->*part.start)();
}

void DoSth::hidden()
{
    Tween::kill(object());
    if (const auto image = get<Image>())
        Tween::kill(*image);
    if (const auto group = doAlpha ? get<CanvasGroup>() : nullptr)
        Tween::kill(*group);
}

void DoSth::run(Tween tween, float delay, Loops loops, WiredEvent &completed)
{
    if (loops.on)
        tween.loops(loops.times, loops.type);
    tween.delay(delay).realTime(IgnoreTime).onEnd([self = Ref<DoSth>(this), &completed] {
        if (self)
            completed(*self);
        if (self)
            completed.clear();
    });
}

void DoSth::Scale()
{
    object().setLocalScale(startScale);
    Tween tween = Tween::scaleTo(object(), endScale, Slife);
    if (!ScaleLoop)
        tween.ease(ScaleEaseType);
    run(tween, ScaleDelay, {ScaleLoop, ScaleLoopTimes, ScaleType}, ScaleCompleteFuntion);
}

void DoSth::Move()
{
    object().setLocalPosition(startPos);
    Tween tween = Tween::moveTo(object(), endPos, Mlife);
    if (!MoveLoop)
        tween.ease(MoveEaseType);
    run(tween, MoveDelay, {MoveLoop, MoveLoopTimes, MoveLoopType}, MoveCompleteFuntion);
}

void DoSth::Fade()
{
    const Ref<Image> image = get<Image>();
    image->setColor(Color().withAlpha(startFade));
    run(Tween::fadeTo(*image, endFade, Flife), FadeDelay, {FadeLoop, FadeLoopTimes, FadeLoopType},
        FadeCompleteFuntion);
}

void DoSth::Alpha()
{
    auto &group = object().getOrAdd<CanvasGroup>();
    group.setAlpha(startAlpha);
    run(Tween::fadeTo(group, endAlpha, ALife), AlphaDelay, {AlphaLoop, AlphaLoopTimes, AlphaLoopType},
        AlphaCompleteFuntion);
}

void DoSth::Roate()
{
    object().setLocalRotation(Quat::euler(StartRotate));
    run(Tween::rotateTo(object(), EndRotate, Rlife, RotateMode).ease(Ease::Linear), RotateDelay,
        {RotateLoop, RotateLoopTimes, RotateLoopType}, RotateCompleteFuntion);
}

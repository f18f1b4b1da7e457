/*
 * Small button behaviours driven by pointer events, by frames or by being shown.
 */
#include "framework/spare/buttons.h"
#include "engine/core/time.h"
#include "engine/tween/tween.h"
#include "framework/core/state.h"

COMPONENT(ButtonLongClikc)
COMPONENT(BreathButton)
COMPONENT(TestButton)

bool ButtonLongClikc::takes(Pointer::Kind kind) const
{
    return kind == Pointer::Down || kind == Pointer::Up || kind == Pointer::Exit;
}

void ButtonLongClikc::pointer(Pointer::Kind kind, const Pointer &)
{
    // Up and Exit both end the hold, so sliding off the button stops the repeats.
    IsDown = kind == Pointer::Down;
    if (IsDown)
        raise();
}

void ButtonLongClikc::raise()
{
    // Each raise restarts the wait, so a held button repeats whenever more than DelayTime has
    // passed since the last one.
    LastClickTime = Time::game;
    LongClickEvent(*this);
}

void ButtonLongClikc::frame()
{
    if (IsDown && Time::game - LastClickTime > DelayTime)
        raise();
}

void BreathButton::firstFrame()
{
    const Vec3 large = object().localScale() + Vec3::One * breathSize;
    Tween::scaleTo(object(), large, breathRate).loops(-1, LoopType::Yoyo);
}

void TestButton::shown()
{
    object().setActive(HubState::AllowTestButton);
}

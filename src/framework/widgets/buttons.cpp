#include "framework/widgets/buttons.h"
#include "engine/core/time.h"
#include "engine/media/audio.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/key_steering.h"

COMPONENT(MButton)
COMPONENT(ButtonEffect)

// --- The game's button

void MButton::playSound() const
{
    if (!needSound)
        return;
    auto &audio = AudioManager::Instance();
    if (audioName != AudioName::None)
        audio.PlayButton(audioName);
    else
        audio.PlayButton(AudioClip.empty() ? AudioClipName : AudioClip);
    if (const auto place = get<RectTransform>())
        audio.ButtonPalyer->side = place->onCanvas().center().x / Canvas::screenSize().x;
}

void MButton::scaleTo(Vec2 scale)
{
    if (needChangeScale)
        Tween::scaleTo(object(), {scale.x, scale.y, 1}, 0.05f);
}

// A button that ignores quick second taps costs something, so enter must not press it by accident either.
void MButton::created()
{
    if (isDear())
        object().getOrAdd<DearButton>();
}

bool MButton::isTooSoon() const
{
    return Time::sinceStart - lastTime < std::max(clickInterval, minClickInterval) ||
           (KeySteering::isDear(object()) && Time::sinceStart < dearFrom);
}

bool MButton::accepts()
{
    if (isTooSoon()) {
        if (KeySteering::isDear(object()) && Time::sinceStart < pauseEnd) // meant for what lay there before
            lastTime = Time::sinceStart;
        return false;
    }
    lastTime = Time::sinceStart;
    last = this;
    pauseEnd = 0;
    for (size_t i = 0; needOpenObject && i < SomeObject.size(); ++i)
        SomeObject[i]->setActive(i >= OpenOfSomeObject.size() || OpenOfSomeObject[i]);
    return true;
}

void MButton::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    if (kind == Pointer::Down) {
        scaleTo(EndVec);
        playSound();
    } else if (kind == Pointer::Up) {
        scaleTo(StartVec);
    } else if (kind == Pointer::Click && (!answers() || !accepts())) {
        return;
    }
    Button::pointer(kind, pointer);
}

void MButton::submit()
{
    if (!accepts())
        return;
    playSound();
    Button::submit();
}

// --- Size

bool ButtonEffect::takes(Pointer::Kind kind) const
{
    return DoScale && (kind == Pointer::Down || kind == Pointer::Up || kind == Pointer::Exit);
}

void ButtonEffect::pointer(Pointer::Kind kind, const Pointer &)
{
    Tween::scaleTo(object(), kind == Pointer::Down ? EndScale : StartScale, 0.2f);
}

void ButtonEffect::hidden()
{
    if (DoScale)
        Tween::scaleTo(object(), StartScale, 0.2f);
}

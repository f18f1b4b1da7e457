#include "framework/notice/toast.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"

COMPONENT(Toast)

void Toast::shown()
{
    constexpr float fade = 0.3f;
    auto &look = object().getOrAdd<CanvasGroup>();
    Tween::kill(look);
    look.setAlpha(1);
    Tween::fadeTo(look, 0, fade).delay(seconds - fade).realTime().onEnd([this] {
        object().setActive(false);
    });
}

#include "framework/widgets/entrance.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"

COMPONENT(AnimatedEntrance)

void AnimatedEntrance::play(Object &object, float from, float delay)
{
    constexpr float seconds = 0.22f;
    auto &look = object.getOrAdd<CanvasGroup>();
    const auto stand = [&look, from, delay](float part) {
        if (delay > 0) // nobody presses what can't be seen yet
            look.interactable = part > 0;
        look.setAlpha(part * 2.5f);
        const float scale = lerp(from, 1.f, eased(Ease::OutBack, part));
        look.object().setLocalScale({scale, scale, 1});
    };
    Tween::kill(look);
    stand(0);
    Tween::run(look, seconds, stand).ease(Ease::Linear).delay(delay).realTime();
}

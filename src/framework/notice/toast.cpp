#include "framework/notice/toast.h"
#include "engine/tween/tween.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

COMPONENT(Toast)
COMPONENT(NoToastHere)

static std::vector<Ref<RectTransform>> shownTitles;

void NoToastHere::shown()
{
    shownTitles.push_back(object().get<RectTransform>());
}

void NoToastHere::hidden()
{
    std::erase_if(shownTitles, [this](const auto &title) { return !title || &title->object() == &object(); });
}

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

// A title in the way sends the first toast above it, if there is room, and all others below it.
void Toast::lateFrame()
{
    RectTransform &own = *object().get<RectTransform>();
    float drop = lower;
    if (!shownTitles.empty() && shownTitles.back()) {
        const auto heightOf = [&](float y) { return own.toLocal({0, y}).y - dropped; };
        const Rect first = own.rect(), title = shownTitles.back()->onCanvas();
        const float top = heightOf(title.top()), bottom = heightOf(title.y);
        const float ceiling = heightOf(object().parent()->get<RectTransform>()->onCanvas().top());
        if (top > first.y && bottom < first.top())
            drop = std::round(lower == 0 && top + first.h <= ceiling ? first.y - top
                                                                     : first.top() - bottom + lower);
    }
    if (drop != dropped)
        own.setAnchoredPosition(own.anchoredPosition() + Vec2{0, std::exchange(dropped, drop) - drop});
}

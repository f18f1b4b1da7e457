#include "framework/notice/toast.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"

COMPONENT(Toast)

static std::vector<Ref<Toast>> standing; // the oldest first

static std::string wordsOf(const Toast &toast)
{
    const Text *words = toast.object().getBelow<Text>();
    return words ? words->text() : "";
}

static constexpr float gap = 6; // between two

static float footOf(const Toast &toast)
{
    const auto rect = toast.get<RectTransform>();
    return rect->size().y - rect->anchoredPosition().y;
}

static const Toast *toastBetween(float top, float foot)
{
    for (const Ref<Toast> &toast : standing)
        if (-toast->get<RectTransform>()->anchoredPosition().y < foot + gap && footOf(*toast) + gap > top)
            return &*toast;
    return nullptr;
}

// The highest place that is free: over the titles, where nothing is that the player reads.
static float freePlace(float height)
{
    float place = 10;
    while (const Toast *other = toastBetween(place, place + height))
        place = footOf(*other) + gap;
    return place;
}

void Toast::shown()
{
    seen = 0;
    if (!queues)
        return;
    const auto rect = get<RectTransform>();
    rect->setAnchoredPosition({0, -freePlace(rect->size().y)});
    standing.push_back(*this);
}

void Toast::hidden()
{
    std::erase_if(standing, [this](const auto &other) { return !other || &*other == this; });
}

// Somebody who looks elsewhere has to find it first. A Chinese character says as much as a short word.
static float timeToRead(const std::string &words)
{
    constexpr float find = 1, byte = 0.045f;
    return find + byte * float(words.size());
}

void Toast::lateFrame()
{
    constexpr float fade = 0.3f;
    seen += stays ? 0 : Time::unscaledDelta;
    const float left = (queues ? std::max(seconds, timeToRead(wordsOf(*this))) : seconds) - seen;
    object().getOrAdd<CanvasGroup>().setAlpha(std::clamp(left / fade, 0.f, 1.f));
    if (left <= 0)
        object().setActive(false);
}

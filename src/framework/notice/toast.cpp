#include "framework/notice/toast.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"
#include "engine/ui/text.h"

COMPONENT(Toast)
COMPONENT(NoToastHere)

static std::vector<Ref<RectTransform>> frames;
static std::vector<Ref<Toast>> turns; // the first one is seen

void NoToastHere::shown()
{
    frames.push_back(object().get<RectTransform>());
}

void NoToastHere::hidden()
{
    std::erase_if(frames, [this](const auto &frame) { return !frame || &frame->object() == &object(); });
}

void Toast::shown()
{
    age = 0;
    if (takesTurns)
        turns.push_back(*this);
    object().getOrAdd<CanvasGroup>().setAlpha(takesTurns && turns.size() > 1 ? 0 : 1);
}

void Toast::hidden()
{
    std::erase_if(turns, [this](const auto &other) { return !other || &*other == this; });
}

static std::string wordsOf(const Toast &toast)
{
    const Text *words = toast.object().getBelow<Text>();
    return words ? words->text() : "";
}

// Those that wait hurry it on, and one that says the same takes its place unseen.
void Toast::lateFrame()
{
    constexpr float fade = 0.3f, hurried = 0.9f;
    if (takesTurns && turns.front() != this)
        return;
    if (takesTurns)
        standClear();
    age += Time::unscaledDelta;
    const bool isAwaited = takesTurns && turns.size() > 1;
    const bool isRepeated = isAwaited && wordsOf(*turns[1]) == wordsOf(*this);
    const float left = isRepeated ? 0 : (isAwaited ? std::min(seconds, hurried) : seconds) - age;
    object().getOrAdd<CanvasGroup>().setAlpha(std::clamp(left / fade, 0.f, 1.f));
    if (left <= 0)
        object().setActive(false);
}

// On the lower rim of a pop-up, where it has nothing to press; else above the buttons at the screen's edge.
void Toast::standClear()
{
    constexpr float rim = 26, buttons = 104, edge = 6;
    const float floor = object().parent()->get<RectTransform>()->onCanvas().y;
    RectTransform &own = *object().get<RectTransform>();
    float lower = buttons;
    if (!frames.empty() && frames.back())
        lower = std::max(edge, frames.back()->onCanvas().y - floor + rim - own.size().y);
    own.setAnchoredPosition({0, lower});
}

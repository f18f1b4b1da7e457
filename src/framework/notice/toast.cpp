#include "framework/notice/toast.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selectable.h"
#include "engine/ui/text.h"

COMPONENT(Toast)
COMPONENT(NoToastHere)

static std::vector<Ref<Toast>> standing; // the oldest first

// --- Where it hides the least

namespace {
struct Covered {
    Rect area;
    float weight; // how much each of its pixels is missed
};
}

static bool coversScreen(const Object &object)
{
    const auto image = object.get<Image>();
    const Vec2 screen = Canvas::screenSize();
    const Rect area = image ? image->rect().onCanvas() : Rect{};
    return image && image->alpha() > 0 && area.w >= screen.x && area.h >= screen.y;
}

// What a list scrolls away is not seen.
static Rect shownPart(const RectTransform &rect, Rect area)
{
    const Vec3 at = rect.object().position();
    area.x += at.x, area.y += at.y;
    if (const auto view = rect.object().getAbove<ScrollView>()) {
        const Rect window = view->rect().onCanvas();
        const float low = std::max(area.y, window.y), high = std::min(area.top(), window.top());
        area.y = low, area.h = std::max(0.f, high - low);
    }
    return area;
}

// What can be seen, as far down as the first thing that hides all below it.
static std::vector<Covered> whatIsSeen()
{
    constexpr float control = 4, words = 1, edge = 4, thick = 18;
    std::vector<Covered> seen;
    Canvas::eachFromTop([&](Object &object) {
        const auto rect = object.get<RectTransform>();
        if (!rect || object.getAbove<Toast>())
            return false;
        if (object.get<Selectable>())
            seen.push_back({shownPart(*rect, rect->rect()), control});
        else if (const auto text = object.get<Text>(); text && !text->isEmpty())
            seen.push_back({shownPart(*rect, text->layout().area()), words});
        if (object.get<NoToastHere>()) {
            const Rect frame = rect->onCanvas();
            for (const float y : {frame.y, frame.top() - thick})
                seen.push_back({{frame.x, y, frame.w, thick}, edge});
        }
        return coversScreen(object);
    });
    return seen;
}

static float overlap(const Rect &a, const Rect &b)
{
    const float wide = std::min(a.right(), b.right()) - std::max(a.x, b.x);
    const float high = std::min(a.top(), b.top()) - std::max(a.y, b.y);
    return wide > 0 && high > 0 ? wide * high : 0;
}

// In the lower third when nothing speaks against it.
static void standClear(const Toast &toast)
{
    constexpr float edge = 8, step = 6, best = 0.28f, otherToast = 100;
    const float high = Canvas::screenSize().y, floor = -high / 2;
    std::vector<Covered> seen = whatIsSeen();
    for (auto older = standing.begin(); *older != &toast; ++older)
        seen.push_back({(*older)->get<RectTransform>()->onCanvas(), otherToast});
    const auto rect = toast.get<RectTransform>();
    const Vec2 size = rect->size();
    float least = INFINITY, place = edge;
    for (float y = edge; y + size.y < high * 0.8f; y += step) {
        const Rect there{-size.x / 2, floor + y, size.x, size.y};
        float missed = std::abs(y - high * best); // a pixel of way counts as little as one of words
        for (const Covered &other : seen)
            missed += other.weight * overlap(there, other.area);
        if (missed < least)
            least = missed, place = y;
    }
    rect->setAnchoredPosition({0, place});
}

// --- Its time

static std::string wordsOf(const Toast &toast)
{
    const Text *words = toast.object().getBelow<Text>();
    return words ? words->text() : "";
}

// One that says the same makes way.
void Toast::shown()
{
    seen = 0;
    if (!standsClear)
        return;
    for (const Ref<Toast> &other : std::vector(standing))
        if (wordsOf(*other) == wordsOf(*this))
            other->object().setActive(false);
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
    constexpr float fade = 0.3f, comesUp = 0.35f;
    if (standsClear && seen < comesUp) // so does the window below it
        standClear(*this);
    seen += Time::unscaledDelta;
    const float left = (standsClear ? std::max(seconds, timeToRead(wordsOf(*this))) : seconds) - seen;
    object().getOrAdd<CanvasGroup>().setAlpha(std::clamp(left / fade, 0.f, 1.f));
    if (left <= 0)
        object().setActive(false);
}

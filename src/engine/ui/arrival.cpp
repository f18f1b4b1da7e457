#include "engine/ui/arrival.h"
#include "engine/draw/painter.h"
#include "engine/ui/ambience.h"
#include "engine/ui/canvas.h"
#include "engine/ui/image.h"
#include "engine/ui/layout.h"
#include <cmath>

constexpr float slide = 0.3f; // seconds

// Of a way that begins and ends softly.
static float leftOfWay()
{
    const float part = clamp(Arrival::seconds / slide, 0, 1), rest = 1 - part;
    return rest * rest * rest * rest * (1 + 4 * part);
}

static Rect moved(const Rect &area, float x)
{
    return {area.x + x, area.y, area.w, area.h};
}

// Letters keep their shape from one whole pixel to the next.
static float wholePixels(float x, const Painter &painter)
{
    return std::round(x * painter.pixelsPerUnit()) / painter.pixelsPerUnit();
}

// --- Full windows

static Rect screenAroundMiddle()
{
    const Vec2 size = Canvas::screenSize();
    return {-size.x / 2, -size.y / 2, size.x, size.y};
}

static bool isWindow(const Object &object)
{
    return Arrival::before && Arrival::page == &object &&
           (Arrival::way == Arrival::Onwards || Arrival::way == Arrival::Back);
}

// One through which the world is seen can't hide what it slides over, so that slides away.
static bool covers(const Object &window)
{
    return Arrival::way == Arrival::Onwards && window.getBelow<Backdrop>();
}

// What lies above all windows stands in these upper rows of the screen, so they don't move.
constexpr float bar = 84;

static bool isInBar(const RectTransform &rect)
{
    return Canvas::toScreen({0, rect.onCanvas().y}).y >= Canvas::screenSize().y - bar;
}

static void dim(Painter &painter, float part)
{
    painter.box(screenAroundMiddle(), {.fill = Color{0, 0, 0}.withAlpha(part * 0.4f)});
}

// Along the side at which what slides lies above the rest.
static void paintShadow(Painter &painter, float x, float outwards)
{
    constexpr float width = 36;
    const Rect screen = screenAroundMiddle();
    const auto corner = [&](float away, float y) {
        return PaintVertex{{x + away * width * outwards, y}, {}, Color{0, 0, 0}.withAlpha(0.4f * (1 - away))};
    };
    const PaintVertex corners[] = {corner(0, screen.y), corner(1, screen.y),     corner(1, screen.top()),
                                   corner(0, screen.y), corner(1, screen.top()), corner(0, screen.top())};
    painter.triangles(corners);
}

void Arrival::paintBelow(const Object &object, Painter &painter)
{
    if (!isWindow(object) || !covers(object))
        return;
    const Rect screen = screenAroundMiddle();
    painter.picture(screen, *before, {.isOpaque = true});
    dim(painter, 1 - leftOfWay());
    paintShadow(painter, screen.x + leftOfWay() * screen.w, -1);
}

// Its title stands as the bar beside it does, and shows when the window is there.
static void slideWindow(const Object &object, Painter &painter)
{
    const Object *window = Arrival::page.get();
    const auto rect = object.get<RectTransform>();
    const float x = wholePixels(leftOfWay() * Canvas::screenSize().x, painter);
    if (isWindow(object) && covers(object)) {
        painter.place({x, 0});
    } else if (object.parent() == window && rect && isInBar(*rect) && covers(*window)) {
        painter.clip(screenAroundMiddle());
        painter.place({-x, 0});
    }
}

void Arrival::paintAbove(const Object &object, Painter &painter)
{
    if (!isWindow(object) || covers(object))
        return;
    constexpr float beyond = 1.15f; // it doesn't slow down before it is gone
    const Rect screen = screenAroundMiddle();
    const float side = way == Back ? 1 : -1;
    const float x = side * wholePixels((1 - leftOfWay()) * beyond * screen.w, painter);
    dim(painter, leftOfWay());
    paintShadow(painter, x - side * screen.w / 2, -side);
    for (const bool isBar : {false, true}) {
        const Rect rows{screen.x + x, isBar ? screen.top() - bar : screen.y, screen.w,
                        isBar ? bar : screen.h - bar};
        painter.save();
        painter.clip(rows);
        painter.picture(isBar ? screen : moved(screen, x), *before, {.isOpaque = true});
        painter.restore();
    }
}

// --- Pages within a window

bool Arrival::isTurned(const Object &object)
{
    return before && page == &object && (way == NextPage || way == PageBefore);
}

// What is pushed out to one side fades there, in steps too small to be seen.
static void paintLeaving(Painter &painter, const Rect &page, const Rect &frame, const Rect &screen)
{
    constexpr int steps = 12;
    const bool toLeft = page.x < frame.x;
    // What is left of it stays solid to the end, or the place behind the window would show.
    const float gone = std::abs(page.x - frame.x), rest = page.w - gone;
    const float width = std::min({60.f, gone, rest / 4}) / steps;
    const auto paint = [&](const Rect &part, float alpha) {
        painter.save();
        painter.clip(part);
        painter.picture(screen, *Arrival::before, {.tint = Color{}.withAlpha(alpha), .isOpaque = alpha == 1});
        painter.restore();
    };
    for (int i = 0; i < steps; ++i) {
        const float in = width * float(i);
        paint({toLeft ? frame.x + in : frame.right() - in - width, page.y, width, page.h},
              (float(i) + 0.5f) / steps);
    }
    const float soft = width * steps;
    paint({toLeft ? frame.x + soft : page.x, page.y, page.w - std::abs(page.x - frame.x) - soft, page.h}, 1);
}

// The frame stands still, and what it holds is pushed out by what comes.
void Arrival::turn(const Object &object, Painter &painter)
{
    const auto rect = object.get<RectTransform>();
    if (!rect)
        return;
    const float frame = object.get<Image>() ? 8 : 0;
    const Rect whole = rect->rect(),
               area{whole.x + frame, whole.y + frame, whole.w - 2 * frame, whole.h - 2 * frame};
    const float from = way == NextPage ? area.w : -area.w, x = wholePixels(from * leftOfWay(), painter);
    const Rect there = rect->onCanvas();
    const Vec2 corner = Vec2{whole.x, whole.y} - Canvas::toScreen({there.x, there.y}),
               size = Canvas::screenSize();
    painter.clip(area);
    paintLeaving(painter, moved(area, x - from), area, {corner.x + x - from, corner.y, size.x, size.y});
    painter.place({x, 0});
}

static constexpr float slant = 0.3f; // across, for each step up

// Between two slanting lines, which are told by where they cross the screen's lower edge.
static void paintSlanting(Painter &painter, float from, float to, Color fromColor, Color toColor,
                          const Picture *picture = nullptr)
{
    const Rect screen = screenAroundMiddle();
    const auto corner = [&](float x, float up, Color color) {
        const float at = x + slant * screen.h * up;
        return PaintVertex{{at, screen.y + screen.h * up}, {(at - screen.x) / screen.w, up}, color};
    };
    const PaintVertex corners[] = {corner(from, 0, fromColor), corner(to, 0, toColor),
                                   corner(to, 1, toColor),     corner(from, 0, fromColor),
                                   corner(to, 1, toColor),     corner(from, 1, fromColor)};
    painter.triangles(corners, picture);
}

// It sweeps to the left, and behind it is the new picture.
static void paintLight(Painter &painter)
{
    static constexpr Color light = Color::hex(0xFFF3D6), none = light.withAlpha(0);
    const Rect screen = screenAroundMiddle();
    const float way = (1 - std::cos(Pi * Arrival::seconds / Arrival::length())) / 2;
    const float half = 0.24f * screen.w, core = 0.02f * screen.w;
    const float middle = lerp(screen.right() + half, screen.x - half - slant * screen.h, way);
    if (Arrival::before)
        paintSlanting(painter, screen.x - slant * screen.h, middle, {}, {}, Arrival::before);
    paintSlanting(painter, middle - half, middle - core, none, light);
    paintSlanting(painter, middle - core, middle + core, light, light);
    paintSlanting(painter, middle + core, middle + half, light, none);
}

void Arrival::paintAround(Painter &painter)
{
    if (way == Light && page && seconds < length())
        return paintLight(painter);
    constexpr float fades = 0.12f;
    const auto rect = page ? page->get<RectTransform>() : nullptr;
    if (!rect || !isTurned(*page) || seconds >= fades)
        return;
    const Rect screen = screenAroundMiddle(), hole = rect->onCanvas();
    for (const Rect &side : {Rect{screen.x, screen.y, hole.x - screen.x, screen.h},
                             Rect{hole.right(), screen.y, screen.right() - hole.right(), screen.h},
                             Rect{hole.x, screen.y, hole.w, hole.y - screen.y},
                             Rect{hole.x, hole.top(), hole.w, screen.top() - hole.top()}}) {
        painter.save();
        painter.clip(side);
        painter.picture(screen, *before, {.tint = Color{}.withAlpha(1 - seconds / fades)});
        painter.restore();
    }
}

// --- Pop-ups

static bool coversScreen(const Object &object)
{
    const auto rect = object.get<RectTransform>();
    const Vec2 screen = Canvas::screenSize();
    return rect && rect->size().x >= screen.x - 1 && rect->size().y >= screen.y - 1;
}

// What stands on a ground that covers the screen.
static bool isOnPopUp(const Object &object)
{
    if (Arrival::way != Arrival::Fade || !Arrival::page || coversScreen(object))
        return false;
    const Object *ground = object.parent();
    while (ground && Arrival::page != ground && coversScreen(*ground))
        ground = ground->parent();
    return ground && Arrival::page == ground;
}

static void hopUp(Painter &painter)
{
    constexpr float onTheWay = 0.2f;
    const float left = 1 - std::min(Arrival::seconds / onTheWay, 1.f);
    painter.place({0, std::round(-36 * left * left * std::cos((1 - left) * 270 * Radians))});
}

// --- What follows its frame

// Rows and columns are not seen: what they hold comes by itself.
static bool isPart(const Object &object)
{
    const auto rect = object.get<RectTransform>();
    return rect && rect->isLaidOut && (!object.get<LayoutGroup>() || object.get<Image>());
}

enum class Follows { Holder, Page, Frame }; // the first: it goes with the part that it belongs to

static Follows whatItFollows(const Object &object)
{
    if (!isPart(object))
        return Follows::Holder;
    int parts = 0;
    bool isFramed = false;
    for (const Object *above = object.parent(); above && parts < 2; above = above->parent()) {
        if (Arrival::page == above)
            return isFramed ? Follows::Frame : parts == 0 ? Follows::Page : Follows::Holder;
        parts += isPart(*above);
        isFramed = isFramed || above->get<Image>();
    }
    return Follows::Holder;
}

// From where it comes to its place.
static Vec2 setsOut(Follows leader)
{
    switch (Arrival::way) {
    case Arrival::Onwards:
        return {leader == Follows::Frame ? 22.f : 140.f, 0};
    case Arrival::NextPage:
        return {55, 0};
    case Arrival::PageBefore:
        return {-55, 0};
    default:
        return {0, -24};
    }
}

// A frame comes first, then what it holds: the head, the content and the buttons below it.
static void follow(const Object &object, Painter &painter)
{
    const Follows leader = whatItFollows(object);
    // A pop-up comes with what it holds, and so does what is seen again: words would be cut in their frames.
    const bool isWhole = Arrival::way == Arrival::Fade || Arrival::way == Arrival::Back;
    if (leader == Follows::Holder || (leader == Follows::Frame && isWhole))
        return;
    constexpr float lasts = 0.2f;
    const Vec2 at = Canvas::toScreen(object.get<RectTransform>()->onCanvas().center()),
               screen = Canvas::screenSize();
    const float start = 0.02f + 0.06f * (at.x / screen.x + 1 - at.y / screen.y);
    const float part = clamp((Arrival::seconds - start) / lasts, 0, 1), rest = 1 - part;
    const Vec2 away = setsOut(leader) * (rest * rest * rest);
    painter.place({wholePixels(away.x, painter), wholePixels(away.y, painter)});
}

void Arrival::enter(const Object &object, Painter &painter)
{
    if (seconds >= length() || !page || way == Light)
        return;
    if (isOnPopUp(object))
        return hopUp(painter);
    if (way == Onwards)
        slideWindow(object, painter);
    follow(object, painter);
}

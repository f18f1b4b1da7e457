#include "engine/ui/scroll_view.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/draw/theme.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/layout.h"
#include <algorithm>
COMPONENT(ScrollView)

// Where the content lies in the view's own coordinates.
static Rect inView(const RectTransform &content, const RectTransform &view)
{
    const Rect lies = content.onCanvas();
    const Vec2 low = view.toLocal({lies.x, lies.y}), high = view.toLocal({lies.right(), lies.top()});
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// One axis: the content covers the view, or starts where it starts.
static float missing(float low, float high, float viewLow, float viewHigh, bool startsAtHigh)
{
    if (high - low <= viewHigh - viewLow)
        return startsAtHigh ? viewHigh - high : viewLow - low;
    return low > viewLow ? viewLow - low : high < viewHigh ? viewHigh - high : 0;
}

Vec2 ScrollView::overshoot() const
{
    const Rect view = rect().rect(), lies = inView(*content, rect());
    return {horizontal ? missing(lies.x, lies.right(), view.x, view.right(), false) : 0,
            vertical ? missing(lies.y, lies.top(), view.y, view.top(), true) : 0};
}

Vec2 ScrollView::room() const
{
    return {std::max(0.f, content->rect().w - rect().size().x),
            std::max(0.f, content->rect().h - rect().size().y)};
}

bool ScrollView::canMove() const
{
    if (!content)
        return false;
    const Vec2 more = room();
    return (horizontal && more.x > 0.5f) || (vertical && more.y > 0.5f);
}

bool ScrollView::follows(Vec2 way) const
{
    if (!content)
        return false;
    return std::abs(way.x) > std::abs(way.y) ? horizontal && room().x > 0.5f : vertical && room().y > 0.5f;
}

static Vec2 axesOf(const ScrollView &view)
{
    return {view.horizontal ? 1.f : 0, view.vertical ? 1.f : 0};
}

void ScrollView::scrollBy(Vec2 way)
{
    if (!content)
        return;
    velocity = {};
    content->object().setLocalPosition(content->object().localPosition() + way * axesOf(*this));
}

Vec2 ScrollView::position() const
{
    if (!content)
        return {};
    const Rect view = rect().rect(), lies = inView(*content, rect());
    const Vec2 more = room();
    return {more.x > 0 ? (view.x - lies.x) / more.x : 0, more.y > 0 ? (view.y - lies.y) / more.y : 1};
}

void ScrollView::setPosition(Vec2 position)
{
    if (!content)
        return;
    const Vec2 by = (this->position() - position) * room();
    velocity = {};
    content->object().setLocalPosition(content->object().localPosition() + by);
}

void ScrollView::reveal(const RectTransform &inner)
{
    if (!content)
        return;
    const Rect view = rect().rect();
    Rect lies = inView(inner, rect());
    if (const auto layout = content->get<LayoutGroup>()) { // with the padding around it
        const Padding &room = layout->padding;
        lies = {lies.x - room.left, lies.y - room.bottom, lies.w + room.left + room.right,
                lies.h + room.top + room.bottom};
    }
    const auto push = [](float low, float high, float viewLow, float viewHigh) {
        return high > viewHigh ? viewHigh - high : low < viewLow ? viewLow - low : 0;
    };
    scrollBy(
        {push(lies.x, lies.right(), view.x, view.right()), push(lies.y, lies.top(), view.y, view.top())});
}

// Its content stays within its rectangle also while code keeps it from scrolling.
void ScrollView::created()
{
    object().getOrAdd<Mask>();
}

void ScrollView::lateFrame()
{
    if (!content)
        return;
    Vec2 at(content->object().localPosition());
    const float time = Time::unscaledDelta;
    if (dragged) {
        velocity = velocity * std::pow(0.001f, time); // a finger that rests takes the swing away
    } else if (EventSystem::isHeld() && rect().contains(EventSystem::position())) {
        velocity = {}; // what a finger is put on stays below it
    } else {
        const Vec2 back = overshoot();
        if (back != Vec2{}) {
            velocity = {};
            springs = springs && back.length() > 1;
            at += springs ? back * std::min(1.f, time * 14) : back;
        } else if (velocity.length() > 20) {
            at += velocity * std::min(0.05f, time); // a hitch does not carry it past its end
            velocity = velocity * std::pow(0.05f, time);
        } else {
            velocity = {};
        }
        if (at != Vec2(content->object().localPosition()))
            content->object().setLocalPosition(at);
    }
    const Rect now{at.x, at.y, content->size().x, content->size().y};
    if (now == seen)
        return;
    seen = now;
    const Ref<ScrollView> self = *this;
    const Vec2 place = position();
    for (const Call &call : std::vector(onMoved))
        call(object());
    if (self)
        moved(place);
}

void ScrollView::hidden()
{
    dragged = springs = false;
    velocity = {};
}

bool ScrollView::takes(Pointer::Kind kind) const
{
    if (kind == Pointer::Scroll)
        return canMove();
    return kind == Pointer::BeginDrag || kind == Pointer::Drag || kind == Pointer::EndDrag;
}

// Past its end the content follows the pointer more and more slowly.
Vec2 ScrollView::slowed(Vec2 way) const
{
    const Vec2 back = overshoot(), size = rect().size();
    const auto part = [](float back, float size) {
        return 1 - std::min(0.9f, 2 * std::abs(back) / std::max(1.f, size));
    };
    return way * Vec2{part(back.x, size.x), part(back.y, size.y)};
}

void ScrollView::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    if (!content)
        return;
    if (kind == Pointer::Scroll) // a notch is about a row of cells
        return scrollBy(Vec2{pointer.delta.y, -pointer.delta.y} * (rowHeight > 0 ? rowHeight : 110));
    dragged = kind != Pointer::EndDrag;
    if (kind == Pointer::EndDrag) {
        springs = true;
    } else if (kind == Pointer::Drag) {
        const Vec2 speed = velocity, way = slowed(pointer.delta) * axesOf(*this);
        scrollBy(way);
        if (Time::unscaledDelta > 0)
            velocity = speed * 0.5f + way * (0.5f / Time::unscaledDelta);
    }
}

float ScrollView::preferredWidth() const
{
    if (!isLevel())
        return -1;
    float widest = -1;
    for (const Object *inside : object().children()) // also what is said while there is no content
        if (const auto layout = inside->isActive() ? inside->get<LayoutGroup>() : nullptr)
            widest = std::max(widest, layout->preferredWidth());
    return widest;
}

float ScrollView::preferredHeight(float width) const
{
    const bool isInside =
        content && content->object().parent() && content->object().parent()->isBelow(object());
    if (!isInside || !vertical)
        return -1;
    float highest = wishedHeight(*content, width);
    for (const Object *beside : object().children()) // what is said while there is no content
        if (const auto layout = beside->isActive() ? beside->get<LayoutGroup>() : nullptr)
            highest = std::max(highest, layout->preferredHeight(width));
    return highest;
}

// How far the fade reaches in at an edge: as far as that cuts into a cell. Whole ones stay clear, and
// beside them there is nothing to fade.
static float fadeAt(float edge, const RectTransform &content, bool isUpright)
{
    float cut = 0;
    for (const Object *cell : content.object().children())
        if (const auto place = cell->isActive() ? cell->get<RectTransform>() : nullptr) {
            const Rect lies = place->onCanvas();
            const float from = isUpright ? lies.x : lies.y, to = isUpright ? lies.right() : lies.top();
            cut = std::max(cut, std::min(edge - from, to - edge));
        }
    return cut < 1 ? 0 : isUpright ? std::clamp(cut, 12.f, 64.f) : std::min(cut, 20.f);
}

// What goes on past an edge fades there into the paper, or into the shade of a stage. The way out of the view
// tells which edge it is.
static void fadeEdge(Painter &painter, const Rect &view, Vec2 out, float deep)
{
    const bool isUpright = out.x != 0;
    const bool isPaper = painter.groundBelow({view.x + 1, view.top() - 2, 1, 1}) == Ground::Paper;
    const Color into = isPaper ? Color::hex(0xEFDEB9) : Theme::Ink;
    const float from = isUpright ? view.y : view.x, to = isUpright ? view.top() : view.right();
    const float end = std::min(30.f, (to - from) / 8);
    const float columns[] = {from, from + end, to - end, to};
    const float most = isPaper ? 0.95f : 0.6f;
    const std::pair<float, float> rows[] = {
        {0, most}, {deep / 3, most * 0.7f}, {deep, 0}}; // how far in, and how much
    const auto at = [&](size_t column, std::pair<float, float> row) {
        const bool isInside = column == 1 || column == 2;
        const Vec2 place =
            isUpright ? Vec2{out.x > 0 ? view.right() - row.first : view.x + row.first, columns[column]}
                      : Vec2{columns[column], out.y > 0 ? view.top() - row.first : view.y + row.first};
        return PaintVertex{place, {}, into.withAlpha(isInside || isPaper ? row.second : 0)};
    };
    std::vector<PaintVertex> corners;
    for (size_t row = 0; row + 1 < std::size(rows); ++row)
        for (size_t column = 0; column + 1 < std::size(columns); ++column) {
            const PaintVertex a = at(column, rows[row]), b = at(column + 1, rows[row]),
                              c = at(column + 1, rows[row + 1]), d = at(column, rows[row + 1]);
            corners.insert(corners.end(), {a, b, c, c, d, a});
        }
    painter.triangles(corners);
}

// A thin bar tells how much there is, and where the view stands.
void ScrollView::paintOver(Painter &painter) const
{
    if (!canMove())
        return;
    const Rect view = rect().rect();
    const Vec2 more = room(), at = position();
    const auto fadeEnds = [&](float place, Vec2 way) { // between 0 and 1, where that way leads
        const bool isLevel = way.x != 0;
        const Rect lies = rect().onCanvas();
        if (place > 0.01f)
            fadeEdge(painter, view, way * -1, fadeAt(isLevel ? lies.x : lies.y, *content, isLevel));
        if (place < 0.99f)
            fadeEdge(painter, view, way, fadeAt(isLevel ? lies.right() : lies.top(), *content, isLevel));
    };
    if (vertical && more.y > 0.5f)
        fadeEnds(at.y, {0, 1});
    if (horizontal && more.x > 0.5f)
        fadeEnds(at.x, {1, 0});
    BoxLook bar;
    bar.radius = 2;
    bar.fill = Color::hex(0xB98332).withAlpha(0.85f);
    if (vertical && more.y > 0.5f) {
        const float length = std::max(24.f, view.h * view.h / (view.h + more.y));
        painter.box({view.right() - 5, view.y + (view.h - length) * clamp(at.y, 0, 1), 4, length}, bar);
    }
    if (horizontal && more.x > 0.5f) {
        const float length = std::max(24.f, view.w * view.w / (view.w + more.x));
        painter.box({view.x + (view.w - length) * clamp(at.x, 0, 1), view.y + 1, length, 4}, bar);
    }
}

/*
 * Gives the children of every shown layout group their places, once per screen turn of the loop.
 * Each group fits its own size if asked to, gathers the children that take room, lets arrange()
 * fill one rectangle per child, then turns these into its parent coordinates and hands them to the
 * children. What a child would like comes from its LayoutElement, its widgets or its present size.
 * Widths are always settled before heights, since a height is asked for at a given width. Measures
 * are kept for the length of one pass, and passes repeat while the arrangement still changes.
 */
#include "engine/ui/layout.h"
#include "engine/core/loop.h"
#include "engine/draw/painter.h"
#include <algorithm>
#include <numeric>
COMPONENT(LayoutElement)
COMPONENT(VerticalLayout)
COMPONENT(HorizontalLayout)
COMPONENT(GridLayout)

static bool isLost(const LayoutElement &element)
{
    return element.with && (!element.with->object().isActive() || element.with->isEmpty());
}

bool LayoutElement::takesRoom() const
{
    return !ignore && !isLost(*this);
}

void LayoutElement::prepare(Painter &painter) const
{
    // What is lost gets no new place from its group and keeps its old one, so it has to be made
    // invisible there. One with only ignore set is still painted.
    if (isLost(*this))
        painter.fade(0);
}

// --- What an object would like

// The largest wish of its widgets, or its own size when it has none.
template<class Wish> static float wished(const RectTransform &rect, float Vec2::*length, Wish wish)
{
    const auto element = rect.object().get<LayoutElement>();
    // Zero is a wish like any other; a negative number means none. A preferred length wins
    // outright: neither the widgets nor the upper limit are looked at after it.
    if (element && element->preferred.*length >= 0)
        return element->preferred.*length;
    float most = -1;
    rect.object().eachComponent([&](Component &component) {
        if (const auto *widget = component.enabled() ? component.widget() : nullptr)
            most = std::max(most, wish(*widget));
    });
    // The size at hand counts only if no enabled widget gave an answer; a widget that wants 0 gets
    // 0. The upper limit holds for both cases: a wish of 300 with a limit of 200 gives 200.
    const float all = most < 0 ? rect.size().*length : most;
    return element && element->most.*length >= 0 ? std::min(all, element->most.*length) : all;
}

static float wishedWidth(const RectTransform &rect)
{
    return wished(rect, &Vec2::x, [](const Widget &widget) { return widget.preferredWidth(); });
}

float wishedHeight(const RectTransform &rect, float width)
{
    return wished(rect, &Vec2::y, [&](const Widget &widget) { return widget.preferredHeight(width); });
}

static Vec2 flexible(const RectTransform &rect)
{
    const auto element = rect.object().get<LayoutElement>();
    return element ? element->flexible : Vec2{};
}

static bool hasOwn(const RectTransform &rect, float Vec2::*length)
{
    // Either a preferred length or an upper limit keeps a line's stretch from filling this
    // direction.
    const auto element = rect.object().get<LayoutElement>();
    return element && (element->preferred.*length >= 0 || element->most.*length >= 0);
}

// --- Groups

// Those that are shown, outer ones before inner ones as a rule.
static std::vector<LayoutGroup *> groups;

void LayoutGroup::shown()
{
    groups.push_back(this);
    // Forgetting the old places makes the next layout set each child again.
    placed.clear();
}

void LayoutGroup::hidden()
{
    std::erase(groups, this);
}

// A line without anything in it, such as the foot of a pop-up that has no buttons, would only double a gap.
static bool isBareLine(const Object &child, const LayoutElement *element)
{
    const auto line = child.get<LineLayout>();
    // An empty line with a flexible share or a preferred size stays, as it then serves to hold
    // room open.
    return line && line->padding == Padding{} && line->isEmpty() &&
           !(element &&
             (element->flexible != Vec2{} || element->preferred.x >= 0 || element->preferred.y >= 0));
}

LayoutGroup::Children LayoutGroup::children() const
{
    Children all;
    all.reserve(object().children().size());
    for (const Object *child : object().children()) {
        if (!child->isActive())
            continue;
        const auto element = child->get<LayoutElement>();
        if (auto rect = child->get<RectTransform>();
            rect && !(element && !element->takesRoom()) && !isBareLine(*child, element))
            all.push_back(rect);
    }
    return all;
}

Vec2 LayoutGroup::inner() const
{
    return rect().size() - Vec2{padding.left + padding.right, padding.top + padding.bottom};
}

void LayoutGroup::layOutOwn()
{
    // The width has to come first: the height below is measured at the width that this leaves.
    if (fitWidth)
        rect().setWidth(preferredWidth());
    if (fitHeight)
        rect().setHeight(preferredHeight(rect().size().x));
    const Children all = children();
    std::vector<Rect> places(all.size());
    arrange(all, inner(), places);
    const Rect own = rect().rect();
    for (Rect &place : places) {
        place.x += own.x + padding.left;
        // arrange() counts y downwards from the top of the inner area, while the rectangle has its
        // y at the bottom. In a group from 0 to 100 with 10 of padding above, a place at 20 that
        // is 30 high lands at 100 - 10 - 20 - 30 = 40.
        place.y = own.top() - padding.top - place.y - place.h;
    }
    // Nothing to do when all is as it was left. After a change of size, anchors have moved the children.
    bool isSettled = std::exchange(placedIn, own) == own && placed.size() == all.size();
    // The same place isn't enough: the child must be the same one too, and must still be marked as
    // laid out. One that differs has all of them set again.
    for (size_t i = 0; isSettled && i < all.size(); ++i)
        isSettled = placed[i] == Placed{all[i], places[i]} && all[i]->isLaidOut;
    if (isSettled)
        return;
    placed.clear();
    placed.reserve(all.size());
    for (size_t i = 0; i < all.size(); ++i) {
        placed.push_back({all[i], places[i]});
        all[i]->setInParent(places[i]);
        all[i]->isLaidOut = true;
    }
}

static uint32_t passes = 0, pass = 0; // the one that is running, or 0

float LayoutGroup::preferredWidth() const
{
    // Outside a pass nothing tells when a kept measure has become stale, so it is taken afresh.
    if (pass == 0)
        return measureWidth();
    if (std::exchange(measured.widthPass, pass) != pass)
        measured.width = measureWidth();
    return measured.width;
}

float LayoutGroup::preferredHeight(float width) const
{
    if (pass == 0)
        return measureHeight(width);
    // A height holds for one width only, and just the last one is kept. Asking at 200, 300 and 200
    // again measures three times.
    if (std::exchange(measured.heightPass, pass) != pass || measured.heightAt != width) {
        measured.heightAt = width;
        measured.height = measureHeight(width);
    }
    return measured.height;
}

void LayoutGroup::layOut()
{
    // Own places come first, because the groups inside work from the sizes that these give them.
    layOutOwn();
    for (auto *inner : object().getAllBelow<LayoutGroup>())
        if (inner != this)
            inner->layOutOwn();
}

void LayoutGroup::layOutPattern(const Object &pattern)
{
    // Only shown() enters a group in the list that layOutAll goes through, so a pattern that isn't
    // shown has to be laid out by this call.
    for (auto *group : pattern.getAllBelow<LayoutGroup>(true))
        group->layOutOwn();
}

void LayoutGroup::layOutAll()
{
    // An inner layout can change a size that an outer one has looked at: another pass settles that.
    static uint64_t settled = 0;
    for (int turn = 0; turn < 4 && settled != Object::arrangement; ++turn) {
        // Noted before the groups run, so that what they change themselves calls for another turn.
        // If four turns don't suffice, the difference remains and the next call goes on.
        settled = Object::arrangement;
        pass = ++passes;
        // An index stays usable if the list grows meanwhile; an iterator might not.
        for (size_t i = 0; i < groups.size(); ++i)
            groups[i]->layOutOwn();
    }
    pass = 0;
}
static const Loop::Turn lays(Loop::Screen, LayoutGroup::layOutAll);

// Where something stands in a room, from its start: 0 for its start, 1 for its middle, 2 for its end.
static float aligned(float room, int side)
{
    // With too little room all starts at 0 and runs over at the end, whatever the side.
    return room > 0 ? room * float(side) / 2 : 0;
}

// --- Lines

float LineLayout::gaps(const Children &children) const
{
    const float gap = vertical ? spacing.y : spacing.x;
    // Without the check for empty, the unsigned size minus one would wrap to a huge number.
    return children.empty() ? 0 : gap * float(children.size() - 1);
}

// When they are too long together, the longest give way first: texts break their lines, lists scroll.
static void shrink(std::vector<Rect> &places, float Rect::*length, float room)
{
    float sum = 0;
    for (const Rect &place : places)
        sum += place.*length;
    if (sum <= room || room <= 0)
        return;
    std::vector<float> lengths(places.size());
    std::ranges::transform(places, lengths.begin(), [&](const Rect &place) { return place.*length; });
    std::sort(lengths.begin(), lengths.end());
    float left = room;
    size_t i = 0;
    // Takes out the short ones that fit within an equal share of what is left. For 50, 100 and 300
    // in a room of 300, 50 and 100 stay whole, which leaves 150 as the limit for the longest.
    while (i < lengths.size() && lengths[i] * float(lengths.size() - i) <= left)
        left -= lengths[i++];
    const float most = i < lengths.size() ? left / float(lengths.size() - i) : 0;
    for (Rect &place : places)
        place.*length = std::min(place.*length, most);
}

// The children's shares of the room that their line leaves.
template<class Share>
static void spread(std::vector<Rect> &places, float Rect::*length, float room, Share share)
{
    float sum = 0;
    for (size_t i = 0; i < places.size(); ++i)
        room -= places[i].*length, sum += share(i);
    // Lengths of 100 and 50 in a room of 300 leave 150; shares of 1 and 2 make them 150 each.
    // Without shares nothing grows, and nothing is divided by zero.
    if (room > 0 && sum > 0)
        for (size_t i = 0; i < places.size(); ++i)
            places[i].*length += room * share(i) / sum;
}

void LineLayout::size(const Children &children, float width, std::vector<Rect> &places) const
{
    for (size_t i = 0; i < children.size(); ++i) {
        const RectTransform &child = *children[i];
        const float own = controlWidth ? wishedWidth(child) : child.size().x;
        const bool fills = expandWidth || flexible(child).x > 0 || (stretch && !hasOwn(child, &Vec2::x));
        // In a column each child has the width to itself: at 200, a wish of 260 is cut to 200 and
        // one of 120 stays, unless the child fills. In a row the wishes stand until the step below
        // shares out the width.
        places[i].w = !vertical || !controlWidth ? own : fills ? width : std::min(own, width);
    }
    if (!vertical && controlWidth) {
        const float room = width - gaps(children);
        shrink(places, &Rect::w, room);
        spread(places, &Rect::w, room, [&](size_t i) { return expandWidth ? 1 : flexible(*children[i]).x; });
    }
    // Only now are the widths final, and heights may depend on them.
    for (size_t i = 0; i < children.size(); ++i)
        places[i].h = controlHeight ? wishedHeight(*children[i], places[i].w) : children[i]->size().y;
}

float LineLayout::measureWidth() const
{
    const Children all = children();
    float widest = 0, sum = gaps(all);
    for (const RectTransform *child : all) {
        const float width = controlWidth ? wishedWidth(*child) : child->size().x;
        widest = std::max(widest, width);
        sum += width;
    }
    return padding.left + padding.right + (vertical ? widest : sum);
}

float LineLayout::measureHeight(float width) const
{
    const Children all = children();
    std::vector<Rect> places(all.size());
    // Goes through the same sizing as arrange(), so that the height asked for suits the widths
    // that the children will get.
    size(all, width - padding.left - padding.right, places);
    float highest = 0, sum = gaps(all);
    for (const Rect &place : places) {
        highest = std::max(highest, place.h);
        sum += place.h;
    }
    return padding.top + padding.bottom + (vertical ? sum : highest);
}

void LineLayout::arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const
{
    size(children, area.x, places);
    if (controlHeight && vertical) {
        const float room = area.y - gaps(children);
        shrink(places, &Rect::h, room);
        spread(places, &Rect::h, room, [&](size_t i) { return expandHeight ? 1 : flexible(*children[i]).y; });
    } else if (controlHeight)
        for (size_t i = 0; i < children.size(); ++i)
            if (expandHeight || flexible(*children[i]).y > 0 || (stretch && !hasOwn(*children[i], &Vec2::y)))
                places[i].h = area.y;

    float Rect::*const length = vertical ? &Rect::h : &Rect::w;
    const float sum = std::accumulate(places.begin(), places.end(), gaps(children),
                                      [&](float all, const Rect &place) { return all + place.*length; });
    // The alignment counts row by row, three to a row: 5 gives across 2 and down 1, which is the
    // right side at middle height.
    const int across = int(align) % 3, down = int(align) / 3;
    float at = aligned((vertical ? area.y : area.x) - sum, vertical ? down : across);
    for (Rect &place : places) {
        place.x = vertical ? aligned(area.x - place.w, across) : at;
        place.y = vertical ? at : aligned(area.y - place.h, down);
        at += place.*length + (vertical ? spacing.y : spacing.x);
    }
}

// --- Grids

// At least one, and a number whatever a template makes of the sizes.
static int cells(float room, float step)
{
    const float count = room / step;
    // The upper bound keeps the conversion to int valid when a step of 0 makes the count infinite.
    // What is not a number fails the comparison and gives 1.
    return count >= 1 ? int(std::min(count, 10000.f)) : 1;
}

float GridLayout::cellWidth(const Children &children, float width) const
{
    if (cellSize.x > 0)
        return cellSize.x;
    // One gap fewer than columns is needed, hence the spacing added first. A width of 320 with 3
    // columns and gaps of 10 gives 330 / 3 - 10 = 100.
    if (columns > 0)
        return (width + spacing.x) / float(columns) - spacing.x;
    float widest = 1;
    for (const RectTransform *child : children)
        widest = std::max(widest, wishedWidth(*child));
    return std::min(widest, std::max(1.f, width));
}

int GridLayout::columnsIn(float width) const
{
    if (columns > 0)
        return columns;
    // The small extra keeps a rounding error from costing a column that just fits.
    return cells(width + spacing.x + 0.01f, cellWidth(children(), width) + spacing.x);
}

float GridLayout::measureWidth() const
{
    const Children all = children();
    // A child may take several cells here, so counting children, as below, would come out too
    // narrow.
    if (spans && columns == 0 && cellSize.x > 0) {
        std::vector<Rect> places(all.size());
        size(all, 1e5f, places); // one row
        return padding.left + padding.right + (all.empty() ? 0 : places.back().right());
    }
    const int wide = columns > 0 ? columns : int(all.size());
    float cell = cellSize.x;
    for (const RectTransform *child : all)
        cell = cellSize.x > 0 ? cell : std::max(cell, wishedWidth(*child));
    // Without children the product is 0 and the spacing would make it negative.
    return padding.left + padding.right + std::max(0.f, float(wide) * (cell + spacing.x) - spacing.x);
}

// All but where the rows start across.
void GridLayout::size(const Children &children, float width, std::vector<Rect> &places) const
{
    const float cell = cellWidth(children, width), step = cell + spacing.x;
    const int wide = columnsIn(width);
    float down = 0;
    int column = 0;
    size_t first = 0; // of the row
    // Closes a row once its children are known: they all get the height of the tallest, or the
    // fixed one.
    const auto endRow = [&](size_t end) {
        float height = cellSize.y;
        for (size_t i = first; i < end && cellSize.y <= 0; ++i)
            height = std::max(height, wishedHeight(*children[i], places[i].w));
        for (; first < end; ++first)
            places[first].y = down, places[first].h = height;
        down += height + spacing.y;
        column = 0;
    };
    for (size_t i = 0; i < children.size(); ++i) {
        // Rounds up to whole cells. With cells of 100 and gaps of 10, a wish of 150 gives 269.99 /
        // 110 and takes 2, while exactly 100 gives 219.99 / 110 and takes 1; without the small
        // deduction it would take 2.
        const int wished = spans ? cells(wishedWidth(*children[i]) + spacing.x + step - 0.01f, step) : 1;
        // A child wider than the grid gets a full row; it could never fit otherwise.
        const int taken = std::min(wished, wide);
        if (column + taken > wide)
            endRow(i);
        places[i].x = float(column) * step;
        places[i].w = float(taken) * step - spacing.x;
        column += taken;
    }
    // The loop closes a row only when the next child doesn't fit, so the last one is still open.
    endRow(children.size());
}

float GridLayout::measureHeight(float width) const
{
    const Children all = children();
    std::vector<Rect> places(all.size());
    size(all, width - padding.left - padding.right, places);
    // Rows run downwards and share one height, so the last child's lower edge is that of the grid.
    return padding.top + padding.bottom + (places.empty() ? 0 : places.back().y + places.back().h);
}

void GridLayout::arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const
{
    size(children, area.x, places);
    Vec2 taken;
    for (const Rect &place : places)
        taken = {std::max(taken.x, place.right()), std::max(taken.y, place.top())};
    // The block moves as a whole, so a short last row keeps to the columns above it.
    for (Rect &place : places) {
        place.x += aligned(area.x - taken.x, int(align) % 3);
        place.y += aligned(area.y - taken.y, int(align) / 3);
    }
}

bool parseField(std::string_view text, Padding &value)
{
    std::vector<float> parts;
    if (!fieldType<std::vector<float>>().parse(&parts, text) || parts.empty() || parts.size() == 3 ||
        parts.size() > 4)
        return false;
    // One number serves all sides; of two, the first is for left and right, the second for top and
    // bottom. Four are left, right, top, bottom, the order that formatField writes. Other counts
    // are refused and leave the value as it was.
    value = parts.size() < 4 ? Padding{parts[0], parts[0], parts.back(), parts.back()}
                             : Padding{parts[0], parts[1], parts[2], parts[3]};
    return true;
}

void formatField(const Padding &value, std::string &out)
{
    const std::vector parts{value.left, value.right, value.top, value.bottom};
    fieldType<std::vector<float>>().format(&parts, out);
}

/*
 * Once the layout has been rearranged, lateFrame measures the rows and chooses the spacing with
 * which the view ends well. rowsOf gives the heights, fittingGap turns them and the room into a
 * gap, and the result goes to the layout group and, for equal rows, to the view's rowHeight.
 * Object::arrangement is the shared counter that tells whether there is anything to do.
 */
#include "ui/kit/whole_rows.h"
#include "engine/ui/layout.h"
#include "engine/ui/scroll_view.h"

#include <algorithm>

COMPONENT(WholeRows)

// The heights of the rows from the top, as many as reach past the view.
static std::vector<float> rowsOf(const Object &content, float view)
{
    std::vector<float> heights;
    float lowest = 1e9f, sum = 0;
    for (Object *child : content.children()) {
        const auto element = child->get<LayoutElement>();
        if (!child->isActive() || (element && !element->takesRoom()))
            continue;
        const Rect place = child->getOrAdd<RectTransform>().inParent();
        // A further cell of the same line has its top above the lowest edge so far and adds no
        // height.
        if (place.top() > lowest - 1) // beside the one before
            continue;
        if (sum > view)
            return heights;
        heights.push_back(place.h);
        sum += place.h;
        lowest = place.y;
    }
    return heights;
}

// The gap that lets a whole row end with the view, or else half a row.
static float fittingGap(float room, const std::vector<float> &heights, float gap)
{
    // A gap gives up 5 at most, or half of itself when it is under 10.
    const float least = gap - std::min(5.f, gap / 2);
    size_t whole = 0;
    while (whole < heights.size() && heights[whole] + least <= room)
        room -= heights[whole++] + least;
    if (whole == 0 || whole == heights.size())
        return gap;
    // With room 250, rows of 60 and a gap of 10, three rows fit at the least gap of 5 and leave
    // 55. Spread evenly that makes 23.3, more than the 19.6 allowed, so the gap becomes 13.3 and
    // 30 is left: half a row.
    const float next = heights[whole], even = least + room / float(whole);
    return even <= gap + 0.16f * next ? even : std::max(least, even - next / 2 / float(whole));
}

void WholeRows::lateFrame()
{
    if (std::exchange(seen, Object::arrangement) == Object::arrangement)
        return;
    LayoutGroup::layOutAll();
    const Ref<ScrollView> view = get<ScrollView>();
    const Ref<LayoutGroup> rows = view->content->get<LayoutGroup>();
    // Taken once, before the spacing is first changed, so that later fits do not build on each
    // other.
    if (gap < 0)
        gap = rows->spacing.y;
    const float height = rect().size().y;
    const std::vector<float> heights = rowsOf(rows->object(), height);
    float needed = rows->padding.top + rows->padding.bottom - gap;
    for (const float row : heights)
        needed += row + gap;
    const float fitting = needed <= height ? gap : fittingGap(height - rows->padding.top, heights, gap);
    const bool isEven = std::ranges::adjacent_find(heights, std::not_equal_to()) == heights.end();
    view->rowHeight = isEven && !heights.empty() && needed > height ? heights[0] + fitting : 0;
    if (std::abs(rows->spacing.y - fitting) > 0.01f) {
        const Vec2 place = view->position();
        const bool isAtEnd = needed > height && place.y < 0.01f; // as a chat is, with its newest line
        rows->spacing.y = fitting;
        Object::rearranged();
        LayoutGroup::layOutAll();
        if (isAtEnd)
            view->setPosition({place.x, 0});
    }
    // Counts the rearrangement made above as seen, or the next frame would start over.
    seen = Object::arrangement;
}

#include "ui/kit/road.h"
#include "engine/draw/painter.h"
#include "engine/draw/theme.h"

COMPONENT(Road)

void Road::light(const Object &station, bool isReached)
{
    const Ref<Road> road = station.getAbove<Road>();
    if (!road)
        return;
    std::erase_if(road->lit, [&](const auto &other) { return !other || &*other == &station; });
    if (isReached)
        road->lit.push_back(const_cast<Object &>(station));
    road->changed();
}

// --- Its stations

float Road::measureWidth() const
{
    return -1;
}

float Road::measureHeight(float width) const
{
    float highest = 0;
    for (const RectTransform *child : children())
        highest = std::max(highest, wishedHeight(*child, width));
    return highest + 2 * sway + padding.top + padding.bottom;
}

void Road::arrange(const Children &children, Vec2 area, std::vector<Rect> &places) const
{
    const float step = (area.x + spacing.x) / float(std::max<size_t>(children.size(), 1));
    for (size_t i = 0; i < children.size(); ++i)
        places[i] = {float(i) * step, i % 2 ? 0 : 2 * sway, step - spacing.x, area.y - 2 * sway};
}

// --- The way itself

// Through the middle of each station, in from the left edge and out at the right one.
std::vector<Vec2> Road::course() const
{
    std::vector<Vec2> stops;
    for (const RectTransform *child : children())
        stops.push_back(child->inParent().center());
    if (stops.empty())
        return {};
    const Rect area = rect().rect();
    stops.insert(stops.begin(), {area.x, stops.front().y - sway});
    stops.push_back({area.right(), stops.back().y + sway});

    std::vector<Vec2> points;
    for (size_t i = 0; i + 1 < stops.size(); ++i)
        for (float part = 0; part < 1; part += 0.1f) {
            const float eased = part * part * (3 - 2 * part);
            points.push_back(
                {lerp(stops[i].x, stops[i + 1].x, part), lerp(stops[i].y, stops[i + 1].y, eased)});
        }
    points.push_back(stops.back());
    return points;
}

static void paintBand(Painter &painter, std::span<const Vec2> course, float half, const Gradient &fill,
                      float lower = 0)
{
    std::vector<Vec2> outline;
    for (const Vec2 point : course)
        outline.push_back(point + Vec2{0, half - lower});
    for (size_t i = course.size(); i-- > 0;)
        outline.push_back(course[i] - Vec2{0, half + lower});
    painter.polygon(outline, fill);
}

void Road::paint(Painter &painter) const
{
    const std::vector<Vec2> points = course();
    if (points.empty())
        return;
    constexpr Color earth = Color::hex(0x4A2E1A), sand = Color::hex(0xD9B57C),
                    lamplight = Color::hex(0xFFD98A);
    paintBand(painter, points, 30, earth.withAlpha(0.9f), 5);
    paintBand(painter, points, 26, {sand, Color::hex(0xA87B48)});

    // As far as the last station that is lit, it lies in lamplight.
    float end = -INFINITY;
    for (const Ref<Object> &station : lit)
        if (station && station->isActive())
            end = std::max(end, station->get<RectTransform>()->inParent().center().x);
    const auto reached = std::ranges::find_if(points, [&](Vec2 point) { return point.x > end; });
    if (reached - points.begin() > 1)
        paintBand(painter, {points.begin(), reached}, 26, {Color::hex(0xFFF0BE), lamplight});

    for (size_t i = 2; i < points.size(); i += 3) {
        const Vec2 at = points[i] + Vec2{0, i % 2 ? 9.f : -9.f};
        painter.box({at.x - 9, at.y - 4, 18, 8}, {.radius = 4, .fill = earth.withAlpha(0.22f)});
    }
}

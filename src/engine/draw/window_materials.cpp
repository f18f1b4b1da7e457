#include "engine/draw/window_materials.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace {

constexpr auto rgb = [](uint32_t bits) { return Color::hex(bits); };

constexpr WindowMaterial materials[] = {
    {"harbour", WindowMaterial::Wood, rgb(0x6B4128)},  {"heroes", WindowMaterial::Cloth, rgb(0x303E86)},
    {"library", WindowMaterial::Cloth, rgb(0x53307A)}, {"forge", WindowMaterial::Stone, rgb(0x5E4038)},
    {"shop", WindowMaterial::Wood, rgb(0x75481F)},     {"festival", WindowMaterial::Cloth, rgb(0x7A2450)},
    {"arena", WindowMaterial::Cloth, rgb(0x76262C)},   {"union", WindowMaterial::Cloth, rgb(0x1F5C48)},
    {"town", WindowMaterial::Wood, rgb(0x704A2E)},     {"wilds", WindowMaterial::Wood, rgb(0x505027)},
    {"tower", WindowMaterial::Stone, rgb(0x30526E)},   {"abyss", WindowMaterial::Stone, rgb(0x4A2B66)},
    {"hilltop", WindowMaterial::Cloth, rgb(0x2E2F7E)}, {"lanterns", WindowMaterial::Cloth, rgb(0x7A2450)},
    {"throne", WindowMaterial::Cloth, rgb(0x76262C)},  {"workshop", WindowMaterial::Wood, rgb(0x5A3450)},
};

// Drawn at half its size, since a window's first picture waits for it.
constexpr int Wide = 1024, High = 512, Step = 2;

// From 0 to 1, the same for the same place.
float scatter(int x, int y)
{
    uint32_t hash = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
    hash = (hash ^ hash >> 13) * 1274126177u;
    return float((hash ^ hash >> 16) & 0xFFFF) / 65535;
}

// Soft noise with features of about one unit.
float noise(float x, float y)
{
    const int left = int(std::floor(x)), low = int(std::floor(y));
    const auto eased = [](float part) { return part * part * (3 - 2 * part); };
    const float across = eased(x - float(left)), up = eased(y - float(low));
    return lerp(lerp(scatter(left, low), scatter(left + 1, low), across),
                lerp(scatter(left, low + 1), scatter(left + 1, low + 1), across), up);
}

// Boards one above the other: streaks along them, a dark joint and a light edge.
float woodAt(int x, int y)
{
    constexpr int board = 64;
    const int row = y / board, in = y % board;
    const float along = float(x) + scatter(row, 7) * 900, wave = noise(along / 90, float(y) / 40) * 14;
    const float streaks = noise(along / 130, (float(y) + wave) / 2.6f) - 0.5f;
    const float fine = noise(along / 40, float(y) + wave) - 0.5f;
    const float joint = in == 0 ? -0.95f : in == 1 ? -0.5f : in == 2 ? 0.4f : 0;
    return (scatter(row, 3) - 0.5f) * 0.3f + streaks * 0.55f + fine * 0.25f + joint;
}

float clothAt(int x, int y)
{
    const float thread = (x / 2 + y / 2) % 2 ? 0.16f : -0.16f;
    return thread + (noise(float(x) / 150, float(y) / 110) - 0.5f) * 0.7f;
}

float stoneAt(int x, int y)
{
    const float large = noise(float(x) / 70, float(y) / 55), small = noise(float(x) / 9, float(y) / 9);
    return (large - 0.5f) * 0.7f + (small - 0.5f) * 0.35f + (scatter(x, y) - 0.5f) * 0.16f;
}

// A sea chart: lines of equal depth, and the winds' lines that lead out of a compass.
float chartAt(int x, int y)
{
    const auto line = [](float distance, float width) { return clamp(width - std::abs(distance), 0, 1); };
    const auto depth = [](int east, int north) {
        return noise(float(east) / 190, float(north) / 150) * 7 + noise(float(east) / 60, float(north) / 60);
    };
    const float here = depth(x, y), slope = std::hypot(depth(x + 1, y) - here, depth(x, y + 1) - here);
    float ink = line((here - std::round(here)) / std::max(slope, 0.001f), 1.5f) * 0.5f;

    const float east = float(x) - Wide * 0.72f, north = float(y) - High * 0.42f;
    const float away = std::hypot(east, north), turn = std::atan2(north, east) / Radians;
    const auto fromNext = [&](float step) { return (turn - step * std::round(turn / step)) * Radians; };
    if (away > 92)
        ink = std::max(ink, line(fromNext(22.5f) * away, 1.3f) * 0.4f);
    for (const float ring : {92.f, 82.f, 40.f})
        ink = std::max(ink, line(away - ring, 1.6f) * 0.8f);
    struct Points {
        float step, reach, width;
    };
    for (const Points &points : {Points{90, 78, 15}, {45, 52, 12}}) {
        const float along = away * std::cos(fromNext(points.step));
        const float aside = away * std::sin(fromNext(points.step));
        const float half = points.width * std::min(1 - along / points.reach, along / points.width);
        if (std::abs(aside) < half)
            ink = std::max(ink, aside > 0 ? 0.9f : 0.4f);
    }
    return -ink;
}

// Stars in a lattice, shining where the threads turn.
float damaskAt(int x, int y)
{
    constexpr int repeat = 84, half = repeat / 2;
    const float rise = float((x + y) % repeat - half), fall = float((x - y + repeat * High) % repeat - half);
    const float star = std::sqrt(std::abs(rise + fall) / 2) + std::sqrt(std::abs(rise - fall) / 2);
    const float edge = half - std::max(std::abs(rise), std::abs(fall));
    const float thread = (x / 2 + y / 2) % 2 ? 0.12f : -0.12f;
    return thread + (star < 5 ? 0.8f : edge < 2.5f ? 0.6f : edge > 5 && edge < 7 ? 0.3f : 0);
}

// Light and shade alone: the surface below gives the colour.
Picture woven(float (*at)(int, int))
{
    constexpr size_t Worth = 8; // of one of its pixels, in ordinary ones
    Picture picture(Wide / Step, High / Step);
    inParallel(size_t(picture.height()), size_t(picture.width() * picture.height()) * Worth, [&](size_t row) {
        const int y = int(row);
        for (int x = 0; x < picture.width(); ++x) {
            const float light = std::clamp(at(x * Step, y * Step), -1.f, 1.f);
            const auto alpha = uint32_t(std::abs(light) * (light > 0 ? 46 : 120));
            picture.row(y)[x] = alpha << 24 | (light > 0 ? alpha * 0x010101u : 0);
        }
    });
    return picture;
}

const Picture &pictureOf(WindowMaterial::Grain grain)
{
    switch (grain) {
    case WindowMaterial::Wood: {
        static const Picture wood = woven(woodAt);
        return wood;
    }
    case WindowMaterial::Cloth: {
        static const Picture cloth = woven(clothAt);
        return cloth;
    }
    default: {
        static const Picture stone = woven(stoneAt);
        return stone;
    }
    }
}

const Picture &chart()
{
    static const Picture drawn = woven(chartAt);
    return drawn;
}

const Picture &damask()
{
    static const Picture drawn = woven(damaskAt);
    return drawn;
}

// Larger, where the area is larger than the drawing.
void layDrawing(Painter &painter, const Rect &area, const Picture &drawing, float strength, float radius)
{
    const float scale = std::max({1.f, area.w / Wide, area.h / High});
    const Vec2 part{area.w / Wide / scale, area.h / High / scale};
    painter.picture(area, drawing,
                    {.tint = Color{}.withAlpha(strength),
                     .radius = radius,
                     .part = {1 - part.x, (1 - part.y) / 2, part.x, part.y}});
}

} // namespace

const WindowMaterial &WindowMaterial::of(std::string_view place)
{
    const WindowMaterial *found = std::ranges::find(materials, place, &WindowMaterial::place);
    return found == std::end(materials) ? materials[0] : *found;
}

void WindowMaterial::weave() const
{
    pictureOf(grain);
    chart();
    damask();
}

void WindowMaterial::paintGrain(Painter &painter, const Rect &area, float radius, float strength) const
{
    const Vec2 part{std::min(1.f, area.w / Wide), std::min(1.f, area.h / High)};
    painter.picture(area, pictureOf(grain),
                    {.tint = Color{}.withAlpha(strength),
                     .radius = radius,
                     .part = {(1 - part.x) / 2, 1 - part.y, part.x, part.y}});
}

void paintChart(Painter &painter, const Rect &area, float radius)
{
    layDrawing(painter, area, chart(), 0.22f, radius);
}

void paintDamask(Painter &painter, const Rect &area, float radius)
{
    layDrawing(painter, area, damask(), 0.7f, radius);
}

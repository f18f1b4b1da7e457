#include "engine/draw/scenery.h"
#include "engine/draw/picture.h"
#include "engine/draw/theme.h"
#include <map>
#include <vector>

namespace {

constexpr auto rgb = [](uint32_t bits) { return Color::hex(bits); };

constexpr Scenery sceneries[] = {
    {"harbour", rgb(0x3D8FE0), rgb(0x101C4A), rgb(0x4F9BC4), Scenery::Isles, true},
    {"heroes", rgb(0x4A7BF0), rgb(0x141650), rgb(0x6C7FDC), Scenery::Columns, false},
    {"library", rgb(0x8D5BE0), rgb(0x1B1148), rgb(0xA564B8), Scenery::Towers, true},
    {"forge", rgb(0xE0702E), rgb(0x24121F), rgb(0xD0642E), Scenery::Peaks, false},
    {"shop", rgb(0x1FA896), rgb(0x0D2A42), rgb(0xD8A257), Scenery::Tents, true},
    {"festival", rgb(0xE0457B), rgb(0x35104A), rgb(0xF0746A), Scenery::Roofs, true},
    {"arena", rgb(0xD4423A), rgb(0x2C0F26), rgb(0xE08A45), Scenery::Columns, false},
    {"union", rgb(0x3FA45A), rgb(0x0C2638), rgb(0x63B08A), Scenery::Towers, false},
    {"town", rgb(0xD98E2B), rgb(0x23407E), rgb(0xF2B578), Scenery::Roofs, false},
    {"wilds", rgb(0x63A832), rgb(0x0B2433), rgb(0x4FA58F), Scenery::Trees, false},
    {"tower", rgb(0x28A9CC), rgb(0x0A1230), rgb(0x4A78B5), Scenery::Peaks, false},
    {"abyss", rgb(0xB03FC4), rgb(0x0E0820), rgb(0x7A2A6E), Scenery::Peaks, false},
};

constexpr float Wide = 1280, Tall = 720;
constexpr Color Lamplight = rgb(0xFFC96B);

// The same numbers from 0 to 1 each time, and none of the game's draws.
struct Scatter {
    uint32_t state;
    float operator()() { return float((state = state * 1664525 + 1013904223) >> 8) / float(1 << 24); }
    float operator()(float low, float high) { return lerp(low, high, (*this)()); }
};

void paintLight(Painter &painter, Vec2 at, float radius, Color color, float glow)
{
    painter.box({at.x - radius, at.y - radius, 2 * radius, 2 * radius},
                {.radius = radius, .fill = color, .shadow = {color.withAlpha(0.7f), glow, {}}});
}

void paintSky(Painter &painter, const Scenery &place, Scatter &scatter)
{
    painter.box({0, 0, Wide, Tall}, {.fill = place.horizon});
    painter.box({0, 200, Wide, Tall - 200}, {.fill = {place.zenith, place.horizon}});
    for (int i = 0; i < 110; ++i) {
        const Vec2 at{scatter(0, Wide), scatter(330, Tall)};
        paintLight(painter, at, scatter(0.5f, 1.5f), Theme::Text.withAlpha((at.y - 300) / 500), 3);
    }
    const Vec2 moon{scatter(420, 980), scatter(480, 550)};
    const Color pale = Theme::mix(place.horizon, rgb(0xFFF6DC), 0.8f);
    painter.box({moon.x - 130, moon.y - 130, 260, 260},
                {.radius = 130, .fill = pale.withAlpha(0), .shadow = {pale.withAlpha(0.3f), 170, {}}});
    paintLight(painter, moon, 50, pale, 30);
    for (int i = 0; i < 9; ++i)
        painter.box({scatter(-150, Wide), scatter(340, 600), scatter(180, 380), 18},
                    {.radius = 9, .fill = pale.withAlpha(0), .shadow = {pale.withAlpha(0.22f), 24, {}}});
}

// One thing of a skyline, standing on 0,0: x from -1 to 1, y up to 1.
std::vector<Vec2> outlineOf(Scenery::Skyline skyline)
{
    static const std::vector<Vec2> rightHalves[] = {
        {{1.9f, 0}, {1.3f, .16f}, {.8f, .34f}, {.2f, .42f}, {.14f, .8f}, {.22f, .82f}, {.14f, .9f}, {0, 1}},
        {{.8f, 0}, {.8f, .4f}, {1.15f, .44f}, {.55f, .58f}, {.55f, .7f}, {.85f, .74f}, {.25f, .88f}, {0, 1}},
        {{1, 0}, {1, .36f}, {1.2f, .36f}, {.6f, .54f}, {.2f, .72f}, {.03f, .86f}, {0, 1}},
        {{.45f, 0}, {.45f, .1f}, {.3f, .14f}, {.26f, .84f}, {.5f, .92f}, {.9f, .93f}, {.9f, 1}, {0, 1}},
        {{1.2f, 0}, {1.2f, .3f}, {.45f, .3f}, {.45f, .62f}, {.62f, .66f}, {.2f, .84f}, {0, 1.15f}},
        {{2.2f, 0}, {1.3f, .38f}, {1, .42f}, {.5f, .8f}, {.3f, .84f}, {0, 1.1f}},
        {{.12f, 0},
         {.12f, .16f},
         {.9f, .14f},
         {.35f, .44f},
         {.7f, .42f},
         {.22f, .7f},
         {.45f, .68f},
         {0, 1.1f}},
    };
    std::vector<Vec2> outline = rightHalves[skyline];
    for (size_t i = outline.size() - 1; i-- > 0;)
        outline.push_back({-outline[i].x, outline[i].y});
    return outline;
}

// The nearer, the darker and the lower.
void paintSkyline(Painter &painter, const Scenery &place, float near, Scatter &scatter)
{
    const Color color =
        Theme::mix(place.horizon, Theme::mix(place.zenith, Theme::Night, 0.5f), 0.3f + 0.66f * near);
    const float ground = lerp(230, 50, near), half = lerp(46, 80, near);
    const bool isLit = place.skyline < Scenery::Peaks && place.skyline != Scenery::Columns;
    for (float x = scatter(-40, 40); x < Wide + half; x += half * scatter(1.7f, 3.4f)) {
        const float height = scatter(110, 200) * (1 + 0.4f * near);
        std::vector<Vec2> outline = outlineOf(place.skyline);
        for (Vec2 &corner : outline)
            corner = {x + corner.x * half, ground - 1 + corner.y * height};
        painter.polygon(outline, color);
        for (int i = 0; isLit && i < 3; ++i)
            paintLight(painter, {x + half * scatter(-0.6f, 0.6f), ground + height * scatter(0.08f, 0.3f)},
                       1.5f + 2 * near, Lamplight.withAlpha(0.8f), 9);
    }
    painter.box({0, 0, Wide, ground}, {.fill = color});
    painter.box({0, 0, Wide, ground},
                {.fill = {place.horizon.withAlpha(0), place.horizon.withAlpha(0.5f * (1 - near))}});
}

void paintLanterns(Painter &painter, const Scenery &place, Scatter &scatter)
{
    for (int i = 0; i < 22; ++i) {
        const float size = scatter(5, 15);
        const Color color = i % 3 ? Lamplight : Theme::mix(place.accent, Lamplight, 0.4f);
        painter.box({scatter(0, Wide), scatter(220, 660), size, size * 1.35f},
                    {.radius = size / 3,
                     .fill = {Theme::mix(color, rgb(0xE2572B), 0.6f), rgb(0xFFF0BE)},
                     .shadow = {color.withAlpha(0.75f), size * 1.5f, {}}});
    }
}

} // namespace

std::span<const Scenery> Scenery::all()
{
    return sceneries;
}

const Picture &Scenery::picture() const
{
    static auto &painted = *new std::map<const Scenery *, Picture>;
    const auto [known, isNew] = painted.try_emplace(this, int(Wide), int(Tall));
    if (!isNew)
        return known->second;
    Painter painter(known->second);
    Scatter scatter{uint32_t(accent.r * 7919 + accent.g * 104729 + accent.b)};
    paintSky(painter, *this, scatter);
    for (const float near : {0.f, 0.5f, 1.f})
        paintSkyline(painter, *this, near, scatter);
    if (hasLanterns)
        paintLanterns(painter, *this, scatter);
    for (int i = 0; i < 36; ++i)
        paintLight(painter, {scatter(0, Wide), scatter(0, 380)}, scatter(0.8f, 2),
                   Theme::mix(accent, Theme::Text, 0.6f).withAlpha(0.7f), 7);
    painter.finish();
    return known->second;
}

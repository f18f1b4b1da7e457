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
        {}, // columns carry arches, and are painted as one row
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

// The nearer, the darker.
Color shadeOf(const Scenery &place, float near)
{
    return Theme::mix(place.horizon, Theme::mix(place.zenith, Theme::Night, 0.5f), 0.3f + 0.66f * near);
}

// Stripes that meet at its tip, a lit doorway and a pennant.
void paintTentCloth(Painter &painter, const Scenery &place, Vec2 foot, Vec2 size, Color shade)
{
    const auto at = [&](float x, float y) { return foot + Vec2{x, y} * size; };
    const Color stripe = Theme::mix(shade, place.accent, 0.3f);
    for (const float x : {-0.8f, -0.16f, 0.48f}) {
        const float right = x + 0.32f;
        painter.polygon(std::vector{at(x, 0), at(right, 0), at(right * 1.2f, 0.36f), at(right * 0.5f, 0.56f),
                                    at(0, 0.84f), at(x * 0.5f, 0.56f), at(x * 1.2f, 0.36f)},
                        stripe);
    }
    painter.polygon(std::vector{at(-0.2f, 0), at(0.2f, 0), at(0, 0.3f)},
                    {Lamplight.withAlpha(0.25f), Lamplight.withAlpha(0.7f)});
    painter.polygon(std::vector{at(0, 0.9f), at(0.34f, 0.95f), at(0, 1)}, Theme::mix(shade, Lamplight, 0.4f));
}

void paintWindows(Painter &painter, Vec2 foot, Vec2 size, Scatter &scatter)
{
    for (const float x : {-0.45f, 0.f, 0.45f})
        if (scatter() < 0.6f)
            painter.box(
                {foot.x + (x - 0.06f) * size.x, foot.y + 0.12f * size.y, 0.12f * size.x, 0.2f * size.x},
                {.radius = 3,
                 .fill = Lamplight.withAlpha(0.7f),
                 .shadow = {Lamplight.withAlpha(0.4f), 10, {}}});
}

void paintSkyline(Painter &painter, const Scenery &place, float near, Scatter &scatter)
{
    const Color color = shadeOf(place, near);
    const float ground = lerp(230, 50, near), half = lerp(46, 80, near);
    for (float x = scatter(-40, 40); x < Wide + half; x += half * scatter(1.7f, 3.4f)) {
        const Vec2 foot{x, ground - 1}, size{half, scatter(110, 200) * (1 + 0.4f * near)};
        std::vector<Vec2> outline = outlineOf(place.skyline);
        for (Vec2 &corner : outline)
            corner = foot + corner * size;
        painter.polygon(outline, color);
        if (place.skyline == Scenery::Tents)
            paintTentCloth(painter, place, foot, size, color);
        else if (place.skyline < Scenery::Peaks && near < 1) // texts stand before the nearest
            paintWindows(painter, foot, size, scatter);
    }
    painter.box({0, 0, Wide, ground}, {.fill = {color, shadeOf(place, std::min(near + 0.4f, 1.f))}});
}

// A row of arches, with a lamp in each.
void paintArcade(Painter &painter, Color color, float ground, float bay, float height)
{
    const float radius = bay * 0.38f, spring = ground + height * 0.82f - radius, top = ground + height;
    for (float x = std::fmod(Wide / 2, bay) - bay; x < Wide + bay; x += bay) {
        std::vector<Vec2> wall{{x + bay / 2 + 1, ground},
                               {x + bay / 2 + 1, top},
                               {x - bay / 2, top},
                               {x - bay / 2, ground},
                               {x - radius, ground}};
        for (float angle = 180; angle >= 0; angle -= 10)
            wall.push_back(Vec2{x, spring} +
                           Vec2{std::cos(angle * Radians), std::sin(angle * Radians)} * radius);
        wall.push_back({x + radius, ground});
        painter.polygon(wall, color);
        painter.box({x + radius - 4, spring - 8, bay - 2 * radius + 8, 8}, {.radius = 2, .fill = color});
        painter.line({x, spring + radius}, {x, spring + radius / 2}, 1.5f, color);
        paintLight(painter, {x, spring + radius / 2}, bay / 36, Lamplight.withAlpha(0.85f), bay / 8);
    }
    painter.box({0, top - 1, Wide, bay / 16}, {.fill = Theme::mix(color, Theme::Text, 0.08f)});
}

// Arcades around a paved court.
void paintCourt(Painter &painter, const Scenery &place)
{
    constexpr float Floor = 210;
    paintArcade(painter, shadeOf(place, -0.15f), Floor + 100, 80, 150);
    painter.box({0, Floor, Wide, 101}, {.fill = {shadeOf(place, -0.15f), place.horizon}});
    paintArcade(painter, shadeOf(place, 0.35f), Floor - 1, 160, 190);
    painter.box({0, 0, Wide, Floor}, {.fill = {shadeOf(place, 0.3f), shadeOf(place, 1)}});
    const Color joint = place.horizon.withAlpha(0.14f);
    for (float x = -720; x <= 720; x += 80)
        painter.line({Wide / 2 + x, Floor}, {Wide / 2 + 3.2f * x, 0}, 1.5f, joint);
    for (float below = 1; below < Floor; below = below * 1.5f + 12)
        painter.line({0, Floor - below}, {Wide, Floor - below}, 1.5f, joint);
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
    if (skyline == Columns)
        paintCourt(painter, *this);
    else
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

#include "engine/draw/ornaments.h"
#include "engine/draw/theme.h"
#include <algorithm>
#include <vector>

namespace {

using Colors = Ornament::Colors;
using Corners = std::vector<Vec2>;

constexpr Color Snow = Color::hex(0xFFFFFF), Unseen{0, 0, 0, 0};
constexpr Gradient Brass{Color::hex(0xFFE9AE), Color::hex(0xB98332)};

constexpr Color lighter(Color color, float part)
{
    return Theme::mix(color, Snow, part);
}
constexpr Color darker(Color color, float part)
{
    return Theme::mix(color, Theme::Night, part);
}

void paintStud(Painter &painter, Vec2 at, float size)
{
    painter.polygon(Corners{at + Vec2{size, 0}, at + Vec2{0, size}, at - Vec2{size, 0}, at - Vec2{0, size}},
                    Brass);
}

// A soft light that ends within the area.
void paintGlow(Painter &painter, const Rect &area, Color color)
{
    const float blur = std::min(area.w, area.h) / 4;
    painter.box({area.x + blur, area.y + blur, area.w - 2 * blur, area.h - 2 * blur},
                {.radius = 1000, .fill = Unseen, .shadow = {color, blur, {}}});
}

// --- Surfaces

void paintFramed(Painter &painter, const Rect &area, Colors colors)
{
    BoxLook look = Theme::Window;
    look.fill.top = Theme::mix(look.fill.top, colors.accent, 0.24f);
    painter.box(area, look);
    for (const Vec2 inwards : {Vec2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
        const Vec2 at = area.center() - inwards * Vec2{area.w / 2 - 15, area.h / 2 - 15};
        paintStud(painter, at, 5);
        painter.line(at + inwards * Vec2{10, 0}, at + inwards * Vec2{38, 0}, 1.5f,
                     Theme::Gold.withAlpha(0.5f));
        painter.line(at + inwards * Vec2{0, 10}, at + inwards * Vec2{0, 38}, 1.5f,
                     Theme::Gold.withAlpha(0.5f));
    }
}

void paintRibbon(Painter &painter, const Rect &area, Colors colors)
{
    const float tail = area.h * 0.62f, drop = area.h * 0.16f, high = area.h - drop;
    for (const float side : {-1.f, 1.f}) {
        const auto at = [&](float in, float up) {
            return Vec2{area.center().x + side * (area.w / 2 - in), area.y + up};
        };
        painter.polygon(Corners{at(0, 0), at(tail * 1.5f, 0), at(tail * 1.5f, high - 4), at(0, high - 4),
                                at(tail / 2, high / 2 - 2)},
                        {darker(colors.accent, 0.25f), darker(colors.accent, 0.5f)});
        painter.polygon(Corners{at(tail, drop + 2), at(tail * 1.5f, 0), at(tail * 1.5f, drop + 2)},
                        darker(colors.accent, 0.75f));
    }
    painter.box({area.x + tail, area.y + drop, area.w - 2 * tail, high},
                {.radius = 7,
                 .fill = {lighter(colors.accent, 0.1f), darker(colors.accent, 0.25f)},
                 .border = 2,
                 .rim = Brass,
                 .shadow = {Theme::Night.withAlpha(0.5f), 6, {0, -2}},
                 .gloss = Snow.withAlpha(0.18f)});
}

void paintHeader(Painter &painter, const Rect &area, Colors colors)
{
    painter.box(area, {.fill = {darker(colors.accent, 0.88f).withAlpha(0.92f),
                                darker(colors.accent, 0.7f).withAlpha(0.72f)}});
    painter.box({area.x, area.y - 12, area.w, 12},
                {.fill = {Theme::Night.withAlpha(0.4f), Theme::Night.withAlpha(0)}});
    painter.box({area.x, area.y - 1, area.w, 2}, {.fill = Theme::Gold.withAlpha(0.55f)});
}

void paintAccent(Painter &painter, const Rect &area, Colors colors)
{
    painter.box(area, {.radius = 12,
                       .fill = {lighter(colors.accent, 0.1f), darker(colors.accent, 0.3f)},
                       .border = 2,
                       .rim = Brass,
                       .shadow = {colors.accent.withAlpha(0.5f), 10, {}},
                       .gloss = Snow.withAlpha(0.2f)});
}

void paintPlate(Painter &painter, const Rect &area, Colors colors)
{
    const Color base = Theme::mix(Color::hex(0x35416E), colors.accent, 0.16f);
    painter.box(area, {.radius = 12,
                       .fill = {base, darker(base, 0.28f)},
                       .border = 1.5f,
                       .rim = {lighter(base, 0.28f), darker(base, 0.1f)},
                       .shadow = {Theme::Night.withAlpha(0.45f), 6, {0, -3}}});
}

// To be written on in ink.
void paintPaper(Painter &painter, const Rect &area, Colors)
{
    painter.box(area, {.radius = 8,
                       .fill = {Color::hex(0xFBF0D4), Color::hex(0xE9D2A2)},
                       .border = 2,
                       .rim = {Color::hex(0xD9BC84), Color::hex(0xA67F45)},
                       .shadow = {Theme::Night.withAlpha(0.5f), 8, {0, -4}},
                       .inlay = Theme::Ink.withAlpha(0.16f)});
}

// The striped roof of a stall, with a scalloped edge.
void paintAwning(Painter &painter, const Rect &area, Colors colors)
{
    const int stripes = int(area.w / 72) * 2 + 1;
    const float wide = area.w / float(stripes);
    for (int i = 0; i < stripes; ++i) {
        const Color cloth = i % 2 ? Color::hex(0xFFF4DE) : colors.accent;
        const float left = area.x + float(i) * wide;
        Corners corners{{left + wide, area.y + area.h}, {left, area.y + area.h}};
        for (float angle = 180; angle <= 360; angle += 15)
            corners.push_back({left + wide / 2 * (1 + std::cos(angle * Radians)),
                               area.y + area.h * 0.4f * (1 + std::sin(angle * Radians))});
        painter.polygon(corners, {darker(cloth, 0.3f), cloth});
    }
    painter.box({area.x - 2, area.y + area.h - 4, area.w + 4, 6}, {.radius = 3, .fill = Brass});
}

void paintRays(Painter &painter, const Rect &area, Colors colors)
{
    constexpr int rays = 14;
    const auto rim = [&](float ray) {
        const float angle = ray / rays * 360 * Radians;
        return PaintVertex{area.center() + Vec2{std::cos(angle) * area.w, std::sin(angle) * area.h} / 2,
                           {},
                           colors.tint.withAlpha(0)};
    };
    std::vector<PaintVertex> corners;
    for (int i = 0; i < rays; ++i)
        corners.insert(
            corners.end(),
            {{area.center(), {}, colors.tint.withAlpha(0.6f)}, rim(float(i)), rim(float(i) + 0.5f)});
    painter.triangles(corners);
    paintGlow(painter, area, colors.tint.withAlpha(0.25f));
}

void paintBanner(Painter &painter, const Rect &area, Colors colors)
{
    painter.box(area, {.radius = 14,
                       .fill = {darker(colors.accent, 0.05f), darker(colors.accent, 0.6f)},
                       .border = 2,
                       .rim = Brass,
                       .shadow = {Theme::Night.withAlpha(0.5f), 10, {0, -4}}});
    painter.save();
    painter.clip({area.x + 3, area.y + 3, area.w - 6, area.h - 6});
    const float subject = area.right() - std::min(area.h * 0.8f, area.w * 0.28f);
    paintRays(painter, {subject - area.h * 1.5f, area.y - area.h, area.h * 3, area.h * 3},
              {{}, lighter(colors.accent, 0.45f)});
    painter.restore();
}

void paintPedestal(Painter &painter, const Rect &area, Colors colors)
{
    const auto disc = [&](float size, float lower, const Gradient &fill) {
        Corners corners;
        for (float angle = 0; angle < 360; angle += 7.5f)
            corners.push_back(area.center() +
                              Vec2{std::cos(angle * Radians) * area.w * size / 2,
                                   (std::sin(angle * Radians) * size * 0.4f - lower) * area.h});
        painter.polygon(corners, fill);
    };
    disc(1, 0.1f, darker(colors.accent, 0.8f));
    disc(1, -0.08f, Brass);
    disc(0.96f, -0.08f, {darker(colors.accent, 0.6f), darker(colors.accent, 0.3f)});
    disc(0.72f, -0.08f, lighter(colors.accent, 0.4f).withAlpha(0.35f));
}

void paintDivider(Painter &painter, const Rect &area, Colors)
{
    const Vec2 middle = area.center();
    painter.polygon(
        Corners{{area.x, middle.y}, middle + Vec2{0, 1.3f}, {area.right(), middle.y}, middle - Vec2{0, 1.3f}},
        Theme::Gold.withAlpha(0.6f));
    paintStud(painter, middle, 5);
}

// --- Signs, drawn from -1 to 1 in the largest square of their area

Vec2 inSquare(const Rect &area, Vec2 point)
{
    return area.center() + point * (std::min(area.w, area.h) / 2);
}

void paintStrokes(Painter &painter, const Rect &area, Color tint,
                  std::initializer_list<std::pair<Vec2, Vec2>> strokes)
{
    const float width = std::min(area.w, area.h) * 0.2f;
    for (const auto &[from, to] : strokes)
        painter.line(inSquare(area, from), inSquare(area, to), width + 3, darker(tint, 0.85f));
    for (const auto &[from, to] : strokes)
        painter.line(inSquare(area, from), inSquare(area, to), width, tint);
}

void paintStar(Painter &painter, const Rect &area, const Gradient &fill, Color rim)
{
    for (const float size : {1.15f, 0.88f}) {
        Corners corners;
        for (int i = 0; i < 10; ++i) {
            const float angle = float(i) * 36 * Radians, reach = i % 2 ? size * size * 0.3f + 0.24f : size;
            corners.push_back(
                inSquare(area, Vec2{std::sin(angle), std::cos(angle)} * reach - Vec2{0, 0.08f}));
        }
        painter.polygon(corners, size > 1 ? rim : fill);
    }
}

void paintLock(Painter &painter, const Rect &area, Colors)
{
    const float unit = std::min(area.w, area.h) / 2;
    const Vec2 bow = inSquare(area, {-0.52f, -0.3f}), body = inSquare(area, {-0.78f, -0.92f});
    painter.box({bow.x, bow.y, unit * 1.04f, unit * 1.25f},
                {.radius = unit, .fill = Unseen, .border = unit * 0.22f, .rim = Color::hex(0xD5DCEC)});
    painter.box({body.x, body.y, unit * 1.56f, unit * 1.16f},
                {.radius = unit * 0.22f, .fill = Brass, .border = 1.5f, .rim = Theme::Ink});
    painter.line(inSquare(area, {0, -0.2f}), inSquare(area, {0, -0.5f}), unit * 0.24f, Theme::Ink);
}

#define SIGN(...)                                                                                            \
    [](Painter &painter, const Rect &area, Colors colors) {                                                  \
        paintStrokes(painter, area, colors.tint, {__VA_ARGS__});                                             \
    }

constexpr Ornament ornaments[] = {
    {"window-framed", paintFramed},
    {"ribbon", paintRibbon},
    {"header", paintHeader},
    {"accent", paintAccent},
    {"plate", paintPlate},
    {"banner", paintBanner},
    {"paper", paintPaper},
    {"awning", paintAwning},
    {"frame", [](Painter &painter, const Rect &area,
                 Colors) { painter.box(area, {.radius = 9, .fill = Unseen, .border = 4, .rim = Brass}); }},
    {"pedestal", paintPedestal},
    {"divider", paintDivider},
    {"rays", paintRays},
    {"glow", [](Painter &painter, const Rect &area,
                Colors colors) { paintGlow(painter, area, lighter(colors.accent, 0.3f).withAlpha(0.6f)); }},
    {"shade", [](Painter &painter, const Rect &area,
                 Colors) { painter.box(area, {.radius = 12, .fill = Theme::Night.withAlpha(0.62f)}); }},
    {"pill", [](Painter &painter, const Rect &area,
                Colors) { painter.box(area, {.radius = 100, .fill = Color::hex(0x2A1703, 235)}); }},
    {"mark-lock", paintLock},
    {"mark-star",
     [](Painter &painter, const Rect &area, Colors) {
         paintStar(painter, area, {Color::hex(0xFFF3A8), Color::hex(0xF7A823)}, Theme::Ink);
     }},
    {"mark-no-star", [](Painter &painter, const Rect &area,
                        Colors) { paintStar(painter, area, Color::hex(0x454F73), Theme::Night); }},
    {"mark-back", SIGN({{.3f, .75f}, {-.45f, 0}}, {{-.45f, 0}, {.3f, -.75f}})},
    {"mark-next", SIGN({{-.3f, .75f}, {.45f, 0}}, {{.45f, 0}, {-.3f, -.75f}})},
    {"mark-close", SIGN({{-.65f, .65f}, {.65f, -.65f}}, {{-.65f, -.65f}, {.65f, .65f}})},
    {"mark-check", SIGN({{-.7f, 0}, {-.2f, -.55f}}, {{-.2f, -.55f}, {.75f, .6f}})},
    {"mark-plus", SIGN({{-.7f, 0}, {.7f, 0}}, {{0, -.7f}, {0, .7f}})},
    {"mark-minus", SIGN({{-.7f, 0}, {.7f, 0}})},
};

#undef SIGN

} // namespace

const Ornament *Ornament::find(std::string_view name)
{
    const Ornament *found = std::ranges::find(ornaments, name, &Ornament::name);
    return found == std::end(ornaments) ? nullptr : found;
}

#include "engine/draw/ornaments.h"
#include "engine/draw/picture.h"
#include "engine/draw/scenery.h"
#include "engine/draw/theme.h"
#include "engine/draw/window_materials.h"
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
    painter.box({at.x - size, at.y - size, 2 * size, 2 * size},
                {.radius = size,
                 .fill = {Color::hex(0xFFF3CC), Color::hex(0x9A6A28)},
                 .border = 1,
                 .rim = Theme::Ink});
}

// A soft light that ends within the area.
void paintGlow(Painter &painter, const Rect &area, Color color)
{
    const float blur = std::min(area.w, area.h) / 4;
    painter.box({area.x + blur, area.y + blur, area.w - 2 * blur, area.h - 2 * blur},
                {.radius = 1000, .fill = Unseen, .shadow = {color, blur, {}}});
}

// --- Surfaces

constexpr Color shaded(Color color, float part)
{
    return Theme::mix(color, Color::hex(0x120A08), part);
}

Rect inside(const Rect &area, float margin)
{
    return {area.x + margin, area.y + margin, area.w - 2 * margin, area.h - 2 * margin};
}

// A thread in and out along the edge of cloth.
void paintStitches(Painter &painter, const Rect &seam, Color thread)
{
    constexpr float step = 17, length = 10, thick = 1.6f;
    std::vector<PaintVertex> corners;
    const auto stitch = [&](Rect at) {
        const PaintVertex low{{at.x, at.y}, {}, thread}, right{{at.right(), at.y}, {}, thread},
            high{{at.right(), at.top()}, {}, thread}, left{{at.x, at.top()}, {}, thread};
        corners.insert(corners.end(), {low, right, high, high, left, low});
    };
    for (float x = seam.x + 12; x + length < seam.right() - 8; x += step)
        for (const float y : {seam.y, seam.top()})
            stitch({x, y - thick / 2, length, thick});
    for (float y = seam.y + 12; y + length < seam.top() - 8; y += step)
        for (const float x : {seam.x, seam.right()})
            stitch({x - thick / 2, y, thick, length});
    painter.triangles(corners);
}

// Cloth is sewn, boards and plates are nailed.
void paintHold(Painter &painter, const Rect &area, const WindowMaterial &material)
{
    if (material.grain == WindowMaterial::Cloth)
        return paintStitches(painter, inside(area, 8), Theme::Gold.withAlpha(0.34f));
    for (const float x : {area.x + 12, area.right() - 12})
        for (const float y : {area.y + 12, area.top() - 12})
            paintStud(painter, {x, y}, 3.5f);
}

// A sheet to be read from: lit in its middle, with a breath of the place's colour at its edge.
void paintSheet(Painter &painter, const Rect &area, float radius, std::string_view place)
{
    const Color edge = Theme::mix(Color::hex(0xE3C791), WindowMaterial::of(place).color, 0.07f);
    const float blur = std::min({area.w / 4, area.h / 4, 34.f});
    painter.box(area, {.radius = radius, .fill = edge});
    painter.box(inside(area, blur * 0.6f),
                {.radius = blur, .fill = Unseen, .shadow = {Color::hex(0xF6E7C5), blur, {}}});
    if (area.w > 240 && area.h > 160)
        paintChart(painter, area, radius);
    painter.box(area, {.radius = radius,
                       .fill = Unseen,
                       .border = 2,
                       .rim = {Color::hex(0x6B4420, 170), Color::hex(0xFFF8E4, 200)}});
}

// A sheet on a board of the place's own material, in a thin brass edge.
void paintPanel(Painter &painter, const Rect &area, Colors colors)
{
    const WindowMaterial &material = WindowMaterial::of(colors.place);
    const Color board = lighter(material.color, 0.12f);
    const float size = std::min(area.w, area.h), frame = size > 180 ? 7 : size > 90 ? 5 : 3.5f;
    painter.box(area, {.radius = 14,
                       .fill = {lighter(board, 0.08f), shaded(board, 0.3f)},
                       .border = 2,
                       .rim = {Color::hex(0xF0CD86), Color::hex(0x8C6230)},
                       .shadow = {Theme::Night.withAlpha(0.4f), 14, {0, -5}}});
    paintSheet(painter, inside(area, frame), 14 - frame * 0.6f, colors.place);
    if (size > 180) // cards in a row stay quiet
        paintHold(painter, inside(area, 2), material);
}

// A free place for goods: hardly there.
void paintSlot(Painter &painter, const Rect &area, Colors colors)
{
    const BoxLook onStage{.radius = 11,
                          .fill = {Theme::Night.withAlpha(0.26f), Theme::Night.withAlpha(0.1f)},
                          .border = 1.5f,
                          .rim = Theme::Text.withAlpha(0.2f)};
    const BoxLook onPaper{.radius = 11,
                          .fill = {Color::hex(0x8A6434, 110), Color::hex(0x8A6434, 60)},
                          .border = 1.5f,
                          .rim = {Color::hex(0x8A6434, 200), Color::hex(0xFFF6DC, 200)}};
    painter.box(inside(area, 2), colors.ground == Ground::Paper ? onPaper : onStage);
}

// What can be pressed, but isn't what one came for: a tab that is not open, a button that few need. A card on
// paper, and a board of the place on a stage.
void paintQuiet(Painter &painter, const Rect &area, Colors colors)
{
    const Color board = WindowMaterial::of(colors.place).color;
    const bool isPaper = colors.ground == Ground::Paper;
    if (colors.isGrey) // it lies flat
        return painter.box(area, {.radius = 12,
                                  .fill = isPaper ? Color::hex(0xC9C4BC) : Color::hex(0x4E5058),
                                  .border = 2,
                                  .rim = isPaper ? Color::hex(0xA9A398) : Color::hex(0x7C7E86)});
    painter.box(area, {.radius = 12,
                       .fill = isPaper ? Gradient{Color::hex(0xE9D2A0), Color::hex(0xD8BA80)}
                                       : Gradient{lighter(board, 0.22f), lighter(board, 0.06f)},
                       .border = 2,
                       .rim = isPaper ? Gradient{Theme::mix(board, Color::hex(0xB98332), 0.4f)}
                                      : Gradient{Color::hex(0xE2BC72, 190), Color::hex(0x7C5526, 190)},
                       .shadow = {Theme::Night.withAlpha(0.35f), 5, {0, -3}},
                       .gloss = Snow.withAlpha(isPaper ? 0.3f : 0.08f)});
}

// A tab that waits: a golden edge, but not the colour of the one that is open.
void paintNextTab(Painter &painter, const Rect &area, Colors colors)
{
    painter.box(area, {.radius = 14,
                       .fill = {Color::hex(0xFFD65E), Color::hex(0xF2A01E)},
                       .shadow = {Color::hex(0xFFB93A, 220), 8, {0, 0}}});
    paintQuiet(painter, inside(area, 4), colors);
}

// A wooden frame with brass corners, and in it a sheet on cloth of the place.
void paintFramed(Painter &painter, const Rect &area, Colors colors)
{
    constexpr float frame = 13;
    const Color board = WindowMaterial::of(colors.place).color, wood = Color::hex(0x8E5730);
    painter.box(area, {.radius = 22,
                       .fill = {lighter(wood, 0.14f), shaded(wood, 0.35f)},
                       .border = 2.5f,
                       .rim = Brass,
                       .shadow = {Color::hex(0x000000, 190), 34, {0, -10}}});
    WindowMaterial::of("harbour").paintGrain(painter, inside(area, 3), 19);
    const Rect cloth = inside(area, frame);
    painter.box(cloth, {.radius = 12,
                        .fill = {lighter(board, 0.16f), shaded(board, 0.1f)},
                        .border = 2,
                        .rim = {Color::hex(0x1A0F08, 220), Color::hex(0xE2BC72, 150)}});
    paintSheet(painter, inside(cloth, 12), 8, colors.place);
    for (const Vec2 inwards : {Vec2{1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
        const Vec2 corner = area.center() - inwards * Vec2{area.w / 2, area.h / 2};
        const auto at = [&](float x, float y) { return corner + inwards * Vec2{x, y}; };
        painter.polygon(Corners{at(2, 12), at(5, 5), at(12, 2), at(46, 2), at(38, frame), at(22, frame + 2),
                                at(frame + 2, 22), at(frame, 38), at(2, 46)},
                        Brass);
        paintStud(painter, at(15, 15), 4.5f);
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
    const Color board = WindowMaterial::of(colors.place).color;
    painter.box(area, {.fill = {shaded(board, 0.62f), shaded(board, 0.35f)}});
    WindowMaterial::of(colors.place).paintGrain(painter, area, 0, 0.8f);
    painter.box({area.x, area.y - 12, area.w, 12},
                {.fill = {Theme::Night.withAlpha(0.4f), Theme::Night.withAlpha(0)}});
    painter.box({area.x, area.y - 1, area.w, 2}, {.fill = Theme::Gold.withAlpha(0.55f)});
}

void paintAccent(Painter &painter, const Rect &area, Colors colors)
{
    painter.box(area, {.radius = 12,
                       .fill = {darker(colors.accent, 0.2f), darker(colors.accent, 0.44f)},
                       .border = 2,
                       .rim = Brass,
                       .shadow = {colors.accent.withAlpha(0.5f), 10, {}},
                       .gloss = Snow.withAlpha(0.2f)});
}

// A card that lies on a page.
void paintPlate(Painter &painter, const Rect &area, Colors colors)
{
    const Color board = WindowMaterial::of(colors.place).color;
    painter.box(area, {.radius = 12,
                       .fill = {Color::hex(0xFFFCF3), Color::hex(0xF8ECCF)},
                       .border = 2,
                       .rim = {Theme::mix(board, Color::hex(0xE2BC72), 0.6f),
                               Theme::mix(board, Color::hex(0xB98332), 0.4f)},
                       .shadow = {Color::hex(0x4A2B10, 120), 5, {0, -3}}});
}

// The coloured field of a card, lit in its middle: what is pale stands out there.
void paintField(Painter &painter, const Rect &area, Colors colors)
{
    const float blur = std::min({area.w / 4, area.h / 4, 40.f});
    painter.box(area, {.radius = 9, .fill = {darker(colors.accent, 0.6f), darker(colors.accent, 0.42f)}});
    painter.box(
        inside(area, blur),
        {.radius = blur, .fill = Unseen, .shadow = {lighter(colors.accent, 0.2f).withAlpha(0.6f), blur, {}}});
    painter.box(area, {.radius = 9,
                       .fill = Unseen,
                       .border = 2,
                       .rim = {darker(colors.accent, 0.8f), Color::hex(0xE2BC72)}});
}

// A card table below a lamp: green cloth in a wooden rim.
void paintTable(Painter &painter, const Rect &area, Colors)
{
    constexpr float rim = 11;
    const Color wood = Color::hex(0x9A5E34), green = Color::hex(0x23845E);
    const Rect cloth = inside(area, rim);
    painter.box(area, {.radius = 12,
                       .fill = {lighter(wood, 0.2f), shaded(wood, 0.3f)},
                       .border = 2,
                       .rim = Brass,
                       .shadow = {Color::hex(0x4A2B10, 120), 6, {0, -3}}});
    WindowMaterial::of("harbour").paintGrain(painter, inside(area, 2), 10);
    painter.box(cloth, {.radius = 5, .fill = {green, shaded(green, 0.3f)}});
    paintDamask(painter, cloth, 5);
    paintGlow(painter, {cloth.x, cloth.y + cloth.h * 0.1f, cloth.w, cloth.h * 0.9f},
              Color::hex(0xFFE9A8).withAlpha(0.2f));
    painter.box({cloth.x, cloth.top() - 9, cloth.w, 9},
                {.fill = {Color::hex(0x06140E, 150), Color::hex(0x06140E, 0)}});
    painter.box(cloth, {.radius = 5, .fill = Unseen, .border = 2, .rim = Color::hex(0x2A170C)});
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

// The striped roof of a stall, with a scalloped edge that throws its shadow on what hangs below.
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
        Corners shadow = corners;
        for (Vec2 &corner : shadow)
            corner.y -= 5;
        painter.polygon(shadow, Color::hex(0x3A2010, 90));
        painter.polygon(corners, {darker(cloth, 0.3f), cloth});
    }
    painter.box({area.x - 2, area.y + area.h - 6, area.w + 4, 6}, {.radius = 3, .fill = Brass});
}

// Rays around something to be admired, which hides the point where they meet. None is horizontal: it would
// look like a line through the words that stand before it.
void paintRays(Painter &painter, const Rect &area, Colors colors)
{
    constexpr int rays = 14;
    const auto at = [&](float ray, float reach, float alpha) {
        const float angle = ray / rays * 360 * Radians;
        const Vec2 way = Vec2{std::cos(angle) * area.w, std::sin(angle) * area.h} * (reach / 2);
        return PaintVertex{area.center() + way, {}, colors.tint.withAlpha(alpha)};
    };
    std::vector<PaintVertex> corners;
    for (int i = 0; i < rays; ++i) {
        const float middle = float(i) + 0.5f;
        const PaintVertex heart = at(0, 0, 0), core = at(middle, 0.45f, 0.34f), tip = at(middle, 1, 0);
        for (const float aside : {-0.32f, 0.32f}) {
            const PaintVertex edge = at(middle + aside, 0.5f, 0);
            corners.insert(corners.end(), {heart, edge, core, core, edge, tip});
        }
    }
    painter.triangles(corners);
    paintGlow(painter, area, colors.tint.withAlpha(0.25f));
}

// A view of the place, with room for words at its left.
void paintBanner(Painter &painter, const Rect &area, Colors colors)
{
    const Scenery *place = std::ranges::find(Scenery::all(), colors.place, &Scenery::name).base();
    const Picture &view = place->picture();
    const float wide = float(view.width()), high = float(view.height());
    const float scale = std::max(area.w / wide, area.h / high);
    const Vec2 part{area.w / scale / wide, area.h / scale / high};
    const Rect inner = inside(area, 2);
    painter.box(area,
                {.radius = 14, .fill = colors.accent, .shadow = {Theme::Night.withAlpha(0.5f), 10, {0, -4}}});
    painter.picture(inner, view,
                    {.radius = 12, .part = {(1 - part.x) / 2, (1 - part.y) * 0.45f, part.x, part.y}});

    // Calm below the words, and clear where the subject stands. It follows the round corners.
    struct Column {
        float x, inset, alpha;
    };
    const Color calm = darker(colors.accent, 0.55f);
    const Column columns[] = {{0, 12, 0.8f},
                              {3.5f, 3.5f, 0.8f},
                              {12, 0, 0.8f},
                              {inner.w * 0.4f, 0, 0.74f},
                              {inner.w * 0.72f, 0, 0}};
    std::vector<PaintVertex> corners;
    for (size_t i = 0; i + 1 < std::size(columns); ++i) {
        const auto at = [&](const Column &column, bool isTop) {
            const float y = isTop ? inner.h - column.inset : column.inset;
            return PaintVertex{{inner.x + column.x, inner.y + y}, {}, calm.withAlpha(column.alpha)};
        };
        const Column &from = columns[i], &to = columns[i + 1];
        corners.insert(corners.end(), {at(from, true), at(from, false), at(to, true), at(to, true),
                                       at(from, false), at(to, false)});
    }
    painter.triangles(corners);
    painter.box(area, {.radius = 14, .fill = Unseen, .border = 2.5f, .rim = Brass});
}

// What a plinth is made of: a barrel, masonry, or a dais hung with cloth of the place.
struct Plinth {
    Gradient top, edge;
    Color side, band;
    float part;             // of each stave, stone or fold, in degrees
    float bandFrom, bandTo; // from its top to its foot
    bool isLaid;            // the parts below the band lie between those above it

    static Plinth of(const WindowMaterial &material)
    {
        const Color stone = lighter(Theme::mix(material.color, Color::hex(0x9C9890), 0.6f), 0.12f);
        const Color cloth = lighter(material.color, 0.14f);
        switch (material.grain) {
        case WindowMaterial::Wood:
            return {{Color::hex(0xD79F5E), Color::hex(0xE9BC7E)},
                    Color::hex(0x8A5A30),
                    Color::hex(0xB57A43),
                    Color::hex(0xA9A4A0),
                    15,
                    0.3f,
                    0.56f,
                    false};
        case WindowMaterial::Stone:
            return {{shaded(stone, 0.06f), lighter(stone, 0.2f)},
                    lighter(stone, 0.4f),
                    stone,
                    shaded(stone, 0.6f),
                    30,
                    0.46f,
                    0.54f,
                    true};
        default:
            return {{shaded(cloth, 0.1f), lighter(cloth, 0.25f)},
                    Brass,
                    cloth,
                    Color::hex(0xE9B653),
                    10,
                    0.78f,
                    1,
                    false};
        }
    }
};

void paintPedestal(Painter &painter, const Rect &area, Colors colors)
{
    const Plinth plinth = Plinth::of(WindowMaterial::of(colors.place));
    const float deep = area.h * 0.3f; // its foot stays in the area, and so before its scene
    const Vec2 top = area.center() + Vec2{0, area.h * 0.08f};
    const auto round = [&](float size, float angle, float down) {
        return top + Vec2{std::cos(angle * Radians) * area.w / 2 * size,
                          std::sin(angle * Radians) * area.h * 0.3f * size - down};
    };
    const auto disc = [&](float size, float down, const Gradient &fill) {
        Corners corners;
        for (float angle = 0; angle < 360; angle += 7.5f)
            corners.push_back(round(size, angle, down));
        painter.polygon(corners, fill);
    };
    std::vector<PaintVertex> corners;
    const auto side = [&](float from, float to, Color color, float relief, float shift = 0) {
        constexpr float Step = 5;
        for (float angle = 180; angle < 360; angle += Step) {
            const Color own = shaded(color, int((angle + shift) / plinth.part) % 2 ? 0 : relief);
            const auto at = [&](float way, float down) { // lit from the left
                const float dark = 0.42f - 0.36f * std::cos((way - 235) * Radians);
                return PaintVertex{round(1, way, down * deep), {}, shaded(own, dark)};
            };
            const PaintVertex a = at(angle, from), b = at(angle, to), c = at(angle + Step, to),
                              d = at(angle + Step, from);
            corners.insert(corners.end(), {a, b, c, c, d, a});
        }
    };
    disc(1.05f, deep + area.h * 0.02f, Theme::Night.withAlpha(0.38f));
    side(0, plinth.bandFrom, plinth.side, 0.14f);
    side(plinth.bandFrom, plinth.bandTo, plinth.band, 0);
    side(plinth.bandTo, 1, plinth.side, 0.14f, plinth.isLaid ? plinth.part / 2 : 0);
    painter.triangles(corners);
    disc(1, 0, plinth.edge);
    disc(0.93f, 0.5f, plinth.top);
}

// Round whatever is to be pressed next.
void paintHalo(Painter &painter, const Rect &area, Colors)
{
    for (const auto &[inset, width, alpha] :
         {std::tuple{2.f, 20.f, 0.14f}, {5.f, 14.f, 0.25f}, {9.f, 6.f, 1.f}})
        painter.box(
            {area.x + inset, area.y + inset, area.w - 2 * inset, area.h - 2 * inset},
            {.radius = 1000, .fill = Unseen, .border = width, .rim = Color::hex(0xFFE08A).withAlpha(alpha)});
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

void paintStrokes(Painter &painter, const Rect &area, Colors colors,
                  std::initializer_list<std::pair<Vec2, Vec2>> strokes)
{
    const float width = std::min(area.w, area.h) * 0.2f;
    const auto draw = [&](float thick, Color color) {
        for (const auto &[from, to] : strokes)
            painter.line(inSquare(area, from), inSquare(area, to), thick, color);
    };
    if (colors.ground == Ground::Stage)
        draw(width + 3, darker(colors.tint, 0.85f));
    draw(width, inkOn(colors.ground, colors.tint));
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
                {.radius = unit, .fill = Unseen, .border = unit * 0.22f, .rim = Color::hex(0x8B93A8)});
    painter.box({body.x, body.y, unit * 1.56f, unit * 1.16f},
                {.radius = unit * 0.22f, .fill = Brass, .border = 1.5f, .rim = Theme::Ink});
    painter.line(inSquare(area, {0, -0.2f}), inSquare(area, {0, -0.5f}), unit * 0.24f, Theme::Ink);
}

// A seal on what is done.
void paintDone(Painter &painter, const Rect &area, Colors)
{
    const float side = std::min(area.w, area.h);
    const Vec2 corner = inSquare(area, {-1, -1});
    painter.box({corner.x, corner.y, side, side}, {.radius = 100,
                                                   .fill = {Color::hex(0x58C878), Color::hex(0x2E8F52)},
                                                   .border = 2,
                                                   .rim = Color::hex(0xF3EDDF),
                                                   .shadow = {Theme::Night.withAlpha(0.6f), 4, {0, -1}}});
    for (const auto &[from, to] :
         {std::pair{Vec2{-0.42f, 0.02f}, Vec2{-0.1f, -0.32f}}, {{-0.1f, -0.32f}, {0.44f, 0.32f}}})
        painter.line(inSquare(area, from), inSquare(area, to), side * 0.12f, Snow);
}

#define SIGN(...)                                                                                            \
    [](Painter &painter, const Rect &area, Colors colors) {                                                  \
        paintStrokes(painter, area, colors, {__VA_ARGS__});                                                  \
    }

constexpr Ornament ornaments[] = {
    {"window-framed", paintFramed},
    {"panel", paintPanel},
    {"slot", paintSlot},
    {"quiet", paintQuiet},
    {"tab-next", paintNextTab},
    {"ribbon", paintRibbon},
    {"header", paintHeader},
    {"accent", paintAccent},
    {"plate", paintPlate},
    {"field", paintField},
    {"table", paintTable},
    {"banner", paintBanner},
    {"paper", paintPaper},
    {"awning", paintAwning},
    {"frame", [](Painter &painter, const Rect &area,
                 Colors) { painter.box(area, {.radius = 9, .fill = Unseen, .border = 4, .rim = Brass}); }},
    {"pedestal", paintPedestal},
    {"halo", paintHalo},
    {"divider", paintDivider},
    {"rays", paintRays},
    {"glow", [](Painter &painter, const Rect &area,
                Colors colors) { paintGlow(painter, area, lighter(colors.accent, 0.3f).withAlpha(0.6f)); }},
    {"shade", [](Painter &painter, const Rect &area,
                 Colors) { painter.box(area, {.radius = 12, .fill = Theme::Night.withAlpha(0.62f)}); }},
    {"pill", [](Painter &painter, const Rect &area,
                Colors) { painter.box(area, {.radius = 100, .fill = Color::hex(0x2A1703, 235)}); }},
    {"mark-lock", paintLock},
    {"mark-done", paintDone},
    {"mark-star",
     [](Painter &painter, const Rect &area, Colors) {
         paintStar(painter, area, {Color::hex(0xFFE467), Color::hex(0xF5980F)}, Theme::Ink);
     }},
    {"mark-no-star",
     [](Painter &painter, const Rect &area, Colors colors) {
         const bool isPaper = colors.ground == Ground::Paper;
         paintStar(painter, area, Color::hex(isPaper ? 0xC4A878 : 0x454F73),
                   isPaper ? Color::hex(0x8A6434) : Theme::Night);
     }},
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

/*
 * Changes a text's mesh in up to three passes, each with its own switch. The gradient recolours
 * corners in place, line by line, while outline and shadow put shifted copies in one colour ahead
 * of the corners already there. Each pass works on the result of the one before, so outline and
 * shadow together make ten times the corners.
 */
#include "framework/spare/set_font_color.h"
#include "engine/text/utf8.h"
#include <algorithm>
#include <span>

COMPONENT(SetFontColor)

void SetFontColor::shown()
{
    if (isGradient)
        Ref<Text>(get<Text>())->setCut(false);
}

// The outline's copies follow the gradient, and all of them cast the shadow.
void SetFontColor::change(TextMesh &triangles)
{
    if (isGradient)
        Gradient(triangles);
    if (isOutLine)
        OutLine(triangles);
    if (isShadow)
        Shadow(triangles);
}

static Color mix(Color from, Color to, float part)
{
    // The cast drops the fraction: halfway from 0 to 255 gives 127.
    const auto channel = [part](uint8_t a, uint8_t b) { return uint8_t(lerp(float(a), float(b), part)); };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)};
}

// One line, from its lowest corner to its highest.
static void shade(std::span<TextCorner> line, Color bottom, Color top)
{
    const auto height = [](const TextCorner &corner) { return corner.position.y; };
    // The line must hold a corner, as both iterators are read. Gradient() sees to that, since each
    // run includes the corner it starts from.
    const auto [lowest, highest] = std::ranges::minmax_element(line, {}, height);
    const float low = height(*lowest), all = height(*highest) - low;
    // In a line from 10 to 30, a corner at 15 takes a quarter of the top colour. A line without
    // height gets the bottom colour throughout instead of a division by zero.
    for (TextCorner &corner : line)
        corner.color = mix(bottom, top, all > 0 ? (height(corner) - low) / all : 0);
}

void SetFontColor::Gradient(TextMesh &mesh) const
{
    const std::u32string text = toCodePoints(get<Text>()->text());
    const auto lineOf = [&](const TextCorner &corner) {
        return std::count(text.begin(), text.begin() + std::min(size_t(corner.character), text.size()),
                          U'\n');
    };
    for (auto first = mesh.begin(); first != mesh.end();) {
        const auto line = lineOf(*first);
        const auto end =
            std::find_if(first, mesh.end(), [&](const TextCorner &c) { return lineOf(c) != line; });
        shade({first, end}, bottomColor, topColor);
        first = end;
    }
}

// Copies of all that is there, in one colour, below it.
static void layBelow(TextMesh &mesh, std::initializer_list<Vec2> offsets, Color color)
{
    TextMesh all;
    all.reserve(mesh.size() * (offsets.size() + 1));
    for (const Vec2 offset : offsets)
        for (TextCorner corner : mesh) {
            corner.position += offset;
            corner.color = color;
            all.push_back(corner);
        }
    // The originals go last, so that they are drawn over their copies.
    all.insert(all.end(), mesh.begin(), mesh.end());
    mesh = std::move(all);
}

void SetFontColor::OutLine(TextMesh &mesh) const
{
    const auto [x, y] = outLineDistance;
    // Each distance is used both ways, so its sign makes no difference.
    layBelow(mesh, {{0, y}, {0, -y}, {x, 0}, {-x, 0}}, outLineColor);
}

void SetFontColor::Shadow(TextMesh &mesh) const
{
    layBelow(mesh, {shadowDistance}, shadowColor);
}

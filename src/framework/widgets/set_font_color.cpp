#include "framework/widgets/set_font_color.h"
#include "engine/text/utf8.h"
#include <algorithm>

COMPONENT(SetFontColor)

void SetFontColor::shown()
{
    if (isGradient)
        get<Text>()->setCut(false);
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
    const auto channel = [part](uint8_t a, uint8_t b) { return uint8_t(lerp(float(a), float(b), part)); };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)};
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
        const auto [low, high] = std::minmax_element(
            first, end, [](const TextCorner &a, const TextCorner &b) { return a.position.y < b.position.y; });
        const float bottom = low->position.y, height = high->position.y - bottom;
        for (; first != end; ++first)
            first->color = mix(bottomColor, topColor,
                               height > 0 ? clamp((first->position.y - bottom) / height, 0, 1) : 0);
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
    all.insert(all.end(), mesh.begin(), mesh.end());
    mesh = std::move(all);
}

void SetFontColor::OutLine(TextMesh &mesh) const
{
    const auto [x, y] = outLineDistance;
    layBelow(mesh, {{0, y}, {0, -y}, {x, 0}, {-x, 0}}, outLineColor);
}

void SetFontColor::Shadow(TextMesh &mesh) const
{
    layBelow(mesh, {shadowDistance}, shadowColor);
}

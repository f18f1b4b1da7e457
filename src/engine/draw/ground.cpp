#include "engine/draw/ground.h"
#include "engine/draw/theme.h"
#include <algorithm>

namespace {

struct Surface {
    std::string_view name;
    Ground ground;
};

constexpr Surface surfaces[] = {
    {"window-framed", Ground::Paper}, // a pop-up
    {"window", Ground::Paper},        // a menu that opens above it
    {"panel", Ground::Paper},         // a page in a frame
    {"well", Ground::Paper},          // sunk into a page
    {"plate", Ground::Paper},         // a card that lies on a page
    {"paper", Ground::Paper},         // a letter
    {"button-main", Ground::Paper},   // gold is as bright
    {"field", Ground::Stage},         // of a card, for what is pale
    {"table", Ground::Stage},         // cards lie on it
    {"banner", Ground::Stage},        // a view of the place
    {"header", Ground::Stage},        // the beam above a full window
    {"ribbon", Ground::Stage},        // titles
    {"accent", Ground::Stage},        // the one of several that is open, or is to be taken
    {"button", Ground::Stage},        // in the colour of its place
    {"button-danger", Ground::Stage}, // red
    {"button-next", Ground::Stage},   // in the colour of its place, with a golden edge
    {"track", Ground::Stage},         // of a bar
    {"shade", Ground::Stage},         // words on a picture
    {"pill", Ground::Stage},          // a number on a picture
    {"notice", Ground::Stage},        // above everything
    {"veil", Ground::Stage},          // over what lies behind a window
    {"quality-1", Ground::Stage},     // goods' cells: grey,
    {"quality-2", Ground::Stage},     // green,
    {"quality-3", Ground::Stage},     // blue,
    {"quality-4", Ground::Stage},     // purple,
    {"quality-5", Ground::Stage},     // orange,
    {"quality-6", Ground::Stage},     // red
};

// What the theme's colours are in ink.
constexpr std::pair<Color, Color> inks[] = {
    {Theme::Text, Color::hex(0x4A2B10)},    {Color::hex(0xFFFFFF), Color::hex(0x4A2B10)},
    {Theme::DimText, Color::hex(0x573A17)}, {Theme::Gold, Color::hex(0x7E3406)},
    {Theme::Good, Color::hex(0x0F5524)},    {Theme::Bad, Color::hex(0x9A1A11)},
};

// As the eye weighs them, from 0 to 1.
constexpr float brightness(Color color)
{
    return (float(color.r) * 0.3f + float(color.g) * 0.59f + float(color.b) * 0.11f) / 255;
}

// Any other colour: deep enough to be read. What is pale has little colour to deepen, and turns into ink.
Color deepened(Color color)
{
    constexpr float Readable = 0.27f;
    const float now = brightness(color);
    if (now <= Readable)
        return color;
    const float grey = float(std::min({color.r, color.g, color.b})) / 255;
    const auto channel = [&](uint8_t value) { return uint8_t(float(value) * Readable / now); };
    return Theme::mix({channel(color.r), channel(color.g), channel(color.b), 255}, Theme::Ink, grey);
}

} // namespace

std::optional<Ground> groundOf(std::string_view surface)
{
    const Surface *found = std::ranges::find(surfaces, surface, &Surface::name);
    return found == std::end(surfaces) ? std::nullopt : std::optional(found->ground);
}

Ground groundOf(Color fill)
{
    return brightness(fill) > 0.55f ? Ground::Paper : Ground::Stage;
}

Color inkOn(Ground ground, Color color)
{
    if (ground == Ground::Stage)
        return color;
    const float alpha = float(color.a) / 255;
    for (const auto &[onStage, ink] : inks)
        if (onStage == color.withAlpha(1))
            return ink.withAlpha(alpha);
    return deepened(color).withAlpha(alpha);
}

#include "engine/draw/theme.h"
#include "engine/core/color_names.h"

namespace {

constexpr Color Clear{0, 0, 0, 0};
using Theme::mix;

constexpr Color White = Color::hex(0xFFFFFF), Black = Color::hex(0x000000);

constexpr Color QualityColors[] = {Color::hex(0xB9C2CF), Color::hex(0x63C97A), Color::hex(0x4FA3F2),
                                   Color::hex(0xB374F0), Color::hex(0xF5A13C), Color::hex(0xF0524B)};

constexpr ColorName ThemeColors[] = {
    {"text", Theme::Text},      {"dim", Theme::DimText},      {"gold", Theme::Gold},
    {"good", Theme::Good},      {"bad", Theme::Bad},          {"night", Theme::Night},
    {"ink", Theme::Ink},        {"veil", Theme::Veil},        {"white", White},
    {"clear", Clear},           {"grey", QualityColors[0]},   {"green", QualityColors[1]},
    {"blue", QualityColors[2]}, {"purple", QualityColors[3]}, {"orange", QualityColors[4]},
    {"red", QualityColors[5]},
};
const bool namesColors = (ColorName::all = ThemeColors, true);

struct ButtonColors {
    Color upper, lower, rim, text;
};
constexpr ButtonColors Buttons[] = {
    {{}, {}, {}, Theme::Text}, // wears the accent of its place
    {Color::hex(0xFFDD6B), Color::hex(0xF29D26), Color::hex(0xFFF6CF), Theme::Ink},
    {Color::hex(0xEC6A5C), Color::hex(0xBB3238), Color::hex(0xFFBDB0), Theme::Text},
    {{}, {}, {}, Theme::Text}, // the accent, too
};

}

const BoxLook Theme::Window{18,
                            {Color::hex(0xFBF0D2), Color::hex(0xEAD5A6)},
                            3,
                            {Color::hex(0xF7DC9A), Color::hex(0x9A6C2C)},
                            {Color::hex(0x000000, 190), 34, {0, -10}},
                            Color::hex(0xF2C46D, 46)};
const BoxLook Theme::Well{
    10, {Color::hex(0xD8BC88), Color::hex(0xE6D2A7)}, 1.5f, {Color::hex(0x8F6A38), Color::hex(0xF8EACA)}};
const BoxLook Theme::Track{10,
                           {Color::hex(0x4A3018), Color::hex(0x66472A)},
                           1,
                           {Color::hex(0x1E1006, 200), Color::hex(0xFFE6C0, 90)}};
const BoxLook Theme::Bar{.radius = 8,
                         .fill = {Color::hex(0xFFDD6B), Color::hex(0xE8921F)},
                         .border = 1,
                         .rim = {Color::hex(0xFFF0C4), Color::hex(0xB87A25)},
                         .gloss = Color::hex(0xFFFFFF, 90)};
const BoxLook Theme::Notice{14,
                            {Color::hex(0x10152A, 235), Color::hex(0x0A0E1C, 235)},
                            1,
                            {Color::hex(0xF2C46D, 190), Color::hex(0xF2C46D, 60)},
                            {Color::hex(0x000000, 150), 20, {0, -6}}};
const BoxLook Theme::Chosen{15, Gold.withAlpha(0.1f), 4, {Color::hex(0xFFC21F), Color::hex(0xF07A10)}};
const BoxLook Theme::RedDot{100,
                            {Color::hex(0xFF6B5C), Color::hex(0xD92B2B)},
                            1.5f,
                            Color::hex(0xFFE3DC),
                            {Color::hex(0x000000, 110), 3, {0, -1}}};

Color Theme::qualityColor(Quality quality)
{
    return QualityColors[int(quality)];
}

BoxLook Theme::cell(Quality quality)
{
    const Color color = qualityColor(quality);
    return {12,
            {mix(color, Color::hex(0x141A2B), 0.68f), mix(color, Color::hex(0x0E1220), 0.2f)},
            3,
            {mix(color, White, 0.35f), mix(color, Black, 0.15f)},
            {quality >= Quality::Purple ? color.withAlpha(0.35f) : Color::hex(0x000000, 110), 7, {}},
            Color::hex(0xFFFFFF, 40)};
}

static ButtonColors plainButton(Color accent)
{
    return {mix(accent, Theme::Night, 0.1f), mix(accent, Theme::Night, 0.4f), mix(accent, White, 0.45f),
            Theme::Text};
}

BoxLook Theme::button(ButtonState state, ButtonKind kind, Color accent)
{
    const bool isNext = kind == ButtonKind::Next;
    const ButtonColors colors =
        isNext || kind == ButtonKind::Plain ? plainButton(accent) : Buttons[int(kind)];
    BoxLook look{12,
                 {colors.upper, colors.lower},
                 1.5f,
                 {colors.rim, mix(colors.lower, colors.rim, 0.3f)},
                 {Color::hex(0x000000, 120), 6, {0, -3}}};
    look.gloss = White.withAlpha(0.26f);
    look.lip = mix(colors.lower, Black, 0.42f);
    if (isNext) {
        look.border = 3;
        look.rim = {Color::hex(0xFFDD6B), Color::hex(0xF29D26)};
        look.shadow = {Gold.withAlpha(0.5f), 9, {}};
    }
    switch (state) {
    case ButtonState::Idle:
        break;
    case ButtonState::Hover:
        look.fill = {mix(colors.upper, White, 0.12f), mix(colors.lower, White, 0.12f)};
        break;
    case ButtonState::Pressed:
        look.fill = {mix(colors.lower, Black, 0.25f), mix(colors.upper, Black, 0.12f)};
        look.rim = {mix(colors.lower, Black, 0.5f), colors.rim.withAlpha(0.5f)};
        look.shadow = {Clear, 0, {}};
        break;
    case ButtonState::Focused:
        look.border = 2.5f;
        look.rim = White;
        look.shadow = {Gold.withAlpha(0.55f), 10, {}};
        break;
    case ButtonState::Disabled:
        look.fill = {Color::hex(0x9098AC), Color::hex(0x6A7288)};
        look.rim = Color::hex(0xA9B0C2);
        look.lip = Color::hex(0x3A4155);
        look.shadow = {Clear, 0, {}};
        break;
    }
    return look;
}

Color Theme::buttonText(ButtonState state, ButtonKind kind)
{
    return state == ButtonState::Disabled ? Theme::Night : Buttons[int(kind)].text;
}

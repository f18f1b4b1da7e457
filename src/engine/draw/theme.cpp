#include "engine/draw/theme.h"

namespace {

constexpr Color Clear{0, 0, 0, 0};
using Theme::mix;

constexpr Color White = Color::hex(0xFFFFFF), Black = Color::hex(0x000000);

constexpr Color QualityColors[] = {Color::hex(0xB9C2CF), Color::hex(0x63C97A), Color::hex(0x4FA3F2),
                                   Color::hex(0xB374F0), Color::hex(0xF5A13C), Color::hex(0xF0524B)};

struct ButtonColors {
    Color upper, lower, rim, text;
};
constexpr ButtonColors Buttons[] = {
    {Color::hex(0x3E5078), Color::hex(0x2A3757), Color::hex(0x7D93C4), Theme::Text},
    {Color::hex(0xF3C766), Color::hex(0xC98A2E), Color::hex(0xFFE9B0), Color::hex(0x2E1C05)},
    {Color::hex(0xC4544C), Color::hex(0x8C2F33), Color::hex(0xF29A8C), Theme::Text},
};

}

const BoxLook Theme::Window{18,
                            {Color::hex(0x232C45), Color::hex(0x151B2D)},
                            1.5f,
                            {Color::hex(0x6F7FA8), Color::hex(0x2C3654)},
                            {Color::hex(0x000000, 170), 34, {0, -10}},
                            Color::hex(0xF2C46D, 46)};
const BoxLook Theme::Panel{12,
                           {Color::hex(0x2B3552), Color::hex(0x222B45)},
                           1,
                           {Color::hex(0x47557D), Color::hex(0x2C3757)},
                           {Color::hex(0x000000, 70), 8, {0, -3}}};
const BoxLook Theme::Well{
    10, {Color::hex(0x0C101C), Color::hex(0x131928)}, 1, {Color::hex(0x080B14), Color::hex(0x2B3552)}};
const BoxLook Theme::Bar{
    8, {Color::hex(0xF6D07A), Color::hex(0xD08F30)}, 1, {Color::hex(0xFFF0C4), Color::hex(0xB87A25)}};
const BoxLook Theme::Notice{14,
                            {Color::hex(0x10152A, 235), Color::hex(0x0A0E1C, 235)},
                            1,
                            {Color::hex(0xF2C46D, 190), Color::hex(0xF2C46D, 60)},
                            {Color::hex(0x000000, 150), 20, {0, -6}}};
const BoxLook Theme::Chosen{10, Gold.withAlpha(0.12f), 2, Gold};
const BoxLook Theme::RedDot{100,
                            {Color::hex(0xFF6B5C), Color::hex(0xD92B2B)},
                            1.5f,
                            Color::hex(0xFFE3DC),
                            {Color::hex(0xFF3B30, 120), 6, {}}};

Color Theme::qualityColor(Quality quality)
{
    return QualityColors[int(quality)];
}

BoxLook Theme::cell(Quality quality)
{
    const Color color = qualityColor(quality);
    return {12,
            {mix(color, Color::hex(0x141A2B), 0.72f), mix(color, Color::hex(0x0E1220), 0.45f)},
            2,
            {mix(color, White, 0.35f), mix(color, Black, 0.15f)},
            {quality >= Quality::Purple ? color.withAlpha(0.35f) : Color::hex(0x000000, 110), 9, {}}};
}

BoxLook Theme::button(ButtonState state, ButtonKind kind)
{
    const ButtonColors &colors = Buttons[int(kind)];
    BoxLook look{12,
                 {colors.upper, colors.lower},
                 1.5f,
                 {colors.rim, mix(colors.lower, Black, 0.3f)},
                 {Color::hex(0x000000, 120), 8, {0, -4}}};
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
        look.rim = Gold;
        look.shadow = {Gold.withAlpha(0.55f), 10, {}};
        break;
    case ButtonState::Disabled:
        look.fill = {Color::hex(0x2A3042), Color::hex(0x232838)};
        look.rim = Color::hex(0x3A4155);
        look.shadow = {Clear, 0, {}};
        break;
    }
    return look;
}

Color Theme::buttonText(ButtonState state, ButtonKind kind)
{
    return state == ButtonState::Disabled ? Color::hex(0x6E778C) : Buttons[int(kind)].text;
}

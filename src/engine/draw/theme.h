#pragma once
#include "engine/draw/painter.h"

// The game's look: ink on light paper for what is read, ivory on night blues for what is admired, gold for
// what matters. All that is drawn takes its colours and depths from here.
namespace Theme {

inline constexpr Color Night = Color::hex(0x0B0F1A); // behind everything
inline constexpr Color Text = Color::hex(0xF3EDDF);
inline constexpr Color DimText = Color::hex(0xB0BAD6);
inline constexpr Color Gold = Color::hex(0xF2C46D);
inline constexpr Color Ink = Color::hex(0x3A2105); // on gold
inline constexpr Color Good = Color::hex(0x6FD98B);
inline constexpr Color Bad = Color::hex(0xF0705F);
inline constexpr Color Veil = Color::hex(0x05070D, 175); // over what lies behind a window

// `part` of b, from 0 to 1, and the rest of a.
constexpr Color mix(Color a, Color b, float part)
{
    const auto channel = [part](uint8_t from, uint8_t to) {
        return uint8_t(float(from) + (float(to) - float(from)) * part + 0.5f);
    };
    return {channel(a.r, b.r), channel(a.g, b.g), channel(a.b, b.b), channel(a.a, b.a)};
}

extern const BoxLook Window; // stands above the scene
extern const BoxLook Well;   // sunk in: lists, input fields
extern const BoxLook Track;  // of a bar: dark, since what fills it is bright
extern const BoxLook Bar;    // what fills the track
extern const BoxLook Notice; // a short message over everything
extern const BoxLook Chosen; // lies around one of several
extern const BoxLook RedDot;

// Items and heroes, from the common ones to the best.
enum class Quality { White, Green, Blue, Purple, Orange, Red };
Color qualityColor(Quality quality);
BoxLook cell(Quality quality);

enum class ButtonKind { Plain, Main, Danger, Next };
enum class ButtonState { Idle, Hover, Pressed, Focused, Disabled };
// A plain one wears the place's accent, deep enough to stand back behind a golden one. So does the next one
// to press where nothing is golden, within a golden edge.
BoxLook button(ButtonState state, ButtonKind kind = ButtonKind::Plain, Color accent = Color::hex(0x4A7BF0));
Color buttonText(ButtonState state, ButtonKind kind = ButtonKind::Plain);

}

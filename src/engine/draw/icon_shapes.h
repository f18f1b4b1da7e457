#pragma once
#include <span>
#include <string_view>

enum class Tone { Main, Light, Dark, Steel, Gold, Wood, Paper, Ink, Shine };

// One coloured piece of an icon; the rows of a shape follow each other, the lowest piece first. The outline
// is written in hundredths of the icon's side, +y up: "M x y" starts it, "L x y" is a line, "Q cx cy x y" a
// curve, "O x y r" a circle and "H x y r" a round hole.
struct IconPiece {
    std::string_view shape;
    Tone tone;
    std::string_view outline;
};

std::span<const IconPiece> iconShape(std::string_view word); // empty: no shape has this name

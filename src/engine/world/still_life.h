#pragma once
#include "engine/draw/picture.h"
#include "engine/math/vector.h"
#include <optional>
#include <string_view>

inline constexpr Color IconInk = Color::hex(0x1A1426); // the edge of every icon

// The things of assets/signs, lit from the upper left.
bool hasStillLife(std::string_view name);
// Square. `main` dyes what the thing leaves open, and `turn` is in degrees.
struct StillLife {
    std::string_view name;
    std::optional<Color> main;
    float turn = 0;

    Picture asSign(int pixels) const;                 // to be known when small: with a dark outline
    Picture asThing(int pixels) const;                // as real as the heroes: in their light
    Picture asCarving(int pixels, Color stone) const; // a sign that shines out of a stone
    bool isAloft() const; // it flies, shines or hangs, and so it casts no shadow below it
};

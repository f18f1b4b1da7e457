#pragma once
#include "engine/draw/picture.h"
#include "engine/math/vector.h"
#include <optional>
#include <string_view>

inline constexpr Color IconInk = Color::hex(0x1A1426); // the edge of every icon

// The things of assets/signs as icons show them: lit from the upper left, with a dark outline.
bool hasStillLife(std::string_view name);
// Square. `main` dyes what the thing leaves open, and `turn` is in degrees.
Picture paintStillLife(std::string_view name, std::optional<Color> main, float turn, int pixels);

#pragma once
#include "engine/draw/picture.h"
#include "engine/math/vector.h"
#include <optional>
#include <string_view>

// The things of assets/signs as icons show them: lit from the upper left, with a dark outline.
bool hasStillLife(std::string_view name);
// Square. `main` dyes what the thing leaves open, and `turn` is in degrees.
Picture paintStillLife(std::string_view name, std::optional<Color> main, float turn, int pixels);

#pragma once
#include "engine/math/vector.h"
#include <optional>
#include <string_view>

// What words and signs have to stand out from. What is read lies on paper, what is admired stands on a dark
// stage. Templates name their colours as they are on a stage; on paper each turns into the ink that belongs
// to it, so no window has to say where its texts lie.
enum class Ground : uint8_t { Stage, Paper };

std::optional<Ground> groundOf(std::string_view surface); // none: what lies below it shows through
Ground groundOf(Color fill);
Color inkOn(Ground ground, Color color);

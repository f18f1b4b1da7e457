#pragma once
#include "engine/math/vector.h"
#include <span>
#include <string_view>

// The colours that templates may call by name. The theme gives them.
struct ColorName {
    std::string_view name;
    Color color;

    static inline std::span<const ColorName> all;
};

#pragma once
#include "engine/math/vector.h"
#include <cstdint>

// What patterns are made of that look grown, and not drawn.

inline float smooth(float from, float to, float x)
{
    const float t = clamp((x - from) / (to - from), 0, 1);
    return t * t * (3 - 2 * t);
}

// From 0 to 1, and always the same for a cell.
inline float dice(int x, int y)
{
    uint32_t bits = uint32_t(x) * 374761393 + uint32_t(y) * 668265263;
    bits = (bits ^ bits >> 13) * 1274126177;
    return float(bits >> 8 & 0xFFFF) / 0xFFFF;
}

// Smooth noise that repeats after `period` cells.
inline float noise(float x, float y, int period)
{
    const int left = int(std::floor(x)), low = int(std::floor(y));
    const float tx = smooth(0, 1, x - float(left)), ty = smooth(0, 1, y - float(low));
    const auto corner = [&](int dx, int dy) { return dice((left + dx) % period, (low + dy) % period); };
    const float below = corner(0, 0) + (corner(1, 0) - corner(0, 0)) * tx;
    const float above = corner(0, 1) + (corner(1, 1) - corner(0, 1)) * tx;
    return below + (above - below) * ty;
}

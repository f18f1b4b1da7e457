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
    const int x0 = left % period, x1 = (left + 1) % period, y0 = low % period, y1 = (low + 1) % period;
    const float below = lerp(dice(x0, y0), dice(x1, y0), tx), above = lerp(dice(x0, y1), dice(x1, y1), tx);
    return lerp(below, above, ty);
}

#pragma once
#include "engine/math/vector.h"
#include <cstdint>

// Arithmetic on pixels of the form 0xAARRGGBB, multiplied by their alpha; two channels at a time.

constexpr uint32_t alphaOf(uint32_t pixel)
{
    return pixel >> 24;
}

// `part` counts from 0 to 256.
constexpr uint32_t scaled(uint32_t pixel, uint32_t part)
{
    return ((pixel & 0xFF00FF) * part >> 8 & 0xFF00FF) | ((pixel >> 8 & 0xFF00FF) * part & 0xFF00FF00);
}

constexpr uint32_t over(uint32_t below, uint32_t pixel)
{
    const uint32_t alpha = alphaOf(pixel);
    return pixel + scaled(below, 256 - alpha - (alpha >> 7));
}

// `part` of b, from 0 to 256, and the rest of a. `rounding` from 0 to 255 decides between neighbouring
// values.
constexpr uint32_t mix(uint32_t a, uint32_t b, uint32_t part, uint32_t rounding)
{
    const uint32_t rest = 256 - part, up = rounding * 0x10001;
    return (((a & 0xFF00FF) * rest + (b & 0xFF00FF) * part + up) >> 8 & 0xFF00FF) |
           (((a >> 8 & 0xFF00FF) * rest + (b >> 8 & 0xFF00FF) * part + up) & 0xFF00FF00);
}

constexpr uint32_t toPixel(Color color)
{
    const auto part = [&](uint32_t channel) { return (channel * color.a + 127) / 255; };
    return uint32_t(color.a) << 24 | part(color.r) << 16 | part(color.g) << 8 | part(color.b);
}

#pragma once
#include "engine/world/sight.h"
#include <cstdint>
#include <vector>

// What lies between the four nearest of size * size values that repeat. Places have 8 bits behind the point.
inline uint32_t between(const uint8_t *values, int size, int x, int y)
{
    const int mask = size - 1, left = x >> 8 & mask, right = (left + 1) & mask;
    const uint8_t *low = values + (y >> 8 & mask) * size, *high = values + (((y >> 8) + 1) & mask) * size;
    const int tx = x & 255, ty = y & 255;
    const int below = low[left] * 256 + (low[right] - low[left]) * tx;
    const int above = high[left] * 256 + (high[right] - high[left]) * tx;
    return uint32_t(below * 256 + (above - below) * ty) >> 16;
}

// A pattern that repeats, as brightness from 0 to 255, with smaller versions of itself for what is far away.
class Texture {
public:
    static constexpr int Size = 256; // a power of two
    static const Texture &of(Sight::Pattern pattern);

    // `metres` tells how large a pixel of the picture is there.
    int level(float metres) const;
    // A place on one level, in its values with 8 bits behind the point; and the brightness there.
    Vec2 place(Vec2 metres, int level) const
    {
        return metres * (perMetre * float(256 >> level)) - Vec2{128, 128};
    }
    uint32_t at(int x, int y, int level) const
    {
        return between(levels[size_t(level)].data(), Size >> level, x, y);
    }

private:
    using Brightness = float(float x, float y); // places from 0 to 1
    Texture(float metres, Brightness *brightness);
    float perMetre;
    std::vector<std::vector<uint8_t>> levels;
};

// How much shadow lies on the ground around a place, from 0 to 255.
class ShadowMap {
public:
    static constexpr int Size = 512, PerMetre = 8;

    void clear(Vec2 middle);
    void add(Vec2 a, Vec2 b, float radiusA, float radiusB, float soft);
    void add(const std::vector<Vec2> &corners, float soft); // clockwise, seen from above
    uint32_t at(float x, float z) const;

private:
    template<class Dark> void darken(Vec2 low, Vec2 high, Dark dark);
    Vec2 corner;
    std::vector<uint8_t> cells;
};

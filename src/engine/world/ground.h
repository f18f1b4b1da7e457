#pragma once
#include "engine/world/lanes.h"
#include "engine/world/sight.h"
#include <cstdint>
#include <vector>

// A pattern that repeats, as brightness from 0 to 255, with smaller versions of itself for what is far away.
class SurfaceTexture {
public:
    static constexpr int SizeBits = 9, Size = 1 << SizeBits;
    static const SurfaceTexture &of(Sight::Pattern pattern);

    int level(float metres) const; // that a pixel of the picture covers
    Vec2 place(Vec2 metres, int level) const
    {
        return metres * (perMetre / float(1 << level)) + Vec2{Far, Far};
    }
    Vec2 shift(Vec2 repeats, int level) const // the same for parts of the whole pattern
    {
        return Vec2{std::fmod(repeats.x, 1.f), std::fmod(repeats.y, 1.f)} * float(Size >> level);
    }
    Floats at(Ints x, Ints y, int level) const
    {
        const uint8_t *values = levels[size_t(level)].data();
        const int mask = (Size >> level) - 1;
        const Ints cell = ((y & mask) << (SizeBits - level)) + (x & mask);
        return toFloats(Ints{values[cell[0]], values[cell[1]], values[cell[2]], values[cell[3]]});
    }

private:
    using Brightness = float(float x, float y); // places from 0 to 1
    SurfaceTexture(float metres, Brightness *brightness);
    static constexpr float Far = 1 << 20; // a multiple of the size: places stay above 0
    float perMetre;
    std::vector<std::vector<uint8_t>> levels;
};

// How much of a place is white, from 0 to 1: little snow lies in patches.
float snowAt(Vec2 metres, float snow);

// How much shadow lies on the ground around a place, from 0 to 1.
class ShadowMap {
public:
    static constexpr int Size = 512;

    void clear(Vec2 middle, float cellsPerMetre);
    void add(Vec2 a, Vec2 b, float radiusA, float radiusB, float soft);
    void add(const std::vector<Vec2> &corners, float soft); // clockwise, seen from above
    float at(float x, float z) const;

private:
    template<class Dark> void darken(Vec2 low, Vec2 high, Dark dark);
    Vec2 corner{1e9f, 1e9f}; // out of reach until it has cells
    float perMetre = 1;
    std::vector<uint8_t> cells;
};

inline float ShadowMap::at(float x, float z) const
{
    const float cellX = (x - corner.x) * perMetre - 0.5f, cellZ = (z - corner.y) * perMetre - 0.5f;
    if (!(cellX >= 0 && cellZ >= 0 && cellX < Size - 1 && cellZ < Size - 1))
        return 0;
    const int left = int(cellX), low = int(cellZ);
    const float right = cellX - float(left), high = cellZ - float(low);
    const uint8_t *cell = &cells[size_t(low * Size + left)];
    const float below = float(cell[0]) + float(cell[1] - cell[0]) * right;
    const float above = float(cell[Size]) + float(cell[Size + 1] - cell[Size]) * right;
    return (below + (above - below) * high) / 255;
}

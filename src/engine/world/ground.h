#pragma once
#include "engine/draw/lanes.h"
#include "engine/world/sight.h"
#include <cstdint>
#include <vector>

// A pattern that repeats, as brightness from 0 to 255, with smaller versions of itself for what is far away.
class SurfaceTexture {
public:
    static constexpr int SizeBits = 9, Size = 1 << SizeBits;
    static const SurfaceTexture &of(Sight::Pattern pattern);

    int level(float metres) const; // that a pixel of the picture covers
    float texelsPerMetre(int level) const { return perMetre / float(1 << level); }
    static Vec2 shift(Vec2 repeats) // in texels of the first level, for parts of the whole pattern
    {
        return Vec2{std::fmod(repeats.x, 1.f), std::fmod(repeats.y, 1.f)} * float(Size);
    }
    Floats at(Floats x, Floats y, int level) const
    {
        const int mask = (Size >> level) - 1;
        const Ints cell = ((toInts(y + Far) & mask) << (SizeBits - level)) + (toInts(x + Far) & mask);
        return toFloats(Ints(gather(levels[size_t(level)].data(), cell) & 255));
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

// How much shadow lies on the ground, from 0 to 1, around the place that a sight looks at.
class ShadowMap {
public:
    static constexpr int PixelsApart = 8; // of a row, at which it is asked

    explicit ShadowMap(const Sight &sight);
    static Rect reachOf(const Sight::Shadow &shadow, const Viewpoint &view); // what it may darken
    Floats at(Floats x, Floats z) const;

private:
    static constexpr int Size = 512;
    void addLimb(const Sight::Shadow &shadow);
    void addOutline(const Sight::Shadow &shadow);
    template<class Dark> void darken(const Rect &area, Dark dark);

    float perMetre;
    Vec2 corner;
    std::vector<uint8_t> cells; // none without shadows; those of its rim stay free
};

inline Floats ShadowMap::at(Floats x, Floats z) const
{
    if (cells.empty())
        return Floats{};
    const Floats cellX = held((x - corner.x) * perMetre - 0.5f, 0, Size - 1);
    const Floats cellZ = held((z - corner.y) * perMetre - 0.5f, 0, Size - 1);
    const Ints left = toInts(cellX), low = toInts(cellZ), cell = low * Size + left;
    const Pixels below = gather(cells.data(), cell), above = gather(cells.data() + Size, cell);
    const Floats right = cellX - toFloats(left), high = cellZ - toFloats(low);
    const auto between = [&](Pixels pair) {
        const Floats first = toFloats(Ints(pair & 255));
        return first + (toFloats(Ints(pair >> 8 & 255)) - first) * right;
    };
    return (between(below) + (between(above) - between(below)) * high) * (1.f / 255);
}

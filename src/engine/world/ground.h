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
        const Ints cell = (toInts(y + Far) & mask) * rowLength(level) + (toInts(x + Far) & mask);
        return toFloats(Ints(gather(levels[size_t(level)].data(), cell) & 255));
    }

    // Of a row of pixels that lead evenly over the pattern, in texels of a level.
    class Row {
    public:
        Row(const SurfaceTexture &texture, int level, Vec2 start, Vec2 way)
            : texture(texture), level(level), start(start), way(way), steps(toFloats(Lane) * way.x),
              isStraight(way.y == 0 && way.x >= 0 && way.x < 1.5f)
        {
            if (isStraight)
                texels =
                    &texture.levels[size_t(level)][size_t((int(start.y + Far) & mask()) * rowLength(level))];
            // Asked for together, they come sooner than one by one.
            for (int at = 0; isStraight && at < rowLength(level); at += 64)
                __builtin_prefetch(texels + at);
        }
        Ints at(int x) const // of the pixels from x on, up to 256
        {
            const float place = start.x + float(x) * way.x;
            Ints brightness;
            if (isStraight) {
                const int whole = int(place + Far) - int(Far);
                brightness = pick(texels + (whole & mask()), toInts(steps + (place - float(whole))));
            } else {
                brightness = toInts(texture.at(steps + place, toFloats(Lane + x) * way.y + start.y, level));
            }
            return brightness + (brightness >> 7);
        }

    private:
        int mask() const { return (Size >> level) - 1; }

        const SurfaceTexture &texture;
        int level;
        Vec2 start, way;
        Floats steps;
        bool isStraight;
        const uint8_t *texels = nullptr;
    };

private:
    using Brightness = float(float x, float y); // places from 0 to 1
    SurfaceTexture(float metres, Brightness *brightness);
    static constexpr float Far = 1 << 20; // a multiple of the size: places stay above 0
    // A row goes on with its first texels, so that whoever follows it need not turn at its end.
    static int rowLength(int level) { return (Size >> level) + 2 * Lanes; }

    float perMetre;
    std::vector<std::vector<uint8_t>> levels;
};

// How much of a place is white, from 0 to 1: little snow lies in patches.
float snowAt(Vec2 metres, float snow);

// How much shadow lies on the ground, from 0 to 1, around the place that a sight looks at.
class ShadowMap {
public:
    static constexpr int PixelsApart = 8; // of a row, at which it is asked

    explicit ShadowMap(const Sight &sight);                                  // with those of the kept picture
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

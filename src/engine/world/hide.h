#pragma once
#include "engine/draw/lanes.h"
#include "engine/world/sight.h"
#include <vector>

// Fur, feathers, scales, shell or stone: a square of it that repeats, worked out once, with smaller versions
// of itself for what is far away.
class Hide {
public:
    static const Hide *of(Sight::Stuff stuff); // none for what is smooth

    struct Look {
        Floats aside, down; // how far it leans to either way
        Floats tone;        // above 0: brighter than its colour
    };
    Look at(Floats across, Floats down, int level) const; // in squares, from 0 on
    int level(float squares) const;                       // for a sample that covers so many

private:
    static constexpr int Size = 256;
    struct Point {
        float height, tone;
    };
    using Pattern = Point(float x, float y); // for places from 0 to 1, y downwards
    static Pattern fur, feathers, scales, shell, stone;
    template<Pattern pattern> static const Hide *made(float depth); // once
    Hide(Pattern *pattern, float depth);
    static std::vector<uint32_t> looksOf(const std::vector<Point> &points, float depth);
    static std::vector<uint32_t> halved(const std::vector<uint32_t> &large);

    std::vector<std::vector<uint32_t>> levels; // a byte each for the three of a look
};

// The angle of a place, in whole turns from -0.5 to 0.5.
inline Floats turnOf(Floats x, Floats y)
{
    const Floats across = absolute(x), high = absolute(y);
    const Floats part = smaller(across, high) / (larger(across, high) + 1e-6f), p2 = part * part;
    const Floats eighth = part * (0.1584f + p2 * (p2 * 0.01263f - 0.04595f));
    const Floats quarter = high > across ? 0.25f - eighth : eighth, half = x < 0 ? 0.5f - quarter : quarter;
    return y < 0 ? -half : half;
}

inline Hide::Look Hide::at(Floats across, Floats down, int level) const
{
    const int size = Size >> level;
    const Ints x = toInts(across * float(size)) & (size - 1), y = toInts(down * float(size)) & (size - 1);
    const Pixels found = gather(levels[size_t(level)].data(), y * size + x);
    const auto part = [&](int shift) { return toFloats(Ints(found >> shift & 255)); };
    return {(part(0) - 128) * (1 / 64.f), (part(8) - 128) * (1 / 64.f), (part(16) - 128) * (1 / 160.f)};
}

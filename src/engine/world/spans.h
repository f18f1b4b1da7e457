#pragma once
#include "engine/draw/lanes.h"
#include "engine/world/projection.h"
#include <algorithm>

// The pixels of a row from `first` up to `end`.
struct Span {
    int first, end;

    bool empty() const { return first >= end; }
    Span with(Span other) const // an empty one adds nothing
    {
        if (empty() || other.empty())
            return empty() ? other : *this;
        return {std::min(first, other.first), std::max(end, other.end)};
    }
};

// For the rows of a part of a picture, what of them a shape may fill.
class Spans {
public:
    static constexpr int Rows = 16; // of such a part, at most

    // Where the middles of pixels lie within a flat and convex outline.
    Spans(const PixelBox &part, std::span<const Vec2> outline);

    Span operator[](int row) const { return {first[row], end[row]}; }

private:
    friend class Hull;
    Spans() = default;
    void set(int row, const PixelBox &part, Floats left, Floats right);

    int first[Rows], end[Rows];
};

inline void Spans::set(int row, const PixelBox &part, Floats left, Floats right)
{
    const auto pixel = [&](Floats x) { return toInts(held(x + 0.5f, float(part.left), float(part.right))); };
    store(first + row, pixel(left));
    store(end + row, pixel(right));
}

// Here, since it is asked for in each strip by each light: there its few corners are known.
inline Spans::Spans(const PixelBox &part, std::span<const Vec2> outline)
{
    for (int row = 0; row < Rows; row += Lanes) {
        const Floats middle = toFloats(Lane + (part.top + row)) + 0.5f;
        Floats left = every(1e6f), right = every(-1e6f);
        Vec2 last = outline.empty() ? Vec2{} : outline.back();
        for (const Vec2 corner : outline) {
            // Neighbours share this side: reckoned from the same end, it leaves no gap between them.
            const auto [high, low] = std::minmax(last, corner, [](Vec2 a, Vec2 b) { return a.y < b.y; });
            const float slope = (low.x - high.x) / (low.y - high.y);
            const Floats x = (middle - high.y) * slope + high.x;
            const Ints crosses = (middle >= high.y) & (middle < low.y);
            left = crosses ? smaller(left, x) : left;
            right = crosses ? larger(right, x) : right;
            last = corner;
        }
        set(row, part, left, right);
    }
}

// A polygon of sixteen sides around a round shape in the picture.
class Hull {
public:
    Hull(const Projection &view, const Sight::Limb &limb);
    Hull(const Projection &view, const Sight::Lump &lump);
    Spans within(const PixelBox &part) const;

private:
    static constexpr int Sides = 16;
    Vec2 middle;
    float sides[Sides]; // how far away from the middle they are, the right one first and then the lower ones
};

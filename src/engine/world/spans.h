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

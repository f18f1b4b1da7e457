#include "engine/draw/lanes.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/world/sight.h"
#include <algorithm>

namespace {

// For each pixel of a group: whether its edge is nearly level or nearly upright, and on which side it lies.
struct Edges {
    Ints isLevel, isBefore; // before: above, or to the left
    int width;              // of a row

    template<class Group, class One> Group across(const One *at) const
    {
        return isLevel ? (isBefore ? load<Group>(at - width) : load<Group>(at + width))
                       : (isBefore ? load<Group>(at - 1) : load<Group>(at + 1));
    }
    // The brightness of both sides together, so many pixels further along.
    Ints along(const int32_t *at, int steps) const
    {
        const int32_t *beside = at + steps, *below = at + steps * width;
        const auto pair = [&](const int32_t *one, int other) {
            return load<Ints>(one) + (isBefore ? load<Ints>(one - other) : load<Ints>(one + other));
        };
        return isLevel ? pair(beside, width) : pair(below, 1);
    }
};

Ints magnitude(Ints v)
{
    return v < 0 ? -v : v;
}

// A slanted edge makes steps. Each pixel beside it takes as much of the other side as its distance to the
// step's end tells. Smaller differences than `least` are no edges.
Pixels smoothed(const uint32_t *pixels, const int32_t *bright, int width, int least, Ints counts)
{
    const Pixels own = load<Pixels>(pixels);
    const Ints here = load<Ints>(bright);
    const auto differs = [&](int by) { return magnitude(load<Ints>(bright + by) - here); };
    const Ints left = differs(-1), right = differs(1), above = differs(-width), below = differs(width);
    const Ints aside = left > right ? left : right, over = above > below ? above : below;
    const Ints contrast = over > aside ? over : aside, isEdge = counts & (contrast > least);
    if (!any(isEdge))
        return own;

    const Edges edges{over > aside, over > aside ? above > below : left > right, width};
    const Ints there = edges.across<Ints>(bright);
    const auto follow = [&](int way) {
        constexpr int Farthest = EdgeReach - 2;
        Ints distance{}, end{}, goesOn = isEdge;
        for (int steps = 1; steps <= Farthest && any(goesOn); ++steps) {
            end = goesOn ? edges.along(bright, way * steps) - here - there : end;
            distance -= goesOn;
            goesOn &= magnitude(end) * 2 < contrast;
        }
        return std::pair(distance, end);
    };
    const auto [back, backEnd] = follow(-1);
    const auto [forth, forthEnd] = follow(1);
    const Ints nearer = back < forth ? back : forth, end = back < forth ? backEnd : forthEnd;
    const Ints stepsHither = isEdge & (magnitude(end) * 2 >= contrast) & ((end > 0) == (there > here));
    const Ints length = isEdge ? back + forth : Ints{} + 1;
    const Ints part = 128 - toInts(toFloats(256 * nearer - 128) / toFloats(length));
    return mix(own, edges.across<Pixels>(pixels), stepsHither ? part : Ints{});
}

[[gnu::flatten]] void smoothPart(const Picture &rough, Picture &smooth, const PixelBox &part)
{
    const int width = rough.width();
    const PixelBox read = part.grown(EdgeReach, EdgeReach).cut({0, 0, width, rough.height()});
    thread_local std::vector<int32_t> brightness;
    brightness.resize(std::max(brightness.size(), size_t((read.bottom - read.top) * width)));
    const auto brightAt = [&, all = brightness.data()](int x, int y) {
        return all + (y - read.top) * width + x;
    };
    for (int y = read.top; y < read.bottom; ++y)
        for (int x = read.left & -Lanes; x < read.right; x += Lanes) {
            const Pixels group = load<Pixels>(rough.row(y) + x);
            const Pixels alpha = group >> 24; // or what is dark would have no edge before nothing
            store(brightAt(x, y), (group >> 16 & 255) + (group >> 7 & 510) + (group & 255) + alpha * 2);
        }
    // Along the picture's rim edges stay as they are. A whole screen leaves those between paving stones too.
    const PixelBox inner{EdgeReach, EdgeReach, smooth.width() - EdgeReach, smooth.height() - EdgeReach};
    const int least = width > 1100 ? 140 : 70;
    for (int y = part.top; y < part.bottom; ++y) {
        const uint32_t *from = rough.row(y);
        if (y < inner.top || y >= inner.bottom)
            std::copy(from + part.left, from + part.right, smooth.row(y) + part.left);
        else
            changeRow(smooth.row(y), part.left, part.right, [&](int x, Pixels) {
                const Ints counts = (Lane + x >= inner.left) & (Lane + x < inner.right);
                return smoothed(from + x, brightAt(x, y), width, least, counts);
            });
    }
}

} // namespace

void smoothEdges(const Picture &rough, Picture &smooth, std::span<const PixelBox> parts)
{
    eachPart(parts, [&](const PixelBox &part) { smoothPart(rough, smooth, part); });
}

#include "engine/draw/lanes.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/world/sight.h"
#include <algorithm>

namespace {

// The brightness of twice as many pixels as there are lanes.
typedef int16_t Brights __attribute__((vector_size(Lanes * 4)));
typedef int16_t Half __attribute__((vector_size(Lanes * 2)));

template<class Group> Group half(const Brights &all, int which)
{
    return __builtin_convertvector(load<Half>(reinterpret_cast<const int16_t *>(&all) + which * Lanes),
                                   Group);
}

Brights magnitude(Brights v)
{
    return v < 0 ? -v : v;
}

// For each of so many pixels.
struct Steps {
    Brights part;     // that it takes of the pixel on the other side of its edge, from 0 to 128
    Brights isLevel;  // or nearly so; else the edge is upright
    Brights isBefore; // the other side is above, or to the left
};

// A slanted edge makes steps. Each pixel beside it takes as much of the other side as its distance to the
// step's end tells. Smaller differences than `least` are no edges.
bool findSteps(const int16_t *bright, int width, int least, Steps &steps)
{
    const auto at = [&](int by) { return load<Brights>(bright + by); };
    const Brights here = at(0);
    const auto differs = [&](int by) { return magnitude(at(by) - here); };
    const Brights left = differs(-1), right = differs(1), above = differs(-width), below = differs(width);
    const Brights aside = left > right ? left : right, over = above > below ? above : below;
    const Brights contrast = over > aside ? over : aside, isEdge = contrast > int16_t(least);
    if (!any(Ints(isEdge) != 0))
        return false;

    const Brights isLevel = over > aside, isBefore = isLevel ? above > below : left > right;
    const bool anyLevel = any(Ints(isEdge & isLevel) != 0), anyUpright = any(Ints(isEdge & ~isLevel) != 0);
    // Both sides together, so many pixels further along, for the kinds of edges that there are.
    const auto bothSides = [&](int far) {
        const auto pair = [&](int along, int across) {
            return at(along) + (isBefore ? at(along - across) : at(along + across));
        };
        if (!anyUpright)
            return pair(far, width);
        const Brights upright = pair(far * width, 1);
        return anyLevel ? (isLevel ? pair(far, width) : upright) : upright;
    };
    const Brights both = bothSides(0), there = both - here;
    // Both ways at once, which takes little longer than one of them.
    constexpr int Farthest = EdgeReach - 2;
    Brights back{}, backEnd{}, forth{}, forthEnd{}, goesBack = isEdge, goesForth = isEdge;
    const auto follow = [&](int far, Brights &distance, Brights &end, Brights &goesOn) {
        const Brights further = bothSides(far) - both;
        end = goesOn ? further : end;
        distance -= goesOn;
        goesOn &= magnitude(further) * 2 < contrast;
    };
    for (int far = 1; far <= Farthest && any(Ints(goesBack | goesForth) != 0); ++far) {
        follow(-far, back, backEnd, goesBack);
        follow(far, forth, forthEnd, goesForth);
    }
    const Brights nearer = back < forth ? back : forth, end = back < forth ? backEnd : forthEnd;
    const Brights stepsHither = isEdge & (magnitude(end) * 2 >= contrast) & ((end > 0) == (there > here));
    if (!any(Ints(stepsHither) != 0))
        return false;
    // 128 - (256 * nearer - 128) / (back + forth), of numbers up to 16
    const Brights length = isEdge ? back + forth : 1 - Brights{};
    int16_t parts[2 * Lanes];
    for (const int which : {0, 1}) {
        const Floats part = 128 - (256 * half<Floats>(nearer, which) - 128) / half<Floats>(length, which);
        store(parts + which * Lanes, __builtin_convertvector(toInts(part), Half));
    }
    steps = {stepsHither & load<Brights>(parts), isLevel, isBefore};
    return true;
}

[[gnu::flatten]] void smoothPart(const Picture &rough, Picture &smooth, const PixelBox &part)
{
    const int width = rough.width();
    const PixelBox read = part.grown(EdgeReach, EdgeReach).cut({0, 0, width, rough.height()});
    thread_local std::vector<int16_t> brightness;
    brightness.resize(std::max(brightness.size(), size_t((read.bottom - read.top) * width + 2 * Lanes)));
    int16_t *first = brightness.data() - read.top * width;
    for (int y = read.top; y < read.bottom; ++y)
        for (int x = read.left & -Lanes; x < read.right; x += Lanes) {
            const Pixels group = load<Pixels>(rough.row(y) + x);
            const Pixels alpha = group >> 24; // or what is dark would have no edge before nothing
            const Pixels sum = (group >> 16 & 255) + (group >> 7 & 510) + (group & 255) + alpha * 2;
            store(first + y * width + x, __builtin_convertvector(sum, Half));
        }
    // Along the picture's rim edges stay as they are. A whole screen leaves those between paving stones too.
    const PixelBox inner{EdgeReach, EdgeReach, smooth.width() - EdgeReach, smooth.height() - EdgeReach};
    const int least = width > 1100 ? 120 : 70;
    for (int y = part.top; y < part.bottom; ++y) {
        const uint32_t *from = rough.row(y);
        uint32_t *to = smooth.row(y);
        std::copy(from + part.left, from + part.right, to + part.left);
        if (y < inner.top || y >= inner.bottom)
            continue;
        for (int x = part.left; x < part.right; x += 2 * Lanes) {
            Steps steps;
            if (!findSteps(first + y * width + x, width, least, steps))
                continue;
            for (int which = 0, at = x; which < 2 && at < part.right; ++which, at += Lanes) {
                const Ints counts = (Lane + at >= inner.left) & (Lane + at < inner.right);
                const Ints isLevel = half<Ints>(steps.isLevel, which),
                           isBefore = half<Ints>(steps.isBefore, which);
                const auto pixels = [&](int by) { return load<Pixels>(from + at + by); };
                const Pixels there = isLevel ? (isBefore ? pixels(-width) : pixels(width))
                                             : (isBefore ? pixels(-1) : pixels(1));
                storeFirst(to + at, std::min(Lanes, part.right - at),
                           mix(pixels(0), there, counts & half<Ints>(steps.part, which)));
            }
        }
    }
}

} // namespace

void smoothEdges(const Picture &rough, Picture &smooth, std::span<const PixelBox> parts)
{
    eachPart(parts, true, [&](const PixelBox &part) { smoothPart(rough, smooth, part); });
}

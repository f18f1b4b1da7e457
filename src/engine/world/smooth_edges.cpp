#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include "engine/draw/parallel.h"
#include "engine/draw/lanes.h"
#include "engine/world/sight.h"
#include <algorithm>
#include <bit>

namespace {

// An edge that is nearly level, or nearly upright, makes steps. Each pixel beside it takes as much of the
// other side as its distance to the step's end tells.
uint32_t smoothed(const uint32_t *pixel, const uint16_t *bright, int along, int across)
{
    constexpr int Farthest = 8;
    const int here = bright[0], there = bright[across], contrast = std::abs(there - here);
    int distance[2], ends[2];
    for (const int side : {0, 1}) {
        const int way = side ? along : -along;
        int &steps = distance[side] = 0;
        do {
            const uint16_t *next = bright + way * ++steps;
            ends[side] = next[0] + next[across] - here - there;
        } while (steps < Farthest && std::abs(ends[side]) * 2 < contrast);
    }
    const int nearer = distance[0] < distance[1] ? 0 : 1;
    // Only where the edge steps towards this pixel.
    if (std::abs(ends[nearer]) * 2 < contrast || (ends[nearer] > 0) != (there > here))
        return *pixel;
    const int length = distance[0] + distance[1];
    return mix(*pixel, pixel[across], uint32_t(128 - (256 * distance[nearer] - 128) / length), 128);
}

void findBrightness(const uint32_t *pixels, uint16_t *brightness, int from, int to)
{
    typedef uint16_t OneEach __attribute__((vector_size(Lanes * 2)));
    for (int x = from / Lanes * Lanes; x < to; x += Lanes) {
        const Pixels group = load<Pixels>(pixels + x);
        store(brightness + x,
              __builtin_convertvector((group >> 16 & 255) + (group >> 7 & 510) + (group & 255), OneEach));
    }
}

// Which pixels of two groups differ from a neighbour above or beside them.
Shorts findEdges(const uint16_t *at, int width, uint16_t least)
{
    const Shorts here = load<Shorts>(at), left = load<Shorts>(at - 1), right = load<Shorts>(at + 1);
    const Shorts above = load<Shorts>(at - width), below = load<Shorts>(at + width);
    const auto differs = [&](Shorts other) { return (other > here + least) | (other + least < here); };
    return Shorts(differs(left) | differs(right) | differs(above) | differs(below));
}

uint32_t smoothed(const uint32_t *pixel, const uint16_t *bright, int width)
{
    const int left = std::abs(bright[-1] - bright[0]), right = std::abs(bright[1] - bright[0]);
    const int above = std::abs(bright[-width] - bright[0]), below = std::abs(bright[width] - bright[0]);
    return std::max(above, below) > std::max(left, right)
               ? smoothed(pixel, bright, 1, above > below ? -width : width)
               : smoothed(pixel, bright, width, left > right ? -1 : 1);
}

[[gnu::flatten]] void smoothPart(const Picture &rough, Picture &smooth, const PixelBox &part)
{
    for (int y = part.top; y < part.bottom; ++y)
        std::copy(rough.row(y) + part.left, rough.row(y) + part.right, smooth.row(y) + part.left);
    // Along the picture's rim edges stay as they are.
    const PixelBox inner = part.cut({EdgeReach, EdgeReach, smooth.width() - EdgeReach, smooth.height() - EdgeReach});
    if (inner.empty())
        return;
    const int width = rough.width(), first = inner.top - EdgeReach, end = inner.bottom + EdgeReach;
    thread_local std::vector<uint16_t> brightness;
    brightness.resize(std::max(brightness.size(), size_t((end - first) * width)));
    for (int y = first; y < end; ++y)
        findBrightness(rough.row(y), &brightness[size_t((y - first) * width)], inner.left - EdgeReach,
                       inner.right + EdgeReach);
    // Smaller differences are no edges. A whole screen can't afford those between paving stones.
    const uint16_t least = width > 1100 ? 140 : 70;
    for (int y = inner.top; y < inner.bottom; ++y) {
        const uint16_t *row = &brightness[size_t((y - first) * width)];
        for (int group = inner.left; group < inner.right; group += 2 * Lanes)
            for (uint32_t found = bitsOf(findEdges(row + group, width, least)); found; found &= found - 1)
                if (const int x = group + std::countr_zero(found); x < inner.right)
                    smooth.row(y)[x] = smoothed(rough.row(y) + x, row + x, width);
    }
}

} // namespace

void smoothEdges(const Picture &rough, Picture &smooth, std::span<const PixelBox> parts)
{
    eachPart(parts, [&](const PixelBox &part) { smoothPart(rough, smooth, part); });
}

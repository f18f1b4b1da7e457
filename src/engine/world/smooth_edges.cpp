#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include "engine/world/bands.h"
#include "engine/world/lanes.h"
#include "engine/world/sight.h"
#include <algorithm>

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

constexpr int Margin = 10; // of the picture, where edges stay as they are

void findBrightness(const uint32_t *pixels, uint16_t *brightness, size_t count)
{
    typedef uint16_t FourShorts __attribute__((vector_size(8)));
    for (size_t i = 0; i < count; i += 4) {
        const Pixels four = load<Pixels>(pixels + i);
        store(brightness + i,
              __builtin_convertvector((four >> 16 & 255) + (four >> 7 & 510) + (four & 255), FourShorts));
    }
}

// Which of eight pixels differ from a neighbour above or beside them.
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

ALSO_FOR_NEWER_PROCESSORS
void smoothBand(const Picture &rough, Picture &smooth, int top, int bottom)
{
    const int width = rough.width(), height = rough.height();
    const int first = std::max(top - Margin, 0), last = std::min(bottom + Margin, height);
    // Smaller differences are no edges. A whole screen can't afford those between paving stones.
    const uint16_t least = width > 1100 ? 140 : 70;
    thread_local std::vector<uint16_t> brightness;
    brightness.resize(size_t((last - first) * width));
    findBrightness(rough.row(first), brightness.data(), brightness.size());
    for (int y = top; y < bottom; ++y) {
        const uint32_t *from = rough.row(y);
        uint32_t *to = smooth.row(y);
        std::copy_n(from, smooth.width(), to);
        if (y < Margin || y >= height - Margin)
            continue;
        const uint16_t *row = brightness.data() + (y - first) * width;
        for (int group = Margin; group + 8 <= smooth.width() - Margin; group += 8) {
            const Shorts found = findEdges(row + group, width, least);
            if (!any(Ints(found) != 0))
                continue;
            for (int x = group; x < group + 8; ++x)
                if (found[x - group])
                    to[x] = smoothed(from + x, row + x, width);
        }
    }
}

} // namespace

void smoothEdges(const Picture &rough, Picture &smooth)
{
    eachBand(0, rough.height(), [&](int top, int bottom) { smoothBand(rough, smooth, top, bottom); });
}

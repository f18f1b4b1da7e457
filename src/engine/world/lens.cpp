#include "engine/world/lens.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include <algorithm>

namespace {

// A mean of pixels whose weights add up to 256, two channels at a time.
struct MeanPixel {
    uint32_t even = 0x800080, odd = 0x800080;

    void add(uint32_t pixel, uint32_t weight)
    {
        even += (pixel & 0xFF00FF) * weight;
        odd += (pixel >> 8 & 0xFF00FF) * weight;
    }
    uint32_t pixel() const { return (even >> 8 & 0xFF00FF) | (odd & 0xFF00FF00); }
};

// One of the pixels that a blur mixes: for each column and each row, the one that it is taken from.
struct Tap {
    std::vector<int> columns, rows;
    float weight;
};

} // namespace

static std::vector<int> tapped(int size, float scale, float shift)
{
    std::vector<int> from;
    for (int i = 0; i < size; ++i)
        from.push_back(int(clamp((float(i) + 0.5f) * scale + shift, 0, float(size - 1))));
    return from;
}

static Picture blurred(const Picture &sharp, const std::vector<Tap> &taps)
{
    float total = 0;
    for (const Tap &tap : taps)
        total += tap.weight;
    Picture made(sharp.width(), sharp.height());
    eachBand(made.width(), made.height(), [&](int top, int bottom) {
        for (int y = top; y < bottom; ++y) {
            std::vector<MeanPixel> means(size_t(made.width()));
            float sum = 0;
            uint32_t given = 0; // rounded as a sum, so that nothing gets darker or brighter
            for (const Tap &tap : taps) {
                const uint32_t weight = uint32_t((sum += tap.weight) / total * 256 + 0.5f) - given;
                given += weight;
                const uint32_t *from = sharp.row(tap.rows[size_t(y)]);
                for (size_t x = 0; x < means.size(); ++x)
                    means[x].add(from[tap.columns[x]], weight);
            }
            std::ranges::transform(means, made.row(y), &MeanPixel::pixel);
        }
    });
    return made;
}

static Picture resized(const Picture &from, int width, int height)
{
    struct Between {
        int first, second;
        uint32_t part;
    };
    const auto between = [](int at, int size, int fromSize) {
        const float place =
            clamp((float(at) + 0.5f) * float(fromSize) / float(size) - 0.5f, 0, float(fromSize - 1));
        return Between{int(place), std::min(int(place) + 1, fromSize - 1), uint32_t(place * 256) & 255};
    };
    Picture made(width, height);
    eachBand(width, height, [&](int top, int bottom) {
        for (int y = top; y < bottom; ++y) {
            const auto [above, below, down] = between(y, height, from.height());
            const uint32_t *upper = from.row(above), *lower = from.row(below);
            for (int x = 0; x < width; ++x) {
                const auto [left, right, across] = between(x, width, from.width());
                made.row(y)[x] = mix(mix(upper[left], upper[right], across, 128),
                                     mix(lower[left], lower[right], across, 128), down, 128);
            }
        }
    });
    return made;
}

static Picture pulled(const Picture &sharp, const Lens &lens)
{
    const int width = sharp.width(), height = sharp.height(), samples = std::min(lens.samples, 64);
    const Vec2 middle{lens.middle.x * float(width), (1 - lens.middle.y) * float(height)};
    std::vector<Tap> taps;
    for (int i = 0; i < samples; ++i) {
        const float way = lens.pull * float(i) / float(samples - 1);
        taps.push_back({tapped(width, 1 - way, middle.x * way), tapped(height, 1 - way, middle.y * way), 1});
    }
    return blurred(sharp, taps);
}

// On a small copy, so that it looks and costs the same on every screen; first sideways, then up and down.
static Picture softened(const Picture &sharp, float softness)
{
    constexpr int Height = 512;
    const int width = std::clamp(sharp.width() * Height / sharp.height(), 1, 4 * Height);
    Picture small = resized(sharp, width, Height);
    const float spread = std::min(softness * 2, 16.f);
    for (const Vec2 way : {Vec2{1, 0}, Vec2{0, 1}}) {
        std::vector<Tap> taps;
        for (float reach = std::ceil(spread * 2.5f), at = -reach; at <= reach; ++at)
            taps.push_back({tapped(small.width(), 1, way.x * at), tapped(Height, 1, way.y * at),
                            std::exp(-at / spread * at / spread / 2)});
        small = blurred(small, taps);
    }
    return resized(small, sharp.width(), sharp.height());
}

void Lens::apply(Picture &picture, int left, int top, int width, int height) const
{
    if (isClear() || width <= 0 || height <= 0)
        return;
    Picture part(width, height);
    for (int y = 0; y < height; ++y)
        std::copy_n(picture.row(top + y) + left, width, part.row(y));
    if (pulls())
        part = pulled(part, *this);
    if (softness > 0)
        part = softened(part, softness);
    for (int y = 0; y < height; ++y)
        std::copy_n(part.row(y), width, picture.row(top + y) + left);
}

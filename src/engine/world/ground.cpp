#include "engine/world/ground.h"
#include "engine/world/bands.h"
#include <algorithm>

static float smooth(float from, float to, float x)
{
    const float t = clamp((x - from) / (to - from), 0, 1);
    return t * t * (3 - 2 * t);
}

// --- Patterns

static float dice(int x, int y)
{
    uint32_t bits = uint32_t(x) * 374761393 + uint32_t(y) * 668265263;
    bits = (bits ^ bits >> 13) * 1274126177;
    return float(bits >> 8 & 0xFFFF) / 0xFFFF;
}

// Smooth noise that repeats after `period` cells.
static float noise(float x, float y, int period)
{
    const int left = int(std::floor(x)), low = int(std::floor(y));
    const float tx = smooth(0, 1, x - float(left)), ty = smooth(0, 1, y - float(low));
    const auto corner = [&](int dx, int dy) { return dice((left + dx) % period, (low + dy) % period); };
    const float below = corner(0, 0) + (corner(1, 0) - corner(0, 0)) * tx;
    const float above = corner(0, 1) + (corner(1, 1) - corner(0, 1)) * tx;
    return below + (above - below) * ty;
}

// Stones with a groove around each: x and y count stones.
static float stones(float x, float y, float width, float height)
{
    const float inX = (x - std::floor(x)) * width, inY = (y - std::floor(y)) * height;
    const float edge = std::min({inX, width - inX, inY, height - inY});
    const float tone = 0.86f + 0.13f * dice(int(x), int(y));
    return tone * (0.72f + 0.28f * smooth(0.015f, 0.07f, edge));
}

// Rows of stones, each shifted by half a stone. The numbers count stones along and up; the pattern repeats.
static float rows(float x, float y, int along, int up, float width, float height)
{
    const float row = std::floor(y * float(up)), shift = int(row) % 2 ? 0.5f : 0;
    return stones(std::fmod(x * float(along) + shift, float(along)), y * float(up), width, height);
}

static float slabs(float x, float y)
{
    return rows(x, y, 4, 6, 2, 1.33f) * (0.93f + 0.07f * noise(x * 64, y * 64, 64)) *
           (0.88f + 0.12f * noise(x * 6, y * 6, 6));
}

static float bricks(float x, float y)
{
    return rows(x, y, 4, 8, 1, 0.5f) * (0.9f + 0.1f * noise(x * 32, y * 32, 32));
}

static float waves(float x, float y)
{
    const float swell = noise(x * 8, y * 8, 8) * 0.7f + noise(x * 20, y * 20, 20) * 0.3f;
    return 0.74f + 0.1f * swell + 0.16f * smooth(0.07f, 0, std::abs(swell - 0.5f));
}

// Grass, moss or sand: soft patches with a fine grain.
static float turf(float x, float y)
{
    const float patches = noise(x * 5, y * 5, 5) * 0.65f + noise(x * 14, y * 14, 14) * 0.35f;
    return 0.82f + 0.07f * smooth(0.4f, 0.46f, patches) + 0.05f * smooth(0.58f, 0.63f, patches) +
           0.06f * noise(x * 110, y * 110, 110);
}

float snowAt(Vec2 metres, float snow)
{
    const Vec2 coarse = metres * 0.5f, fine = metres * 1.7f;
    const float drift = noise(coarse.x, coarse.y, 256) * 0.7f + noise(fine.x, fine.y, 256) * 0.3f;
    return smooth(0, 0.2f, snow * 1.2f - drift) * (0.97f - 0.12f * drift);
}

const SurfaceTexture &SurfaceTexture::of(Sight::Pattern pattern)
{
    if (pattern == Sight::Pattern::Waves) { // few scenes have them
        static const SurfaceTexture water(8, waves);
        return water;
    }
    if (pattern == Sight::Pattern::Turf) {
        static const SurfaceTexture grass(48, turf);
        return grass;
    }
    static const SurfaceTexture all[] = {{8, [](float, float) { return 1.f; }}, {8, slabs}, {4, bricks}};
    return all[int(pattern)];
}

SurfaceTexture::SurfaceTexture(float metres, Brightness *brightness) : perMetre(Size / metres), levels(1)
{
    levels[0].resize(size_t(Size) * Size);
    eachBand(0, Size, [&](int top, int bottom) {
        for (int y = top; y < bottom; ++y)
            for (int x = 0; x < Size; ++x)
                levels[0][size_t(y * Size + x)] =
                    uint8_t(255 * brightness((float(x) + 0.5f) / Size, (float(y) + 0.5f) / Size));
    });
    for (int size = Size / 2; size >= 4; size /= 2) {
        const auto &large = levels.back();
        std::vector<uint8_t> half;
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const uint8_t *from = &large[size_t(y * 4 * size + x * 2)];
                half.push_back(uint8_t((from[0] + from[1] + from[2 * size] + from[2 * size + 1] + 2) / 4));
            }
        levels.push_back(std::move(half));
    }
}

int SurfaceTexture::level(float metres) const
{
    int level = 0;
    for (float texels = metres * perMetre; texels > 1.2f && level + 1 < int(levels.size()); texels /= 2)
        ++level;
    return level;
}

// --- Shadows

void ShadowMap::clear(Vec2 middle, float cellsPerMetre)
{
    perMetre = cellsPerMetre;
    // In whole cells, or the shadows would flicker while the camera moves.
    corner = {std::floor(middle.x * perMetre) / perMetre - Size / perMetre / 2,
              std::floor(middle.y * perMetre) / perMetre - Size / perMetre / 2};
    cells.assign(size_t(Size) * Size, 0);
}

template<class Dark> void ShadowMap::darken(Vec2 low, Vec2 high, Dark dark)
{
    const auto cell = [&](float x) { return int(clamp(x * perMetre, 1, Size - 1)); }; // its rim stays free
    for (int y = cell(low.y - corner.y), bottom = cell(high.y - corner.y + 1.f / perMetre); y < bottom; ++y)
        for (int x = cell(low.x - corner.x), right = cell(high.x - corner.x + 1.f / perMetre); x < right;
             ++x) {
            const Vec2 point{corner.x + (float(x) + 0.5f) / perMetre,
                             corner.y + (float(y) + 0.5f) / perMetre};
            uint8_t &now = cells[size_t(y * Size + x)];
            now = std::max(now, uint8_t(255 * dark(point)));
        }
}

void ShadowMap::add(Vec2 a, Vec2 b, float radiusA, float radiusB, float soft)
{
    soft = std::max(soft, 1 / perMetre);
    const float reach = std::max(radiusA, radiusB) + soft;
    const Vec2 along = b - a;
    const float squared = std::max(along.x * along.x + along.y * along.y, 1e-6f);
    darken({std::min(a.x, b.x) - reach, std::min(a.y, b.y) - reach},
           {std::max(a.x, b.x) + reach, std::max(a.y, b.y) + reach}, [&](Vec2 point) {
               const Vec2 from = point - a;
               const float t = clamp((from.x * along.x + from.y * along.y) / squared, 0, 1);
               const float radius = radiusA + (radiusB - radiusA) * t;
               return 1 - smooth(radius - soft, radius + soft, (from - along * t).length());
           });
}

void ShadowMap::add(const std::vector<Vec2> &corners, float soft)
{
    soft = std::max(soft, 1 / perMetre);
    Vec2 low = corners[0], high = corners[0];
    for (const Vec2 &corner : corners) {
        low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
        high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
    }
    struct Side {
        Vec2 out;
        float at;
    };
    std::vector<Side> sides;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 a = corners[i], along = corners[(i + 1) % corners.size()] - a;
        const Vec2 out = Vec2{-along.y, along.x} / std::max(along.length(), 1e-6f);
        sides.push_back({out, out.x * a.x + out.y * a.y});
    }
    darken({low.x - soft, low.y - soft}, {high.x + soft, high.y + soft}, [&](Vec2 point) {
        float outside = -100;
        for (const Side &side : sides)
            outside = std::max(outside, side.out.x * point.x + side.out.y * point.y - side.at);
        return 1 - smooth(-soft, soft, outside);
    });
}

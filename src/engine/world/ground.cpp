#include "engine/world/ground.h"
#include "engine/draw/parallel.h"
#include "engine/world/kept_picture.h"
#include "engine/world/noise.h"
#include <algorithm>

// --- Patterns

// Stones with a groove around each: x and y count stones.
static float stones(float x, float y, float width, float height)
{
    const float inX = (x - std::floor(x)) * width, inY = (y - std::floor(y)) * height;
    const float edge = std::min({inX, width - inX, inY, height - inY});
    const float tone = 0.82f + 0.17f * dice(int(x), int(y));
    return tone * (0.72f + 0.28f * smooth(0.015f, 0.07f, edge));
}

// Rows of stones, each shifted by half a stone. The numbers count stones along and up; the pattern repeats.
static float rows(float x, float y, int along, int up, float width, float height)
{
    const float row = std::floor(y * float(up)), shift = int(row) % 2 ? 0.5f : 0;
    return stones(std::fmod(x * float(along) + shift, float(along)), y * float(up), width, height);
}

// Worn smooth and pale where many have walked.
static float slabs(float x, float y)
{
    const float worn =
        smooth(0.42f, 0.62f, noise(x * 3 + 1, y * 3 + 1, 3) * 0.8f + noise(x * 12, y * 12, 12) * 0.2f);
    const float stones = rows(x, y, 4, 6, 2, 1.33f);
    return (stones + (0.97f - stones) * 0.45f * worn) * (0.93f + 0.07f * noise(x * 64, y * 64, 64)) *
           (0.8f + 0.2f * std::max(worn, noise(x * 6, y * 6, 6)));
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
    return 0.75f + 0.1f * smooth(0.38f, 0.48f, patches) + 0.08f * smooth(0.56f, 0.64f, patches) +
           0.07f * noise(x * 110, y * 110, 110);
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
    eachBand(Size, Size, [&](int top, int bottom) {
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
    for (size_t level = 0; level < levels.size(); ++level) {
        const size_t size = Size >> level, length = size_t(rowLength(int(level)));
        std::vector<uint8_t> rows(size * length + 3); // they are read four at a time
        for (size_t i = 0; i < size * length; ++i)
            rows[i] = levels[level][i / length * size + i % length % size];
        levels[level] = std::move(rows);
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

// To the place that the camera looks at, or as far ahead as the map reaches.
static float distanceToGround(const Viewpoint &view)
{
    const Vec3 ahead = view.eye.rotation * Vec3::Forward;
    const float farthest = ahead.y < -0.3f ? 300 : 40; // a level camera sees what is near the largest
    return ahead.y < -0.01f ? std::min(view.eye.position.y / -ahead.y, farthest) : 25;
}

// From afar the map must cover more.
static float cellsPerMetre(const Viewpoint &view)
{
    const float distance = distanceToGround(view);
    return distance > 120 ? 1 : distance > 40 ? 2.5f : 8;
}

static float softnessOf(const Sight::Shadow &shadow, float cellsPerMetre)
{
    return std::max(shadow.corners.empty() ? 0.12f : 0.25f, 1 / cellsPerMetre);
}

static Rect areaOf(const Sight::Shadow &shadow, float margin)
{
    const Vec2 ends[] = {shadow.a, shadow.b};
    const std::span<const Vec2> points = shadow.corners.empty() ? ends : std::span(shadow.corners);
    const auto [left, right] = std::ranges::minmax(points, {}, &Vec2::x);
    const auto [low, high] = std::ranges::minmax(points, {}, &Vec2::y);
    margin += std::max(shadow.radiusA, shadow.radiusB);
    return {left.x - margin, low.y - margin, right.x - left.x + 2 * margin, high.y - low.y + 2 * margin};
}

Rect ShadowMap::reachOf(const Sight::Shadow &shadow, const Viewpoint &view)
{
    const float perMetre = cellsPerMetre(view);
    return areaOf(shadow, softnessOf(shadow, perMetre) + 1.5f / perMetre); // a cell shows beyond itself
}

ShadowMap::ShadowMap(const Sight &sight) : perMetre(cellsPerMetre(sight))
{
    if (sight.kept)
        *this = sight.kept->shadows;
    if (sight.shadows.empty())
        return;
    const Vec3 middle = sight.eye.position + sight.eye.rotation * Vec3::Forward * distanceToGround(sight);
    // In whole cells, or the shadows would flicker while the camera moves.
    corner = Vec2{std::floor(middle.x * perMetre) - Size / 2, std::floor(middle.z * perMetre) - Size / 2} /
             perMetre;
    cells.resize(size_t(Size) * (Size + 2)); // reading goes beyond the last row
    for (const Sight::Shadow &shadow : sight.shadows)
        shadow.corners.empty() ? addLimb(shadow) : addOutline(shadow);
}

template<class Dark> void ShadowMap::darken(const Rect &area, Dark dark)
{
    typedef uint8_t Cells __attribute__((vector_size(Lanes)));
    const auto cell = [&](float x) { return int(clamp(x * perMetre, 1, Size - 1)); };
    const float metres = 1 / perMetre;
    const int left = cell(area.x - corner.x), right = cell(area.right() - corner.x + metres);
    for (int y = cell(area.y - corner.y), end = cell(area.top() - corner.y + metres); y < end; ++y)
        for (int x = left; x < right; x += Lanes) {
            const Floats part =
                dark((toFloats(Lane + x) + 0.5f) * metres + corner.x, (float(y) + 0.5f) * metres + corner.y);
            const Cells fresh = __builtin_convertvector(toInts(part * 255) & (Lane + x < right), Cells);
            const Cells before = load<Cells>(&cells[size_t(y * Size + x)]);
            store(&cells[size_t(y * Size + x)], fresh > before ? fresh : before);
        }
}

// For places that lie so far outside of a shadow's edge.
static Floats darkness(Floats outside, float soft)
{
    return eased(held(0.5f - outside * (0.5f / soft), 0, 1));
}

[[gnu::flatten]] void ShadowMap::addLimb(const Sight::Shadow &shadow)
{
    const float soft = softnessOf(shadow, perMetre);
    const Vec2 along = shadow.b - shadow.a,
               toPart = along / std::max(along.x * along.x + along.y * along.y, 1e-6f);
    darken(areaOf(shadow, soft), [&](Floats x, float z) {
        x -= shadow.a.x, z -= shadow.a.y;
        const Floats part = held(x * toPart.x + z * toPart.y, 0, 1);
        const Floats dx = x - part * along.x, dz = z - part * along.y;
        return darkness(root(dx * dx + dz * dz) - (part * (shadow.radiusB - shadow.radiusA) + shadow.radiusA),
                        soft);
    });
}

// Its corners go clockwise, seen from above.
[[gnu::flatten]] void ShadowMap::addOutline(const Sight::Shadow &shadow)
{
    struct Side {
        Vec2 out;
        float at;
    };
    const std::vector<Vec2> &corners = shadow.corners;
    std::vector<Side> sides;
    sides.reserve(corners.size());
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 a = corners[i], along = corners[(i + 1) % corners.size()] - a;
        const Vec2 out = Vec2{-along.y, along.x} / std::max(along.length(), 1e-6f);
        sides.push_back({out, out.x * a.x + out.y * a.y});
    }
    const float soft = softnessOf(shadow, perMetre);
    darken(areaOf(shadow, soft), [&](Floats x, float z) {
        Floats outside = every(-100.f);
        for (const Side &side : sides)
            outside = larger(outside, x * side.out.x + (z * side.out.y - side.at));
        return darkness(outside, soft);
    });
}

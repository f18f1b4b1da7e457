#include "engine/world/sight.h"
#include "engine/draw/picture.h"
#include "engine/draw/pixels.h"
#include "engine/world/bands.h"
#include "engine/world/ground.h"
#include <algorithm>
#include <limits>

namespace {

constexpr uint32_t Opaque = 0xFF000000;

struct Bounds {
    int left, top, right, bottom;
};

// A colour as it looks in the sun and in the shade.
struct Tones {
    uint32_t sunny, shady;
};

uint32_t blend(uint32_t a, uint32_t b, uint32_t part)
{
    return mix(a, b, part, 128);
}

uint32_t times(Color a, Color b, float factor = 1)
{
    const auto part = [&](int x, int y) { return uint8_t(clamp(float(x * y) / 255 * factor, 0, 255)); };
    return toPixel({part(a.r, b.r), part(a.g, b.g), part(a.b, b.b)});
}

// Surfaces that are partly gone leave out pixels in an even pattern, so that nothing has to be sorted.
bool isGone(const Sight::Surface &surface, int x, int y)
{
    static constexpr int order[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    return surface.color.a < 255 && order[y & 3][x & 3] * 16 + 8 > surface.color.a;
}

// The part of a sight that all its bands have in common.
class Painting {
public:
    Painting(const Sight &sight, Picture &picture);
    void paint(int top, int bottom, std::vector<float> &depths) const;

private:
    struct Band {
        int top, bottom;
        std::vector<float> &depths;
    };
    Vec2 ray(int x, int y) const // one unit ahead
    {
        return {(float(x - sight.left) + 0.5f) * step.x - sight.halfSize.x,
                sight.halfSize.y - (float(y - sight.top) + 0.5f) * step.y};
    }
    Vec2 toPixel(Vec3 seen) const
    {
        return {float(sight.left) + (seen.x / seen.z + sight.halfSize.x) / step.x,
                float(sight.top) + (sight.halfSize.y - seen.y / seen.z) / step.y};
    }
    Bounds around(const Sight::Limb &limb) const;
    Bounds around(const Sight::Streak &streak) const;
    Bounds cut(const Bounds &bounds, const Band &band) const;
    float *depthRow(const Band &band, int y) const
    {
        return band.depths.data() + size_t((y - band.top) * sight.width) - sight.left;
    }
    Vec3 ahead(int x, int y) const // the same with its depth
    {
        const Vec2 d = ray(x, y);
        return {d.x, d.y, 1};
    }
    uint32_t fogAt(float depth) const { return uint32_t(std::min(depth * depth * fog, 0.85f) * 256); }
    uint32_t inFog(uint32_t pixel, float depth) const { return blend(pixel, horizon, fogAt(depth)); }
    Tones tones(const Sight::Surface &surface) const;

    void castShadows();
    void paintLimb(const Sight::Limb &limb, const Bounds &bounds, const Band &band) const;
    void paintFace(const Sight::Face &face, const Band &band) const;
    void paintSky(const Band &band) const;
    void paintMark(const Sight::Mark &mark, const Band &band) const;
    void paintStreak(const Sight::Streak &streak, const Bounds &bounds, const Band &band) const;

    const Sight &sight;
    Picture &picture;
    Vec2 step;      // from pixel to pixel, one unit ahead
    Vec3 toSun, up; // as the camera sees them
    uint32_t horizon;
    float fog;
    ShadowMap shadows;
    std::vector<std::pair<Bounds, const Sight::Limb *>> limbs; // the near ones first: they hide the others
    std::vector<std::pair<Bounds, const Sight::Streak *>> streaks; // the far ones first
};

Painting::Painting(const Sight &sight, Picture &picture)
    : sight(sight), picture(picture),
      step(sight.halfSize.x * 2 / float(sight.width), sight.halfSize.y * 2 / float(sight.height)),
      toSun(sight.eye.rotation.inverse() * sight.toSun), up(sight.eye.rotation.inverse() * Vec3::Up),
      horizon(::toPixel(sight.horizon)), fog(0.8f / (sight.fog * sight.fog))
{
    castShadows();
    for (const auto &limb : sight.limbs)
        if (std::min(limb.a.z - limb.radiusA, limb.b.z - limb.radiusB) > sight.nearest)
            limbs.emplace_back(around(limb), &limb);
    for (const auto &streak : sight.streaks)
        if (std::min(streak.a.z, streak.b.z) > sight.nearest)
            streaks.emplace_back(around(streak), &streak);
    std::stable_sort(limbs.begin(), limbs.end(),
                     [](const auto &a, const auto &b) { return a.second->a.z < b.second->a.z; });
    std::stable_sort(streaks.begin(), streaks.end(),
                     [](const auto &a, const auto &b) { return a.second->a.z > b.second->a.z; });
}

void Painting::castShadows()
{
    if (sight.shadows.empty())
        return;
    // Around the place that the camera looks at, or as far ahead as the map reaches.
    const Vec3 ahead = sight.eye.rotation * Vec3::Forward;
    const float toGround = ahead.y < -0.01f ? std::min(sight.eye.position.y / -ahead.y, 40.f) : 25;
    const Vec3 middle = sight.eye.position + ahead * toGround;
    shadows.clear({middle.x, middle.z});
    for (const auto &shadow : sight.shadows) {
        if (shadow.corners.empty())
            shadows.add(shadow.a, shadow.b, shadow.radiusA, shadow.radiusB, 0.12f);
        else
            shadows.add(shadow.corners, 0.25f);
    }
}

// --- Where a shape lies in the picture

// The outermost rays that touch a ball, along one axis of the picture.
std::pair<float, float> edges(float aside, float ahead, float radius)
{
    const float squared = ahead * ahead - radius * radius,
                root = radius * std::sqrt(std::max(aside * aside + squared, 0.f));
    return {(aside * ahead - root) / squared, (aside * ahead + root) / squared};
}

Bounds Painting::around(const Sight::Limb &limb) const
{
    const auto [leftA, rightA] = edges(limb.a.x, limb.a.z, limb.radiusA);
    const auto [leftB, rightB] = edges(limb.b.x, limb.b.z, limb.radiusB);
    const auto [lowA, highA] = edges(limb.a.y, limb.a.z, limb.radiusA);
    const auto [lowB, highB] = edges(limb.b.y, limb.b.z, limb.radiusB);
    const Vec2 first = toPixel({std::min(leftA, leftB), std::max(highA, highB), 1});
    const Vec2 last = toPixel({std::max(rightA, rightB), std::min(lowA, lowB), 1});
    return {int(clamp(first.x, -1e6f, 1e6f)), int(clamp(first.y, -1e6f, 1e6f)),
            int(clamp(last.x, -1e6f, 1e6f)) + 1, int(clamp(last.y, -1e6f, 1e6f)) + 1};
}

Bounds Painting::around(const Sight::Streak &streak) const
{
    const Vec2 a = toPixel(streak.a), b = toPixel(streak.b);
    const float reach = std::max(streak.widthA / streak.a.z, streak.widthB / streak.b.z) / step.x;
    return {int(std::min(a.x, b.x) - reach), int(std::min(a.y, b.y) - reach),
            int(std::max(a.x, b.x) + reach) + 1, int(std::max(a.y, b.y) + reach) + 1};
}

Bounds Painting::cut(const Bounds &bounds, const Band &band) const
{
    return {std::max(bounds.left, sight.left), std::max(bounds.top, band.top),
            std::min(bounds.right, sight.left + sight.width), std::min(bounds.bottom, band.bottom)};
}

// --- Surfaces

Tones Painting::tones(const Sight::Surface &surface) const
{
    const uint32_t own = ::toPixel(surface.color.withAlpha(1));
    const uint32_t glow = uint32_t(clamp(surface.glow, 0, 1) * 256);
    return {blend(times(surface.color, sight.sun), own, glow),
            blend(times(surface.color, sight.shade), own, glow)};
}

void Painting::paintLimb(const Sight::Limb &limb, const Bounds &bounds, const Band &band) const
{
    const Bounds part = cut(bounds, band);
    if (part.top >= part.bottom || part.left >= part.right)
        return;
    const Tones tones = this->tones(limb.surface);
    const uint32_t rim = ::toPixel(sight.sun);
    const float rimPart = 110 * (1 - clamp(limb.surface.glow, 0, 1));
    const Vec3 a = limb.a, along = limb.b - limb.a;
    const float thinner = limb.radiusA - limb.radiusB, length2 = along.squared();
    const float body = length2 - thinner * thinner; // 0 or less: one ball hides the other
    const float onAxis = -dot(along, a), a2 = a.squared(), radius = limb.radiusA;
    const float k0 = body * a2 - onAxis * onAxis + onAxis * thinner * radius * 2 - length2 * radius * radius;
    const bool isBall = body <= 1e-8f;
    const Vec3 big = thinner >= 0 ? limb.a : limb.b;
    const float bigRadius = std::max(limb.radiusA, limb.radiusB);

    for (int y = part.top; y < part.bottom; ++y) {
        uint32_t *pixels = picture.row(y);
        float *depths = depthRow(band, y);
        Vec3 d{ray(part.left, y)};
        d.z = 1;
        for (int x = part.left; x < part.right; ++x, d.x += step.x) {
            // Where the ray enters the tapered body; beyond its ends, where it enters the ball there.
            const float d2 = d.squared();
            float t = 0;
            Vec3 normal, center = big;
            float ball = bigRadius;
            if (!isBall) {
                const float da = -dot(d, a), dAlong = dot(along, d);
                const float k2 = body * d2 - dAlong * dAlong;
                const float k1 = body * da - onAxis * dAlong + dAlong * thinner * radius;
                const float h = k1 * k1 - k0 * k2;
                if (h < 0)
                    continue;
                t = (-std::sqrt(h) - k1) / k2;
                const float place = onAxis - radius * thinner + t * dAlong;
                if (place > 0 && place < body) {
                    normal = (d * t - a) * body - along * place;
                    ball = 0;
                } else {
                    center = place <= 0 ? limb.a : limb.b;
                    ball = place <= 0 ? limb.radiusA : limb.radiusB;
                }
            }
            if (ball > 0) {
                const float toward = dot(d, center),
                            h = toward * toward - d2 * (center.squared() - ball * ball);
                if (h < 0)
                    continue;
                t = (toward - std::sqrt(h)) / d2;
                normal = d * t - center;
            }
            if (t >= depths[x] || isGone(limb.surface, x, y))
                continue;
            depths[x] = t;

            const float scale = 1 / std::sqrt(normal.squared());
            const float light = clamp(dot(normal, toSun) * scale * 1.6f + 0.25f, 0, 1);
            const float sky = dot(normal, up) * scale * 0.18f + 0.82f;
            const float facing = 1 + dot(normal, d) * scale / std::sqrt(d2); // 0 ahead, 1 at the edge
            uint32_t pixel = blend(tones.shady, tones.sunny, uint32_t(light * 256));
            pixel = scaled(pixel, uint32_t(sky * 256)) | Opaque;
            pixel = blend(pixel, rim, uint32_t(facing * facing * facing * rimPart * (0.3f + light)));
            if (limb.surface.shine > 0) {
                const float glint = clamp(dot(normal, normalized(toSun - d)) * scale, 0, 1);
                const float g2 = glint * glint, g8 = g2 * g2 * g2 * g2;
                pixel = blend(pixel, 0xFFFFFFFF, uint32_t(g8 * g8 * limb.surface.shine * 200));
            }
            pixels[x] = inFog(pixel, t);
        }
    }
}

// What lies behind the nearest plane is cut off, since it has no place in the picture.
std::vector<Vec3> cutOff(const std::vector<Vec3> &corners, float nearest)
{
    std::vector<Vec3> kept;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec3 a = corners[i], b = corners[(i + 1) % corners.size()];
        if (a.z >= nearest)
            kept.push_back(a);
        if ((a.z >= nearest) != (b.z >= nearest))
            kept.push_back(a + (b - a) * ((nearest - a.z) / (b.z - a.z)));
    }
    return kept;
}

// The pixels of a row that lie within a convex outline.
std::pair<int, int> within(const std::vector<Vec2> &outline, int y, int left, int right)
{
    float first = 1e9f, last = -1e9f;
    const float middle = float(y) + 0.5f;
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vec2 a = outline[i], b = outline[(i + 1) % outline.size()];
        if ((a.y <= middle) == (b.y <= middle))
            continue;
        const float x = a.x + (b.x - a.x) * ((middle - a.y) / (b.y - a.y));
        first = std::min(first, x), last = std::max(last, x);
    }
    return {int(clamp(std::ceil(first - 0.5f), float(left), float(right))),
            int(clamp(std::ceil(last - 0.5f), float(left), float(right)))};
}

// A pixel's four channels with 16 bits each, so that one multiplication takes them all.
constexpr uint64_t Channels = 0xFF00FF00FF00FF;

uint64_t spread(uint32_t pixel)
{
    const uint64_t pairs = (pixel | uint64_t(pixel) << 16) & 0xFFFF0000FFFF;
    return (pairs | pairs << 8) & Channels;
}
uint32_t gathered(uint64_t channels)
{
    const uint64_t pairs = channels | channels >> 8;
    return uint32_t((pairs & 0xFFFF) | (pairs >> 16 & 0xFFFF0000));
}

// What a face is like at one place of a row.
struct Sample {
    float depth;
    Vec2 place; // on the texture
    uint64_t light, fog;
};

void fill(const Sample &from, const Sample &to, int count, const Texture &texture, int level,
          uint32_t *pixels, float *depths)
{
    const float part = 1 / float(count);
    const float deeper = (to.depth - from.depth) * part;
    const int right = int((to.place.x - from.place.x) * part), up = int((to.place.y - from.place.y) * part);
    const uint32_t further = 256 / uint32_t(count);
    float depth = from.depth;
    int x = int(from.place.x), y = int(from.place.y);
    uint32_t way = 0;
    for (int i = 0; i < count; ++i, depth += deeper, x += right, y += up, way += further) {
        if (depth >= depths[i])
            continue;
        depths[i] = depth;
        const uint64_t light = (from.light * (256 - way) + to.light * way) >> 8 & Channels;
        pixels[i] = gathered((light * texture.at(x, y, level) + (from.fog << 8)) >> 8 & Channels) | Opaque;
    }
}

void Painting::paintFace(const Sight::Face &face, const Band &band) const
{
    const std::vector<Vec3> corners = cutOff(face.corners, sight.nearest);
    const Quat turn = sight.eye.rotation;
    const Vec3 normal = turn.inverse() * face.normal;
    if (corners.size() < 3 || dot(normal, corners[0]) >= 0) // seen from behind
        return;
    std::vector<Vec2> outline;
    for (const Vec3 corner : corners)
        outline.push_back(toPixel(corner));
    const float plane = dot(normal, corners[0]);
    const Tones tones = this->tones(face.surface);
    const float light = clamp(dot(face.normal, sight.toSun) * 1.3f + 0.1f, 0, 1);
    const uint32_t sunny = blend(tones.shady, tones.sunny, uint32_t(light * 256));
    const Texture &texture = Texture::of(face.pattern);
    const Vec2 origin{dot(face.right, sight.eye.position), dot(face.up, sight.eye.position)};

    for (int y = band.top; y < band.bottom; ++y) {
        const auto [left, right] = within(outline, y, sight.left, sight.left + sight.width);
        if (left >= right)
            continue;
        const int level = texture.level(plane / dot(normal, ahead(left, y)) * step.x * 1.3f);
        const auto sampleAt = [&](int x) {
            const Vec3 d = ahead(x, y);
            const float depth = plane / dot(normal, d);
            const Vec3 inWorld = turn * d;
            const Vec2 place = origin + Vec2{dot(face.right, inWorld), dot(face.up, inWorld)} * depth;
            uint32_t pixel = sunny;
            if (face.isGround)
                pixel = blend(sunny, tones.shady, shadows.at(place.x, place.y));
            else if (place.y - face.foot < 1) // it is darker where walls meet the ground
                pixel = scaled(pixel, uint32_t(200 + 56 * std::max(place.y - face.foot, 0.f)));
            const uint32_t fogged = fogAt(depth);
            return Sample{depth, texture.place(place, level), spread(scaled(pixel, 256 - fogged)),
                          spread(scaled(horizon, fogged))};
        };
        // All but the pattern changes slowly: it is worked out for every eighth pixel.
        Sample next = sampleAt(left);
        for (int x = left; x < right; x += 8) {
            const Sample from = next;
            const int count = std::min(8, right - x);
            next = sampleAt(x + count);
            fill(from, next, count, texture, level, picture.row(y) + x, depthRow(band, y) + x);
        }
    }
}

void Painting::paintSky(const Band &band) const
{
    const uint32_t zenith = ::toPixel(sight.zenith), sun = ::toPixel(sight.sun),
                   plain = ::toPixel(sight.background);
    for (int y = band.top; y < band.bottom; ++y) {
        uint32_t *pixels = picture.row(y);
        const float *depths = depthRow(band, y);
        for (int x = sight.left; x < sight.left + sight.width; ++x) {
            if (depths[x] < std::numeric_limits<float>::max())
                continue;
            if (!sight.hasSky) {
                pixels[x] = plain;
                continue;
            }
            const Vec2 d = ray(x, y);
            const Vec3 direction = normalized({d.x, d.y, 1});
            const float height = clamp(dot(direction, up) * 1.8f, 0, 1),
                        glow = clamp(dot(direction, toSun), 0, 1);
            const float g4 = glow * glow * glow * glow;
            const uint32_t rounding =
                uint32_t((x * 5 + y * 11) & 15) * 16; // or the wide gradient shows steps
            pixels[x] = mix(horizon, zenith, uint32_t(height * (2 - height) * 256), rounding);
            pixels[x] = mix(pixels[x], sun, uint32_t(g4 * g4 * 150), rounding);
        }
    }
}

// --- Lights

void Painting::paintMark(const Sight::Mark &mark, const Band &band) const
{
    const Vec3 seen = sight.eye.rotation.inverse() * (mark.center - sight.eye.position);
    if (seen.z - mark.radius < sight.nearest)
        return;
    const Bounds part = cut(around(Sight::Limb{seen, seen, mark.radius, mark.radius, {}}), band);
    const uint32_t color = ::toPixel(mark.color.withAlpha(1));
    const Vec3 acrossX = sight.eye.rotation * Vec3(step.x, 0, 0);
    const float below = mark.center.y - sight.eye.position.y;
    for (int y = part.top; y < part.bottom; ++y) {
        uint32_t *pixels = picture.row(y);
        const float *depths = depthRow(band, y);
        const Vec2 start = ray(part.left, y);
        Vec3 d = sight.eye.rotation * Vec3(start.x, start.y, 1);
        for (int x = part.left; x < part.right; ++x, d += acrossX) {
            const float t = below / d.y;
            if (!(t > 0) || std::abs(t - depths[x]) > 0.02f * t + 0.05f) // only on the ground itself
                continue;
            const float dx = sight.eye.position.x + d.x * t - mark.center.x;
            const float dz = sight.eye.position.z + d.z * t - mark.center.z;
            const float out = std::sqrt(dx * dx + dz * dz) / mark.radius,
                        soft = 2 * t * step.x / mark.radius + 0.02f;
            if (out >= 1)
                continue;
            float strength = std::min((1 - out) / soft, 1.f);
            if (mark.isRing)
                strength *= std::max(0.3f * clamp((mark.filled - out) / soft, 0, 1),
                                     clamp((out - 0.88f) / soft, 0, 1));
            pixels[x] = blend(pixels[x], color, uint32_t(strength * float(mark.color.a)));
        }
    }
}

void Painting::paintStreak(const Sight::Streak &streak, const Bounds &bounds, const Band &band) const
{
    const Bounds part = cut(bounds, band);
    const Vec2 a = toPixel(streak.a), along = toPixel(streak.b) - a;
    const float squared = std::max(along.x * along.x + along.y * along.y, 1e-6f);
    const float widthA = std::max(streak.widthA / streak.a.z / step.x, 1.f);
    const float widthB = std::max(streak.widthB / streak.b.z / step.x, 0.5f);
    const uint32_t colorA = ::toPixel(streak.colorA.withAlpha(1)),
                   colorB = ::toPixel(streak.colorB.withAlpha(1));
    for (int y = part.top; y < part.bottom; ++y) {
        uint32_t *pixels = picture.row(y);
        const float *depths = depthRow(band, y);
        for (int x = part.left; x < part.right; ++x) {
            const Vec2 from{float(x) + 0.5f - a.x, float(y) + 0.5f - a.y};
            const float t = clamp((from.x * along.x + from.y * along.y) / squared, 0, 1);
            const float dx = from.x - along.x * t, dy = from.y - along.y * t,
                        width = widthA + (widthB - widthA) * t;
            const float out2 = (dx * dx + dy * dy) / (width * width);
            if (out2 >= 1 || streak.a.z + (streak.b.z - streak.a.z) * t > depths[x])
                continue;
            const float near = (1 - out2) * (1 - out2);
            const float alpha = near * (float(streak.colorA.a) * (1 - t) + float(streak.colorB.a) * t);
            const uint32_t color = blend(colorA, colorB, uint32_t(t * 256));
            const uint32_t hot = blend(color, 0xFFFFFFFF, uint32_t(near * near * near * 230));
            pixels[x] = blend(pixels[x], hot, uint32_t(std::min(alpha * 1.4f, 256.f)));
        }
    }
}

void Painting::paint(int top, int bottom, std::vector<float> &depths) const
{
    depths.assign(size_t((bottom - top) * sight.width), std::numeric_limits<float>::max());
    const Band band{top, bottom, depths};
    for (const auto &[bounds, limb] : limbs)
        paintLimb(*limb, bounds, band);
    for (const auto &face : sight.faces)
        paintFace(face, band);
    if (!sight.keepsPicture)
        paintSky(band);
    for (const auto &mark : sight.marks)
        paintMark(mark, band);
    for (const auto &[bounds, streak] : streaks)
        paintStreak(*streak, bounds, band);
}

} // namespace

void paintSight(const Sight &sight, Picture &picture)
{
    const Painting painting(sight, picture);
    eachBand(sight.top, sight.top + sight.height, [&](int top, int bottom) {
        thread_local std::vector<float> depths;
        painting.paint(top, bottom, depths);
    });
}

// --- Edges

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
    return blend(*pixel, pixel[across], uint32_t(128 - (256 * distance[nearer] - 128) / length));
}

} // namespace

void smoothEdges(const Picture &rough, Picture &smooth)
{
    constexpr int Margin = 9, Least = 80; // smaller differences are no edges
    const int width = rough.width(), height = rough.height();
    eachBand(0, height, [&](int top, int bottom) {
        const int first = std::max(top - Margin, 0), last = std::min(bottom + Margin, height);
        thread_local std::vector<uint16_t> brightness;
        brightness.resize(size_t((last - first) * width));
        const uint32_t *pixels = rough.row(first);
        for (size_t i = 0; i < brightness.size(); ++i)
            brightness[i] = uint16_t((pixels[i] >> 16 & 255) + (pixels[i] >> 7 & 510) + (pixels[i] & 255));

        for (int y = top; y < bottom; ++y) {
            const uint32_t *from = rough.row(y);
            uint32_t *to = smooth.row(y);
            std::copy_n(from, width, to);
            if (y < Margin || y >= height - Margin)
                continue;
            const uint16_t *row = brightness.data() + (y - first) * width;
            for (int x = Margin; x < width - Margin; ++x) {
                const uint16_t *at = row + x;
                const int left = std::abs(at[-1] - at[0]), right = std::abs(at[1] - at[0]);
                const int above = std::abs(at[-width] - at[0]), below = std::abs(at[width] - at[0]);
                const int level = std::max(above, below), upright = std::max(left, right);
                if (std::max(level, upright) < Least)
                    continue;
                to[x] = level > upright ? smoothed(from + x, at, 1, above > below ? -width : width)
                                        : smoothed(from + x, at, width, left > right ? -1 : 1);
            }
        }
    });
}

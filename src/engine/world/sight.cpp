#include "engine/world/sight.h"
#include "engine/draw/picture.h"
#include "engine/world/bands.h"
#include "engine/world/ground.h"
#include "engine/world/lump_shape.h"
#include <algorithm>
#include <limits>

namespace {

struct Bounds {
    int left, top, right, bottom;
};

// A colour as it looks in the sun and in the shade.
struct Tones {
    Vec3 sunny, shady;
};

// A face as it lies in the picture.
struct Outline {
    const Sight::Face *face;
    std::vector<Vec2> corners;
    int top, bottom;
    Vec3 normal;
    float plane;            // how far ahead along its normal
    bool isChanged = false; // by snow, or by a pattern that is tiled or moved
};

// What a face is like at one place of a row.
struct Sample {
    float depth;
    Vec2 place;      // on the texture
    Vec3 light, fog; // the pattern darkens the first only, so snow belongs to the second
};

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
    // Four pixels of a row; those that do not count are left as they are.
    struct Four {
        uint32_t *pixels;
        float *depths;
        Vec3s ray; // with a depth of 1
        Ints counts;

        void paint(Ints where, Vec3s rgb) const
        {
            store(pixels, where ? toPixels(rgb) : load<Pixels>(pixels));
        }
        void paint(Ints where, Vec3s rgb, Floats depth) const
        {
            paint(where, rgb);
            store(depths, where ? depth : load<Floats>(depths));
        }
    };
    template<class Run> void eachFour(const Band &band, int y, int left, int right, Run run) const;
    template<class Run> void eachFour(const Band &band, const Bounds &bounds, Run run) const;

    float *depthRow(const Band &band, int y) const
    {
        return band.depths.data() + size_t(y - band.top) * size_t(picture.width());
    }
    Vec3 ray(float x, float y) const
    {
        return {(x - float(sight.left) + 0.5f) * step.x - sight.halfSize.x,
                sight.halfSize.y - (y - float(sight.top) + 0.5f) * step.y, 1};
    }
    Vec2 toPixel(Vec3 seen) const
    {
        return {float(sight.left) + (seen.x / seen.z + sight.halfSize.x) / step.x,
                float(sight.top) + (sight.halfSize.y - seen.y / seen.z) / step.y};
    }
    Bounds around(const Sight::Limb &limb) const;
    Bounds around(const Sight::Lump &lump) const;
    Bounds around(const Sight::Streak &streak) const;
    Tones tones(const Sight::Surface &surface) const;
    Vec3s inFog(Vec3s rgb, Floats depth) const
    {
        return mixed(rgb, every(horizon), held(depth * depth * fog, 0, MostFog));
    }

    void castShadows();
    template<class Shape> void paintRound(const Shape &shape, const Sight::Surface &surface,
                                          const Bounds &bounds, const Band &band) const;
    template<bool isChanged> void paintFace(const Outline &outline, const Band &band) const;
    void addFace(const Sight::Face &face);
    void paintSky(const Band &band) const;
    void paintMark(const Sight::Mark &mark, const Band &band) const;
    void paintStreak(const Sight::Streak &streak, const Bounds &bounds, const Band &band) const;

    static constexpr float MostFog = 0.85f;
    static constexpr Color Snow = Color::hex(0xEEF6FF);
    const Sight &sight;
    Picture &picture;
    Vec2 step;      // from pixel to pixel, one unit ahead
    Vec3 toSun, up; // as the camera sees them
    Vec3 horizon, sun;
    Tones snow;
    float fog;
    ShadowMap shadows;
    std::vector<std::pair<Bounds, const Sight::Limb *>> limbs; // the near ones first: they hide the others
    std::vector<std::pair<Bounds, const Sight::Lump *>> lumps; // likewise
    std::vector<std::pair<Bounds, const Sight::Streak *>> streaks; // the far ones first
    std::vector<Outline> faces;                                    // the ground last, since most hide it
};

Painting::Painting(const Sight &sight, Picture &picture)
    : sight(sight), picture(picture),
      step(sight.halfSize.x * 2 / float(sight.width), sight.halfSize.y * 2 / float(sight.height)),
      toSun(sight.eye.rotation.inverse() * sight.toSun), up(sight.eye.rotation.inverse() * Vec3::Up),
      horizon(toRgb(sight.horizon)), sun(toRgb(sight.sun)), fog(0.8f / (sight.fog * sight.fog))
{
    snow = tones({Snow, 0.45f});
    castShadows();
    for (const auto &limb : sight.limbs)
        if (std::min(limb.a.z - limb.radiusA, limb.b.z - limb.radiusB) > sight.nearest)
            limbs.emplace_back(around(limb), &limb);
    for (const auto &lump : sight.lumps)
        if (lump.center.z - reachOf(lump, Vec3::Forward) > sight.nearest)
            lumps.emplace_back(around(lump), &lump);
    for (const auto &streak : sight.streaks)
        if (std::min(streak.a.z, streak.b.z) > sight.nearest)
            streaks.emplace_back(around(streak), &streak);
    for (const auto &face : sight.faces)
        addFace(face);
    std::stable_sort(faces.begin(), faces.end(), [](const Outline &a, const Outline &b) {
        return a.face->isGround != b.face->isGround ? b.face->isGround : a.plane > b.plane;
    });
    std::stable_sort(limbs.begin(), limbs.end(),
                     [](const auto &a, const auto &b) { return a.second->a.z < b.second->a.z; });
    std::stable_sort(lumps.begin(), lumps.end(),
                     [](const auto &a, const auto &b) { return a.second->center.z < b.second->center.z; });
    std::stable_sort(streaks.begin(), streaks.end(),
                     [](const auto &a, const auto &b) { return a.second->a.z > b.second->a.z; });
}

void Painting::castShadows()
{
    if (sight.shadows.empty())
        return;
    // Around the place that the camera looks at, or as far ahead as the map reaches.
    const Vec3 ahead = sight.eye.rotation * Vec3::Forward;
    const float farthest = ahead.y < -0.3f ? 300 : 40; // a level camera sees what is near the largest
    const float toGround = ahead.y < -0.01f ? std::min(sight.eye.position.y / -ahead.y, farthest) : 25;
    const Vec3 middle = sight.eye.position + ahead * toGround;
    const float cellsPerMetre = toGround > 120 ? 1 : toGround > 40 ? 2.5f : 8; // from afar it must cover more
    shadows.clear({middle.x, middle.z}, cellsPerMetre);
    for (const auto &shadow : sight.shadows) {
        if (shadow.corners.empty())
            shadows.add(shadow.a, shadow.b, shadow.radiusA, shadow.radiusB, 0.12f);
        else
            shadows.add(shadow.corners, 0.25f);
    }
}

template<class Run> void Painting::eachFour(const Band &band, int y, int left, int right, Run run) const
{
    left = std::max(left, sight.left), right = std::min(right, sight.left + sight.width);
    const int first = left & ~3;
    float *depths = depthRow(band, y);
    const Vec3 start = ray(float(first), float(y));
    Vec3s d = every(start);
    d.x += toFloats(Lane) * step.x;
    for (int x = first; x < right; x += 4, d.x += step.x * 4)
        run(x, Four{picture.row(y) + x, depths + x, d, (Lane + x >= left) & (Lane + x < right)});
}

template<class Run> void Painting::eachFour(const Band &band, const Bounds &bounds, Run run) const
{
    for (int y = std::max(bounds.top, band.top); y < std::min(bounds.bottom, band.bottom); ++y)
        eachFour(band, y, bounds.left, bounds.right, [&](int x, const Four &four) { run(x, y, four); });
}

// --- Where a shape lies in the picture

// The outermost rays that touch a ball, along one axis of the picture.
std::pair<float, float> edges(float aside, float ahead, float radius)
{
    const float squared = ahead * ahead - radius * radius;
    const float width = radius * std::sqrt(std::max(aside * aside + squared, 0.f));
    return {(aside * ahead - width) / squared, (aside * ahead + width) / squared};
}

Bounds Painting::around(const Sight::Limb &limb) const
{
    const auto [leftA, rightA] = edges(limb.a.x, limb.a.z, limb.radiusA);
    const auto [leftB, rightB] = edges(limb.b.x, limb.b.z, limb.radiusB);
    const auto [lowA, highA] = edges(limb.a.y, limb.a.z, limb.radiusA);
    const auto [lowB, highB] = edges(limb.b.y, limb.b.z, limb.radiusB);
    const Vec2 first = toPixel({std::min(leftA, leftB), std::max(highA, highB), 1});
    const Vec2 last = toPixel({std::max(rightA, rightB), std::min(lowA, lowB), 1});
    const auto whole = [](float x) { return int(clamp(x, -1e6f, 1e6f)); };
    return {whole(first.x), whole(first.y), whole(last.x) + 1, whole(last.y) + 1};
}

Bounds Painting::around(const Sight::Lump &lump) const
{
    const auto reach = [&](Vec3 way) { return reachOf(lump, way); };
    // Across the ray to its middle, and as large as that looks at its nearest.
    const Vec3 at = lump.center;
    const Vec2 middle = toPixel(at);
    const Vec2 half = Vec2{reach({1, 0, -at.x / at.z}) / step.x, reach({0, 1, -at.y / at.z}) / step.y} /
                      (at.z - reach(Vec3::Forward));
    const auto whole = [](float x) { return int(clamp(x, -1e6f, 1e6f)); };
    return {whole(middle.x - half.x), whole(middle.y - half.y), whole(middle.x + half.x) + 1,
            whole(middle.y + half.y) + 1};
}

Bounds Painting::around(const Sight::Streak &streak) const
{
    const Vec2 a = toPixel(streak.a), b = toPixel(streak.b);
    const float reach = std::max(streak.widthA / streak.a.z, streak.widthB / streak.b.z) / step.x + 1;
    const auto whole = [](float x) { return int(clamp(x, -1e6f, 1e6f)); };
    return {whole(std::min(a.x, b.x) - reach), whole(std::min(a.y, b.y) - reach),
            whole(std::max(a.x, b.x) + reach) + 1, whole(std::max(a.y, b.y) + reach) + 1};
}

// --- Surfaces

Tones Painting::tones(const Sight::Surface &surface) const
{
    const Vec3 own = toRgb(surface.color);
    const auto in = [&](Color light) {
        return lerp(own * toRgb(light) / 255, own, clamp(surface.glow, 0, 1));
    };
    return {in(sight.sun), in(sight.shade)};
}

// Surfaces that are partly gone leave out pixels in an even pattern, so that nothing has to be sorted.
Ints isThere(const Sight::Surface &surface, int y)
{
    static constexpr Ints order[] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
    return order[y & 3] * 16 + 8 <= int(surface.color.a);
}

template<class Shape> void Painting::paintRound(const Shape &shape, const Sight::Surface &surface,
                                                const Bounds &bounds, const Band &band) const
{
    const Tones tones = this->tones(surface);
    const float lit = 1 - clamp(surface.glow, 0, 1), rim = 0.43f * lit, dim = 0.18f * lit * lit;
    // Shapes are small enough to be lit as if all of one were seen from the same side.
    const Vec3 view =
        normalized(ray(float(bounds.left + bounds.right) / 2, float(bounds.top + bounds.bottom) / 2));
    const Vec3 between = normalized(toSun - view);
    const float nearest = shape.nearest();
    eachFour(band, bounds, [&](int, int y, const Four &four) {
        if (!any(load<Floats>(four.depths) > nearest))
            return;
        const auto hit = shape.meet(four.ray);
        const Ints seen =
            hit.found & four.counts & (hit.depth < load<Floats>(four.depths)) & isThere(surface, y);
        if (!any(seen))
            return;
        const Floats scale = 1 / root(dot(hit.normal, hit.normal));
        const Floats light = held(dot(hit.normal, toSun) * scale * 1.6f + 0.25f, 0, 1);
        const Floats sky = dot(hit.normal, up) * scale * dim + (1 - dim);
        const Floats edge = held(1 + dot(hit.normal, view) * scale, 0, 1); // 0 in the middle
        Vec3s rgb = mixed(every(tones.shady), every(tones.sunny), light) * sky;
        if (surface.snow > 0)
            rgb = mixed(rgb, mixed(every(snow.shady), every(snow.sunny), light),
                        held((dot(hit.normal, up) * scale + surface.snow - 1) * 6, 0, 1));
        if (surface.edge.a)
            rgb = mixed(rgb, every(toRgb(surface.edge)), held(edge * edge * edge * 1.3f, 0, 0.8f));
        else
            rgb = mixed(rgb, every(sun), edge * edge * edge * (light + 0.3f) * rim);
        if (surface.shine > 0) {
            const Floats glint = held(dot(hit.normal, between) * scale, 0, 1);
            const Floats g2 = glint * glint, g8 = g2 * g2 * g2 * g2;
            rgb = mixed(rgb, every({255, 255, 255}), g8 * g8 * (surface.shine * 0.8f));
        }
        four.paint(seen, inFog(rgb, hit.depth), hit.depth);
    });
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

// The pixels of a row from one sample to the next.
template<bool maySnow> void fill(const Sample &from, const Sample &to, int start, int stop, Ints there,
                                 const SurfaceTexture &texture, int level, uint32_t *pixels, float *depths)
{
    const float part = 1 / float(stop - start);
    const Sample step{(to.depth - from.depth) * part, (to.place - from.place) * part,
                      (to.light - from.light) * part, (to.fog - from.fog) * part};
    for (int x = start & ~3; x < stop; x += 4) {
        const Ints at = Lane + x;
        const Floats way = toFloats(at - start), depth = way * step.depth + from.depth;
        const Floats before = load<Floats>(depths + x);
        const Ints seen = there & (at >= start) & (at < stop) & (depth < before);
        if (!any(seen))
            continue;
        const Floats pattern = texture.at(toInts(way * step.place.x + from.place.x),
                                          toInts(way * step.place.y + from.place.y), level);
        Vec3s rgb = (step.light * way + every(from.light)) * pattern + every(from.fog);
        if (maySnow)
            rgb = rgb + step.fog * way;
        store(depths + x, seen ? depth : before);
        store(pixels + x, seen ? toPixels(rgb) : load<Pixels>(pixels + x));
    }
}

// Whether eight pixels show nothing that is as far away as `depth`.
bool isHidden(const float *depths, float depth)
{
    return !any((load<Floats>(depths) > depth) | (load<Floats>(depths + 4) > depth));
}

void Painting::addFace(const Sight::Face &face)
{
    Outline outline{&face, {}, 0, 0, sight.eye.rotation.inverse() * face.normal, 0};
    outline.plane = dot(outline.normal, face.corners[0]);
    if (outline.plane >= 0) // seen from behind
        return;
    outline.isChanged = face.surface.snow > 0 || face.tiling != Vec2{1, 1} || face.offset != Vec2();
    float top = 1e9f, bottom = -1e9f;
    for (const Vec3 corner : cutOff(face.corners, sight.nearest)) {
        outline.corners.push_back(toPixel(corner));
        top = std::min(top, outline.corners.back().y), bottom = std::max(bottom, outline.corners.back().y);
    }
    outline.top = int(clamp(top, -1, 1e6f)), outline.bottom = int(clamp(bottom, -1, 1e6f)) + 1;
    if (outline.corners.size() >= 3)
        faces.push_back(std::move(outline));
}

// Most faces have no snow and leave their pattern where it is: they do not pay for the others.
template<bool isChanged> void Painting::paintFace(const Outline &outline, const Band &band) const
{
    const Sight::Face &face = *outline.face;
    const Quat turn = sight.eye.rotation;
    const Tones tones = this->tones(face.surface);
    const float facing = clamp(dot(face.normal, sight.toSun) * 1.3f + 0.1f, 0, 1);
    const Vec3 sunny = lerp(tones.shady, tones.sunny, facing);
    const SurfaceTexture &texture = SurfaceTexture::of(face.pattern);
    const Vec3 right = turn.inverse() * face.right, up = turn.inverse() * face.up;
    const Vec2 origin{dot(face.right, sight.eye.position), dot(face.up, sight.eye.position)};

    const float lying = face.surface.snow * clamp(face.normal.y * 2.5f, 0, 1); // none on walls
    const float density = std::max(std::abs(face.tiling.x), std::abs(face.tiling.y));
    Vec2 shift;

    const auto depthAt = [&](int x, int y) {
        return outline.plane / dot(outline.normal, ray(float(x), float(y)));
    };
    const auto sampleAt = [&](int x, int y, int level) {
        const Vec3 d = ray(float(x), float(y));
        const float depth = depthAt(x, y);
        const Vec2 place = origin + Vec2{dot(right, d), dot(up, d)} * depth;
        Vec3 light = sunny;
        if (face.isGround)
            light = lerp(sunny, tones.shady, shadows.at(place.x, place.y));
        else if (place.y - face.foot < 1) // it is darker where walls meet the ground
            light *= 0.78f + 0.22f * std::max(place.y - face.foot, 0.f);
        const float fogged = std::min(depth * depth * fog, MostFog);
        Sample sample{depth,
                      isChanged ? texture.place(place * face.tiling, level) + shift
                                : texture.place(place, level),
                      light * ((1 - fogged) / 255), horizon * fogged};
        if (isChanged && lying > 0) {
            const float white = snowAt(place, lying),
                        shade = face.isGround ? shadows.at(place.x, place.y) : 1 - facing;
            sample.light *= 1 - white;
            sample.fog += lerp(snow.sunny, snow.shady, shade) * (white * (1 - fogged));
        }
        return sample;
    };
    for (int y = std::max(band.top, outline.top); y < std::min(band.bottom, outline.bottom); ++y) {
        const auto [first, end] = within(outline.corners, y, sight.left, sight.left + sight.width);
        if (first >= end)
            continue;
        // Grounds lie in layers, and most of a lower one is hidden.
        float *depths = depthRow(band, y);
        const float nearest = std::min(depthAt(first, y), depthAt(end, y));
        const auto nextSeen = [&, end = end](int x) {
            while (x < end && isHidden(depths + (x & ~7), nearest))
                x = (x & ~7) + 8;
            return x;
        };
        const int left = nextSeen(first);
        if (left >= end)
            continue;
        const int level = texture.level(depthAt((first + end) / 2, y) * step.x * density);
        if (isChanged)
            shift = texture.shift(face.offset, level);
        const Ints there = isThere(face.surface, y);
        // All but the pattern changes slowly: it is worked out for every eighth pixel.
        Sample next{};
        for (int x = left, stop = -1; x < end; x = nextSeen(stop)) {
            const Sample from = stop == x ? next : sampleAt(x, y, level);
            stop = std::min((x & ~7) + 8, end);
            next = sampleAt(stop, y, level);
            fill<isChanged>(from, next, x, stop, there, texture, level, picture.row(y), depths);
        }
    }
}

void Painting::paintSky(const Band &band) const
{
    const Vec3 zenith = toRgb(sight.zenith), plain = toRgb(sight.background);
    eachFour(band, {sight.left, band.top, sight.left + sight.width, band.bottom},
             [&](int x, int y, const Four &four) {
                 const Ints free =
                     four.counts & (load<Floats>(four.depths) == std::numeric_limits<float>::max());
                 if (!any(free))
                     return;
                 if (!sight.hasSky)
                     return four.paint(free, every(plain));
                 const Floats scale = 1 / root(dot(four.ray, four.ray));
                 const Floats height = held(dot(four.ray, up) * scale * 1.8f, 0, 1),
                              glow = held(dot(four.ray, toSun) * scale, 0, 1);
                 const Floats g2 = glow * glow, g8 = g2 * g2 * g2 * g2;
                 const Floats grain =
                     toFloats((Lane * 5 + (x * 5 + y * 11)) & 15) / 16 - 0.5f; // or wide gradients show steps
                 const Vec3s rgb = mixed(mixed(every(horizon), every(zenith), height * (2 - height)),
                                         every(sun), g8 * 0.6f);
                 four.paint(free, {rgb.x + grain, rgb.y + grain, rgb.z + grain});
             });
}

// --- Lights

void Painting::paintMark(const Sight::Mark &mark, const Band &band) const
{
    const Vec3 center = sight.eye.rotation.inverse() * (mark.center - sight.eye.position);
    if (center.z - mark.radius < sight.nearest)
        return;
    const Vec3 normal = sight.eye.rotation.inverse() * mark.normal;
    const float below = dot(center, normal), size = 1 / mark.radius;
    const Vec3 color = toRgb(mark.color);
    const Vec3 ahead = sight.eye.rotation.inverse() * mark.ahead, aside = cross(normal, ahead);
    const float sine = std::sin(mark.angle * Radians) * size, cosine = std::cos(mark.angle * Radians) * size;
    eachFour(band, around(Sight::Limb{center, center, mark.radius, mark.radius, {}}),
             [&](int, int, const Four &four) {
                 const Floats depth = below / dot(four.ray, normal),
                              soft = depth * (2 * step.x * size) + 0.02f;
                 const Vec3s from = four.ray * depth - center;
                 const Floats out = root(dot(from, from)) * size, off = depth - load<Floats>(four.depths);
                 const Floats near = depth * 0.02f + 0.05f; // only on the surface itself
                 const Ints seen = four.counts & (out < 1) & (off < near) & (off > -near);
                 if (!any(seen))
                     return;
                 Floats inside = 1 - out; // how far from its edge
                 if (mark.angle < 180) {
                     const Floats across = dot(from, aside);
                     const Floats fromSide =
                         dot(from, ahead) * sine - (across < 0 ? -across : across) * cosine;
                     inside = fromSide < inside ? fromSide : inside;
                 }
                 Floats strength = held(inside / soft, 0, 1);
                 if (mark.isRing) {
                     const Floats inner = held((mark.filled - out) / soft, 0, 1) * 0.3f,
                                  line = held((std::min(0.12f, 1.5f * size) - inside) / soft, 0, 1);
                     strength *= inner > line ? inner : line;
                 }
                 const Vec3s ground = toRgb(load<Pixels>(four.pixels));
                 four.paint(seen, mixed(ground, every(color), strength * (float(mark.color.a) / 255)));
             });
}

void Painting::paintStreak(const Sight::Streak &streak, const Bounds &bounds, const Band &band) const
{
    const Vec2 a = toPixel(streak.a), along = toPixel(streak.b) - a;
    const float squared = std::max(along.x * along.x + along.y * along.y, 1e-6f);
    const float widthA = std::max(streak.widthA / streak.a.z / step.x, 1.f);
    const float widthB = std::max(streak.widthB / streak.b.z / step.x, 0.5f);
    const Vec3 colorA = toRgb(streak.colorA), colorB = toRgb(streak.colorB);
    const float alphaA = float(streak.colorA.a) / 255, alphaB = float(streak.colorB.a) / 255;
    const float beyond = streak.isLink ? widthA * 0.04f / std::sqrt(squared) : 1e9f; // its ends, in lengths
    eachFour(band, bounds, [&](int x, int y, const Four &four) {
        const Floats fromX = toFloats(Lane) + (float(x) + 0.5f - a.x);
        const float fromY = float(y) + 0.5f - a.y;
        const Floats reached = (fromX * along.x + fromY * along.y) / squared, way = held(reached, 0, 1);
        const Floats dx = fromX - way * along.x, dy = fromY - way * along.y,
                     width = way * (widthB - widthA) + widthA;
        const Floats out = (dx * dx + dy * dy) / (width * width),
                     depth = way * (streak.b.z - streak.a.z) + streak.a.z;
        const Ints seen = four.counts & (out < 1) & (reached > -beyond) & (reached < 1 + beyond) &
                          (depth < load<Floats>(four.depths));
        if (!any(seen))
            return;
        const Floats near = (1 - out) * (1 - out);
        const Floats strength = held(near * (way * (alphaB - alphaA) + alphaA) * 1.4f, 0, 1);
        // White hot in its middle.
        const Vec3s rgb = mixed(mixed(every(colorA), every(colorB), way), every({255, 255, 255}),
                                near * near * near * 0.9f);
        four.paint(seen, mixed(toRgb(load<Pixels>(four.pixels)), rgb, strength));
    });
}

ALSO_FOR_NEWER_PROCESSORS
void Painting::paint(int top, int bottom, std::vector<float> &depths) const
{
    depths.assign(size_t((bottom - top) * picture.width()), std::numeric_limits<float>::max());
    const Band band{top, bottom, depths};
    for (const auto &[bounds, lump] : lumps)
        if (bounds.top < bottom && bounds.bottom > top)
            paintRound(LumpShape(*lump), lump->surface, bounds, band);
    for (const auto &[bounds, limb] : limbs)
        if (bounds.top < bottom && bounds.bottom > top)
            paintRound(LimbShape(*limb), limb->surface, bounds, band);
    for (const Outline &face : faces)
        if (face.top < bottom && face.bottom > top)
            face.isChanged ? paintFace<true>(face, band) : paintFace<false>(face, band);
    if (!sight.keepsPicture)
        paintSky(band);
    for (const auto &mark : sight.marks)
        paintMark(mark, band);
    for (const auto &[bounds, streak] : streaks)
        if (bounds.top < bottom && bounds.bottom > top)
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

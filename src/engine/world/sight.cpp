#include "engine/world/sight.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/world/ground.h"
#include "engine/world/lump_shape.h"
#include "engine/world/projection.h"
#include <algorithm>
#include <limits>

namespace {

// A colour as it looks in the sun and in the shade.
struct Tones {
    Vec3 sunny, shady;
};

// A shape, and the box around it in the picture.
template<class Shape> struct Placed {
    PixelBox box;
    const Shape *shape;
};
struct Outline : Placed<Sight::Face> {
    std::vector<Vec2> corners;
    Vec3 normal;
    float plane; // how far ahead along its normal
};

// Neighbouring pixels of a row; those that do not count are left as they are.
struct Group {
    int x, y;
    uint32_t *pixels;
    float *depths;
    Vec3s ray; // with a depth of 1
    Ints counts;

    Floats depth() const { return load<Floats>(depths); }
    Vec3s rgb() const { return toRgb(load<Pixels>(pixels)); }
    void paint(Ints where, Vec3s rgb) const { store(pixels, where ? toPixels(rgb) : load<Pixels>(pixels)); }
    void paint(Ints where, Vec3s rgb, Floats away) const
    {
        paint(where, rgb);
        store(depths, where ? away : depth());
    }
};

// The pixels of a row from `first` up to `end`.
struct Stretch {
    float first, end;
};

// All that the parts of a sight's picture have in common.
class Painting : Projection {
public:
    Painting(const Sight &sight, Picture &picture);
    void paint(const PixelBox &area, float *wanted) const; // none: its depths are of no further use

private:
    // What one thread works on.
    struct Part {
        PixelBox area;
        float *depths; // of its rows, each as long as the picture's
    };
    template<class Shape> std::vector<Placed<Shape>> place(const std::vector<Shape> &shapes) const;
    void addFace(const Sight::Face &face);
    template<class Run> void eachGroup(const Part &part, int y, Stretch stretch, Run run) const;
    template<class Run> void eachGroup(const Part &part, const PixelBox &box, Run run) const;

    Vec3s raysOf(Ints x, Vec3 firstOfRow) const
    {
        return {toFloats(x) * step.x + firstOfRow.x, every(firstOfRow.y), every(1.f)};
    }
    Tones tones(const Sight::Surface &surface) const;
    Vec3s inFog(Vec3s rgb, Floats depth) const
    {
        return mixed(rgb, every(horizon), smaller(depth * depth * fog, every(MostFog)));
    }
    Stretch across(Vec3 center, Vec3 normal, float radius, int y) const;

    template<bool inStudio, class Shape>
    void paintRound(Shape shape, Sight::Surface surface, const PixelBox &box, const Part &part) const;
    template<bool inStudio> void paintRounds(const Part &part) const;
    template<class Shape>
    void paintSilhouette(Shape shape, Color color, const PixelBox &box, const Part &part) const;
    void paintFace(const Outline &outline, const Part &part) const;
    void paintSky(const Part &part) const;
    void paintMark(const Sight::Mark &mark, const PixelBox &box, const Part &part) const;
    void paintStreak(const Sight::Streak &streak, const PixelBox &box, const Part &part) const;

    static constexpr float MostFog = 0.85f, Nothing = std::numeric_limits<float>::max();
    static constexpr Color Snow = Color::hex(0xEEF6FF);
    Picture &picture;
    Vec3 toSun, up; // as the camera sees them
    Vec3 horizon, sun;
    Tones snow;
    float fog;
    ShadowMap shadows;
    std::vector<Placed<Sight::Limb>> limbs; // the near ones first: they hide the others
    std::vector<Placed<Sight::Lump>> lumps; // likewise
    std::vector<Placed<Sight::Limb>> beaconLimbs;
    std::vector<Placed<Sight::Lump>> beaconLumps;
    std::vector<Outline> faces; // the ground last, since most hide it
    std::vector<Placed<Sight::Mark>> marks;
    std::vector<Placed<Sight::Streak>> streaks; // the far ones first
};

Painting::Painting(const Sight &sight, Picture &picture)
    : Projection(sight), picture(picture), toSun(toEye * sight.toSun), up(toEye * Vec3::Up),
      horizon(toRgb(sight.horizon)), sun(toRgb(sight.sun)), snow(tones({Snow, 0.45f})),
      fog(0.8f / (sight.fog * sight.fog)), shadows(sight), limbs(place(sight.limbs)),
      lumps(place(sight.lumps)), marks(place(sight.marks)), streaks(place(sight.streaks))
{
    for (const auto &face : sight.faces)
        addFace(face);
    std::ranges::stable_sort(
        faces, {}, [](const Outline &face) { return std::pair(face.shape->isGround, -face.plane); });
    std::ranges::stable_sort(limbs, {}, [](const auto &limb) { return limb.shape->a.z; });
    std::ranges::stable_sort(lumps, {}, [](const auto &lump) { return lump.shape->center.z; });
    std::ranges::stable_sort(streaks, {}, [](const auto &streak) { return -streak.shape->a.z; });
    const auto isBeacon = [](const auto &placed) { return placed.shape->surface.isBeacon; };
    std::ranges::copy_if(limbs, std::back_inserter(beaconLimbs), isBeacon);
    std::ranges::copy_if(lumps, std::back_inserter(beaconLumps), isBeacon);
}

template<class Shape> std::vector<Placed<Shape>> Painting::place(const std::vector<Shape> &shapes) const
{
    std::vector<Placed<Shape>> placed;
    for (const Shape &shape : shapes)
        if (const PixelBox box = around(shape); !box.empty())
            placed.push_back({box, &shape});
    return placed;
}

void Painting::addFace(const Sight::Face &face)
{
    const Vec3 normal = toEye * face.normal;
    const float plane = dot(normal, face.corners[0]);
    if (plane >= 0) // seen from behind
        return;
    std::vector<Vec2> corners = outline(face.corners);
    if (const PixelBox box = around(corners); !box.empty())
        faces.push_back({{box, &face}, std::move(corners), normal, plane});
}

template<class Run> void Painting::eachGroup(const Part &part, int y, Stretch stretch, Run run) const
{
    const auto within = [&](float x) { return int(clamp(x, float(part.area.left), float(part.area.right))); };
    const int left = within(stretch.first), right = within(stretch.end);
    uint32_t *pixels = picture.row(y);
    float *depths = part.depths + (y - part.area.top) * picture.width();
    const Vec3 start = ray(0, float(y));
    for (int x = left & -Lanes; x < right; x += Lanes) {
        const Ints at = Lane + x;
        run(Group{x, y, pixels + x, depths + x, raysOf(at, start), (at >= left) & (at < right)});
    }
}

template<class Run> void Painting::eachGroup(const Part &part, const PixelBox &box, Run run) const
{
    for (int y = std::max(box.top, part.area.top); y < std::min(box.bottom, part.area.bottom); ++y)
        eachGroup(part, y, {float(box.left), float(box.right)}, run);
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
    return thresholds(0, y) <= int(surface.color.a);
}

// Warm light comes back from the floor, and a cool lamp behind draws the outline. Metal mirrors a bright room
// above a dim floor.
Vec3s inStudioLight(Vec3s rgb, Vec3s normal, Floats edge, const Sight::Surface &surface)
{
    static const Vec3 toFloor = normalized({0.35f, -0.8f, -0.4f}), toLamp = normalized({0.85f, 0.35f, 0.3f});
    const float lit = 1 - clamp(surface.glow, 0, 0.7f);
    const Floats floor = held(dot(normal, toFloor), 0, 1), lamp = held(dot(normal, toLamp) + 0.15f, 0, 1);
    rgb = mixed(rgb, every(lerp(toRgb(surface.color), {255, 190, 150}, 0.35f)), floor * 0.45f * lit);
    if (surface.shine > 0) {
        const Floats up = normal.y * normal.z * -2, room = held(up * 5 + 0.3f, 0, 1);
        const Floats sheen = held(1 - absolute(up - 0.45f) * 5, 0, 1) * room;
        const float share = surface.shine * lit;
        rgb = mixed(rgb, rgb * (room * 0.3f + 0.72f), every(share));
        rgb = mixed(rgb, every({255, 255, 255}), sheen * (0.4f * share));
    }
    return mixed(rgb, every({226, 240, 255}), lamp * edge * edge * 0.75f * lit);
}

template<bool inStudio, class Shape> [[gnu::flatten]] void
Painting::paintRound(Shape shape, Sight::Surface surface, const PixelBox &box, const Part &part) const
{
    const Tones tones = this->tones(surface);
    const float lit = 1 - clamp(surface.glow, 0, 1), rim = 0.43f * lit, dim = 0.18f * lit * lit;
    // Shapes are small enough to be lit as if all of one were seen from the same side.
    const Vec3 view = normalized(ray(float(box.left + box.right) / 2, float(box.top + box.bottom) / 2));
    const Vec3 between = normalized(toSun - view);
    const float nearest = shape.nearest();
    eachGroup(part, box, [&](const Group &group) {
        if (!any(group.depth() > nearest))
            return;
        const auto hit = shape.meet(group.ray);
        const Ints seen = hit.found & group.counts & (hit.depth < group.depth()) & isThere(surface, group.y);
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
        if constexpr (inStudio)
            rgb = inStudioLight(rgb, hit.normal * scale, edge, surface);
        if (surface.shine > 0) {
            const Floats glint = held(dot(hit.normal, between) * scale, 0, 1);
            const Floats g2 = glint * glint, g8 = g2 * g2 * g2 * g2;
            rgb = mixed(rgb, every({255, 255, 255}), g8 * g8 * (surface.shine * 0.8f));
        }
        group.paint(seen, inFog(rgb, hit.depth), hit.depth);
    });
}

// Over what hides a beacon, but not over its own parts: those are nearer than `Thickness`. What has been
// painted takes its depth, so that no part of it is painted twice.
template<class Shape> [[gnu::flatten]] void
Painting::paintSilhouette(Shape shape, Color color, const PixelBox &box, const Part &part) const
{
    constexpr float Thickness = 5;
    constexpr Color Light = Color::hex(0x8CF4FF);
    const Vec3s through = every(lerp(toRgb(color), toRgb(Light), 0.6f));
    const Floats strength = every(0.75f * float(color.a) / 255);
    const float before = shape.nearest() - Thickness;
    eachGroup(part, box, [&](const Group &group) {
        const Ints hiding = group.depth() < before;
        if (!any(hiding))
            return;
        const auto hit = shape.meet(group.ray);
        if (const Ints seen = hiding & hit.found & group.counts; any(seen))
            group.paint(seen, mixed(group.rgb(), through, strength), hit.depth);
    });
}

// The pixels of a row that lie within a convex outline.
Stretch within(const std::vector<Vec2> &outline, int y)
{
    float first = 1e9f, last = -1e9f;
    const float middle = float(y) + 0.5f;
    Vec2 a = outline.back();
    for (const Vec2 b : outline) {
        if ((a.y <= middle) != (b.y <= middle)) {
            const float x = a.x + (b.x - a.x) * ((middle - a.y) / (b.y - a.y));
            first = std::min(first, x), last = std::max(last, x);
        }
        a = b;
    }
    return {std::ceil(first - 0.5f), std::ceil(last - 0.5f)};
}

// Drifts are wide: their depth is worked out at the ends of a group only.
Floats snowOver(Floats x, Floats y, float snow)
{
    const float first = snowAt({x[0], y[0]}, snow), last = snowAt({x[Lanes - 1], y[Lanes - 1]}, snow);
    return toFloats(Lane) * ((last - first) / (Lanes - 1)) + first;
}

// The shadows along a row of a face. They change slowly: the map is asked for every eighth pixel only, for a
// group of those at a time.
template<class ShadowsAt> class RowOfShadows {
public:
    explicit RowOfShadows(ShadowsAt shadowsAt) : shadowsAt(shadowsAt) {}

    Floats at(int x) // from left to right
    {
        constexpr int Step = ShadowMap::PixelsApart;
        if ((x + Lanes - 1) / Step - first >= Lanes - 1) {
            first = x / Step;
            known = shadowsAt((Lane + first) * Step);
            isSunny = !any(known > 0);
        }
        if (isSunny)
            return Floats{};
        const Floats way = toFloats(Lane + (x - first * Step)) * (1.f / Step);
        const Ints before = toInts(way);
        const Floats from = Floats(pick(Pixels(known), before)), to = Floats(pick(Pixels(known), before + 1));
        return from + (to - from) * (way - toFloats(before));
    }

private:
    ShadowsAt shadowsAt;
    int first = -Lanes;
    Floats known{};
    bool isSunny = true;
};

[[gnu::flatten]] void Painting::paintFace(const Outline &outline, const Part &part) const
{
    const Sight::Face &face = *outline.shape;
    const Tones tones = this->tones(face.surface);
    const float facing = clamp(dot(face.normal, sight.toSun) * 1.3f + 0.1f, 0, 1);
    const Vec3 sunny = lerp(tones.shady, tones.sunny, facing);
    const float lying = face.surface.snow * clamp(face.normal.y * 2.5f, 0, 1); // no snow on walls

    const SurfaceTexture &texture = SurfaceTexture::of(face.pattern);
    const Vec3 right = toEye * face.right, up = toEye * face.up;
    const Vec2 origin{dot(face.right, sight.eye.position), dot(face.up, sight.eye.position)};
    const float density = std::max(std::abs(face.tiling.x), std::abs(face.tiling.y));
    const Vec2 moved = SurfaceTexture::shift(face.offset);

    const PixelBox rows = outline.box.cut(part.area);
    for (int y = rows.top; y < rows.bottom; ++y) {
        const Stretch stretch = within(outline.corners, y);
        const float first = std::max(stretch.first, float(outline.box.left)),
                    end = std::min(stretch.end, float(outline.box.right));
        const auto depthAt = [&](float x) { return outline.plane / dot(outline.normal, ray(x, float(y))); };
        const float nearest = std::min(depthAt(first), depthAt(end)) * 0.999f;
        const int level = texture.level(depthAt((first + end) / 2) * step.x * density);
        const Vec2 texels = face.tiling * texture.texelsPerMetre(level), shift = moved / float(1 << level);
        const Ints there = isThere(face.surface, y);
        RowOfShadows shades([&](Ints x) {
            const Vec3s rays = raysOf(x, ray(0, float(y)));
            const Floats depth = outline.plane / dot(rays, outline.normal);
            return shadows.at(dot(rays, right) * depth + origin.x, dot(rays, up) * depth + origin.y);
        });
        eachGroup(part, y, stretch, [&](const Group &group) {
            if (!any(group.depth() > nearest)) // grounds lie in layers, and most of a lower one is hidden
                return;
            const Floats depth = outline.plane / dot(group.ray, outline.normal);
            const Ints seen = there & group.counts & (depth < group.depth());
            if (!any(seen))
                return;
            const Floats along = dot(group.ray, right) * depth + origin.x,
                         high = dot(group.ray, up) * depth + origin.y;
            const Floats shade = face.isGround ? shades.at(group.x) : every(1 - facing);
            // It is darker where walls meet the ground.
            Vec3s rgb = face.isGround ? mixed(every(sunny), every(tones.shady), shade)
                                      : sunny * (held(high - face.foot, 0, 1) * 0.22f + 0.78f);
            if (face.pattern != Sight::Pattern::Plain)
                rgb = rgb * (texture.at(along * texels.x + shift.x, high * texels.y + shift.y, level) *
                             (1.f / 255));
            if (lying > 0)
                rgb = mixed(rgb, mixed(every(snow.sunny), every(snow.shady), shade),
                            snowOver(along, high, lying));
            group.paint(seen, inFog(rgb, depth), depth);
        });
    }
}

[[gnu::flatten]] void Painting::paintSky(const Part &part) const
{
    const Vec3 zenith = toRgb(sight.zenith), plain = toRgb(sight.background);
    eachGroup(part, part.area, [&](const Group &group) {
        const Ints free = group.counts & (group.depth() == Nothing);
        if (!any(free))
            return;
        if (!sight.hasSky)
            return group.paint(free, every(plain));
        const Floats scale = 1 / root(dot(group.ray, group.ray));
        const Floats height = held(dot(group.ray, up) * scale * 1.8f, 0, 1),
                     glow = held(dot(group.ray, toSun) * scale, 0, 1);
        const Floats g2 = glow * glow, g8 = g2 * g2 * g2 * g2;
        // Or wide gradients show steps.
        const Floats grain = toFloats((Lane * 5 + (group.x * 5 + group.y * 11)) & 15) / 16 - 0.5f;
        const Vec3s rgb =
            mixed(mixed(every(horizon), every(zenith), height * (2 - height)), every(sun), g8 * 0.6f);
        group.paint(free, {rgb.x + grain, rgb.y + grain, rgb.z + grain});
    });
}

// --- Lights

// The pixels of a row that show a disc which lies ahead of the camera.
Stretch Painting::across(Vec3 center, Vec3 normal, float radius, int y) const
{
    // A ray meets the disc where |ray * below - center * (ray . normal)| < radius * (ray . normal): a
    // quadratic in how far it leads aside from the ray to the disc's middle.
    const float below = dot(center, normal);
    const Vec3 middle{center.x / center.z, ray(0, float(y)).y, 1};
    const Vec3 from = middle * below - center * dot(middle, normal),
               way = Vec3::Right * below - center * normal.x;
    const float reach = radius * dot(middle, normal), widening = radius * normal.x;
    const float a = way.squared() - widening * widening, b = dot(from, way) - reach * widening;
    const float squared = b * b - a * (from.squared() - reach * reach);
    if (!(a > 0 && squared > 0))
        return {-1e9f, -1e9f};
    const float at = toPixel(middle).x - b / a / step.x, half = std::sqrt(squared) / a / step.x;
    return {at - half, at + half};
}

[[gnu::flatten]] void Painting::paintMark(const Sight::Mark &mark, const PixelBox &box,
                                          const Part &part) const
{
    const Vec3 center = seen(mark.center), normal = toEye * mark.normal;
    const float below = dot(center, normal), size = 1 / mark.radius, line = std::min(0.12f, 1.5f * size);
    const Vec3 color = toRgb(mark.color);
    const float alpha = float(mark.color.a) / 255;
    const Vec3 ahead = toEye * mark.ahead, aside = cross(normal, ahead);
    const float sine = std::sin(mark.angle * Radians) * size, cosine = std::cos(mark.angle * Radians) * size;
    const auto paint = [&](const Group &group) {
        const Floats depth = below / dot(group.ray, normal);
        // Only on the surface itself.
        const Ints seen = group.counts & (absolute(depth - group.depth()) < depth * 0.02f + 0.05f);
        if (!any(seen))
            return;
        const Vec3s from = group.ray * depth - center;
        const Floats out = root(dot(from, from)) * size, sharp = 1 / (depth * (2 * step.x * size) + 0.02f);
        Floats inside = 1 - out; // how far from its edge
        if (mark.angle < 180)
            inside = smaller(inside, dot(from, ahead) * sine - absolute(dot(from, aside)) * cosine);
        Floats strength = held(inside * sharp, 0, 1);
        if (mark.isRing)
            strength *=
                larger(held((mark.filled - out) * sharp, 0, 1) * 0.3f, held((line - inside) * sharp, 0, 1));
        if (any(strength > 0))
            group.paint(seen, mixed(group.rgb(), every(color), strength * alpha));
    };
    const bool isHollow = mark.isRing && mark.filled <= 0 && mark.angle >= 180;
    const PixelBox rows = box.cut(part.area);
    for (int y = rows.top; y < rows.bottom; ++y) {
        const Stretch disc = across(center, normal, mark.radius, y);
        const Stretch hole = isHollow ? across(center, normal, mark.radius * (1 - line), y) : Stretch{};
        if (hole.end - hole.first > 2) {
            eachGroup(part, y, {disc.first, hole.first + 1}, paint);
            eachGroup(part, y, {hole.end, disc.end + 1}, paint);
        } else {
            eachGroup(part, y, {disc.first, disc.end + 1}, paint);
        }
    }
}

[[gnu::flatten]] void Painting::paintStreak(const Sight::Streak &streak, const PixelBox &box,
                                            const Part &part) const
{
    const Vec2 a = toPixel(streak.a), along = toPixel(streak.b) - a;
    const float squared = std::max(along.x * along.x + along.y * along.y, 1e-6f);
    const Vec2 toWay = along / squared;
    const float widthA = std::max(streak.widthA / streak.a.z / step.x, 1.f);
    const float widthB = std::max(streak.widthB / streak.b.z / step.x, 0.5f);
    const Vec3 colorA = toRgb(streak.colorA), colorB = toRgb(streak.colorB);
    const float alphaA = float(streak.colorA.a) / 255, alphaB = float(streak.colorB.a) / 255;
    const float beyond = streak.isLink ? widthA * 0.04f / std::sqrt(squared) : 1e9f; // its ends, in lengths
    const auto paint = [&](const Group &group) {
        const Floats fromX = toFloats(Lane + group.x) + (0.5f - a.x);
        const float fromY = float(group.y) + 0.5f - a.y;
        const Floats reached = fromX * toWay.x + fromY * toWay.y, way = held(reached, 0, 1);
        const Floats dx = fromX - way * along.x, dy = fromY - way * along.y,
                     width = way * (widthB - widthA) + widthA;
        const Floats out = (dx * dx + dy * dy) / (width * width),
                     depth = way * (streak.b.z - streak.a.z) + streak.a.z;
        const Ints seen =
            group.counts & (out < 1) & (reached > -beyond) & (reached < 1 + beyond) & (depth < group.depth());
        if (!any(seen))
            return;
        const Floats near = (1 - out) * (1 - out);
        const Floats strength = held(near * (way * (alphaB - alphaA) + alphaA) * 1.4f, 0, 1);
        // White hot in its middle.
        const Vec3s rgb = mixed(mixed(every(colorA), every(colorB), way), every({255, 255, 255}),
                                near * near * near * 0.9f);
        group.paint(seen, mixed(group.rgb(), rgb, strength));
    };
    // A slanted one fills little of its box: a row shows only what of its length is near.
    const float widest = std::max(widthA, widthB) + 1;
    const float perRow = 1 / (std::abs(along.y) > 1e-3f ? along.y : 1e-3f);
    const PixelBox rows = box.cut(part.area);
    for (int y = rows.top; y < rows.bottom; ++y) {
        const auto wayAt = [&](float row) { return clamp((row - a.y) * perRow, 0, 1); };
        const float above = wayAt(float(y) - widest), below = wayAt(float(y) + widest);
        const float width = std::max(lerp(widthA, widthB, above), lerp(widthA, widthB, below)) + 1;
        const auto [left, right] = std::minmax({along.x * above, along.x * below});
        eachGroup(part, y, {a.x + left - width, a.x + right + width}, paint);
    }
}

template<bool inStudio> void Painting::paintRounds(const Part &part) const
{
    const auto reaches = [&](const PixelBox &box) { return !box.cut(part.area).empty(); };
    for (const auto &[box, lump] : lumps)
        if (reaches(box))
            paintRound<inStudio>(LumpShape(*lump), lump->surface, box, part);
    for (const auto &[box, limb] : limbs)
        if (reaches(box))
            paintRound<inStudio>(LimbShape(*limb), limb->surface, box, part);
}

void Painting::paint(const PixelBox &area, float *wanted) const
{
    thread_local std::vector<float> depths;
    if (!wanted)
        depths.resize(std::max(depths.size(), size_t((area.bottom - area.top) * picture.width())));
    const Part part{area, wanted ? wanted + area.top * picture.width() : depths.data()};
    eachGroup(part, area, [](const Group &group) {
        store(group.depths, every(Nothing));
        __builtin_prefetch(group.pixels, 1, 2); // in their order they come much sooner than shape by shape
    });

    const auto reaches = [&](const PixelBox &box) { return !box.cut(area).empty(); };
    sight.isStudio ? paintRounds<true>(part) : paintRounds<false>(part);
    for (const Outline &face : faces)
        if (reaches(face.box))
            paintFace(face, part);
    for (const auto &[box, lump] : beaconLumps)
        if (reaches(box))
            paintSilhouette(LumpShape(*lump), lump->surface.color, box, part);
    for (const auto &[box, limb] : beaconLimbs)
        if (reaches(box))
            paintSilhouette(LimbShape(*limb), limb->surface.color, box, part);
    if (!sight.keepsPicture)
        paintSky(part);
    for (const auto &[box, mark] : marks)
        if (reaches(box))
            paintMark(*mark, box, part);
    for (const auto &[box, streak] : streaks)
        if (reaches(box))
            paintStreak(*streak, box, part);
}

} // namespace

void paintSight(const Sight &sight, Picture &picture, std::span<const PixelBox> parts, float *depths)
{
    std::vector<PixelBox> own;
    for (const PixelBox &part : parts)
        if (const PixelBox area = part.cut(Projection(sight).whole()); !area.empty())
            own.push_back(area);
    if (own.empty())
        return;
    const Painting painting(sight, picture);
    eachPart(own, [&](const PixelBox &area) { painting.paint(area, depths); });
}

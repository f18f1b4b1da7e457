#include "engine/world/sight.h"
#include "engine/draw/parallel.h"
#include "engine/draw/picture.h"
#include "engine/world/close_look.h"
#include "engine/world/kept_picture.h"
#include "engine/world/lump_shape.h"
#include "engine/world/spans.h"
#include "engine/world/wardrobe.h"
#include <algorithm>
#include <bit>
#include <limits>
#include <numeric>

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
    float plane;  // how far ahead along its normal
    bool isLevel; // a ground of which all that a row shows is equally far away
};
template<class Body> struct Round {
    PixelBox box;
    Hull hull;
    Body body;
    Sight::Surface surface;
    Tones tones;
    Vec3 view; // small enough to be lit as if all of it were seen from the same side
    float away;
};
struct Spot : Placed<Sight::Mark> {
    std::vector<Vec2> outline;
};
struct Light : Placed<Sight::Streak> {
    Vec2 a, along; // in pixels, as are its widths
    float widthA, widthB;
    float beyond; // how far it reaches past its ends, in lengths
    std::array<Vec2, 4> outline;
};

// What reaches each strip of so many rows, in its order.
template<class Shape> class Strips {
public:
    Strips() = default;
    template<class Key> Strips(const std::vector<Shape> &shapes, int height, Key key)
        : ends(size_t(height / Spans::Rows + 2))
    {
        std::vector<std::pair<decltype(key(shapes[0])), const Shape *>> order;
        order.reserve(shapes.size());
        for (const Shape &shape : shapes) {
            order.emplace_back(key(shape), &shape);
            eachStrip(shape, [&](size_t strip) { ++ends[strip + 1]; });
        }
        std::ranges::stable_sort(order, {}, [](const auto &placed) { return placed.first; });
        std::partial_sum(ends.begin(), ends.end(), ends.begin());
        all.resize(ends.back());
        std::vector<size_t> next = ends;
        for (const auto &[_, shape] : order)
            eachStrip(*shape, [&](size_t strip) { all[next[strip]++] = shape; });
    }
    std::span<const Shape *const> operator[](size_t strip) const
    {
        return std::span(all).subspan(ends[strip], ends[strip + 1] - ends[strip]);
    }

private:
    static void eachStrip(const Shape &shape, auto run)
    {
        for (int strip = shape.box.top / Spans::Rows; strip * Spans::Rows < shape.box.bottom; ++strip)
            run(size_t(strip));
    }

    std::vector<const Shape *> all; // strip after strip
    std::vector<size_t> ends;       // of the strip before each
};

// Neighbouring pixels of a row; those that do not count are left as they are.
struct Group {
    int x, y;
    uint32_t *pixels;
    float *depths;
    Vec3s ray; // with a depth of 1
    Ints counts;

    Floats depth() const { return load<Floats>(depths); }
    Pixels before() const { return load<Pixels>(pixels); }
    Vec3s rgb() const { return toRgb(before()); }
    void paint(Ints where, Pixels now) const { store(pixels, where ? now : before()); }
    void paint(Ints where, Vec3s rgb) const { paint(where, toPixels(rgb)); }
    void paint(Ints where, Vec3s rgb, Floats away) const
    {
        paint(where, rgb);
        store(depths, where ? away : depth());
    }
};
struct Row {
    int y;
    uint32_t *pixels;
    float *depths;
    Vec3 ray; // of its first pixel
    float step;

    Vec3s rays(Ints x) const
    {
        return {fused(toFloats(x), every(step), every(ray.x)), every(ray.y), every(1.f)};
    }
    Group group(int x, int first, int end) const
    {
        const Ints at = Lane + x;
        return {x, y, pixels + x, depths + x, rays(at), (at >= first) & (at < end)};
    }
};

// Which groups of a part's rows may still show what is farther than all that has been painted there. The
// grounds that lie level are painted from the upmost down, so that each need only look at what is open.
class Openings {
public:
    explicit Openings(int groups) : words(groups / 64 + 1), bits(size_t(Spans::Rows * words), ~uint64_t()) {}

    int from(int row, int group) const // the first one that is open; there is always one beyond the last
    {
        const uint64_t *all = &bits[size_t(row * words)];
        int word = group / 64;
        uint64_t open = all[word] & ~uint64_t() << group % 64;
        while (!open)
            open = all[++word];
        return word * 64 + std::countr_zero(open);
    }
    void close(int row, int group) { bits[size_t(row * words + group / 64)] &= ~(uint64_t(1) << group % 64); }

private:
    int words; // for a row
    std::vector<uint64_t> bits;
};

// All that the parts of a sight's picture have in common.
class Painting : Projection {
public:
    Painting(const Sight &sight, int width, int height, const PixelBox &reached);
    // Pixels and depths are those of the area's rows, each as long as the picture's.
    void paint(const PixelBox &area, uint32_t *pixels, float *depths) const;

private:
    // What one thread works on.
    struct Part {
        PixelBox area; // no more rows than Spans have
        uint32_t *pixels;
        float *depths;
        Openings &openings;

        size_t strip() const { return size_t(area.top / Spans::Rows); }
        int lastGroup() const { return ((area.right + Lanes - 1) & -Lanes) - Lanes; } // others are beyond
    };
    static bool reaches(const PixelBox &box, const Part &part) { return !box.cut(part.area).empty(); }
    template<class Shape> std::vector<Placed<Shape>> place(const std::vector<Shape> &shapes) const;
    template<class Body, class Shape>
    std::vector<Round<Body>> placeRound(const std::vector<Shape> &shapes) const;
    void addFace(const Sight::Face &face);
    void addMark(const Sight::Mark &mark);
    void addLight(const Sight::Streak &streak);
    std::vector<Vec2> aroundDisc(const Sight::Mark &mark) const;
    Row rowOf(const Part &part, int y) const;
    template<class Run> void eachGroup(const Part &part, int y, Span span, Run run) const;
    template<class Run>
    void eachGroup(const Part &part, const PixelBox &box, const Spans &spans, Run run) const;
    template<class See, class Look> void eachTwoGroups(const Part &part, const PixelBox &box,
                                                       const Spans &spans, float nearest, See see,
                                                       Look color) const;
    template<class Run> void eachOpenGroup(const Part &part, int y, Span span, Run run) const;
    template<class Run> void eachRow(const Outline &outline, const Part &part, Run run) const;

    Tones tones(const Sight::Surface &surface) const;
    Vec3s inFog(Vec3s rgb, Floats depth) const
    {
        return mixed(rgb, every(horizon), smaller(depth * depth * fog, every(MostFog)));
    }

    template<bool inStudio, bool isClose, class Body>
    void paintRound(const Round<Body> &round, const Part &part) const;
    template<class Body> void paintSilhouette(const Round<Body> &round, const Part &part) const;
    template<bool inStudio> void paintRounds(const Part &part) const;
    void paintFace(const Outline &outline, const Part &part) const;
    void paintFacet(const Outline &outline, const Part &part) const;
    void paintLevelGround(const Outline &outline, const Part &part) const;
    void paintSky(const Part &part) const;
    void paintMark(const Spot &spot, const Part &part) const;
    void paintLight(const Light &light, const Part &part) const;

    static constexpr float MostFog = 0.85f, Nothing = std::numeric_limits<float>::max();
    static constexpr Color Snow = Color::hex(0xEEF6FF);
    int width;        // of the picture
    PixelBox reached; // by all parts together
    Vec3 toSun, up;   // as the camera sees them
    Vec3 horizon, sun;
    Tones snow;
    float fog;
    ShadowMap shadows;
    std::vector<Round<LimbShape>> limbs;
    std::vector<Round<LumpShape>> lumps;
    std::vector<Outline> faces;
    std::vector<Light> lights;
    std::vector<Spot> marks;
    Strips<Round<LimbShape>> limbStrips; // the near ones first: they hide the others
    Strips<Round<LumpShape>> lumpStrips; // likewise
    Strips<Outline> faceStrips;          // level grounds last, since most hide them, and the upmost first
    Strips<Light> lightStrips;           // the far ones first
};

Painting::Painting(const Sight &sight, int width, int height, const PixelBox &reached)
    : Projection(sight), width(width), reached(reached), toSun(toEye * sight.toSun), up(toEye * Vec3::Up),
      horizon(toRgb(sight.horizon)), sun(toRgb(sight.sun)), snow(tones({Snow, 0.45f})),
      fog(0.8f / (sight.fog * sight.fog)), shadows(sight), limbs(placeRound<LimbShape>(sight.limbs)),
      lumps(placeRound<LumpShape>(sight.lumps))
{
    for (const auto &face : sight.faces)
        addFace(face);
    for (const auto &mark : sight.marks)
        addMark(mark);
    lights.reserve(sight.streaks.size());
    for (const auto &streak : sight.streaks)
        addLight(streak);
    limbStrips = {limbs, height, [](const auto &limb) { return limb.away; }};
    lumpStrips = {lumps, height, [](const auto &lump) { return lump.away; }};
    faceStrips = {faces, height, [](const auto &face) { return std::pair(face.isLevel, -face.plane); }};
    lightStrips = {lights, height, [](const auto &light) { return -light.shape->a.z; }};
}

template<class Shape> std::vector<Placed<Shape>> Painting::place(const std::vector<Shape> &shapes) const
{
    std::vector<Placed<Shape>> placed;
    for (const Shape &shape : shapes)
        if (const PixelBox box = around(shape); !box.cut(reached).empty())
            placed.push_back({box, &shape});
    return placed;
}

float depthOf(const Sight::Limb &limb)
{
    return limb.a.z;
}
float depthOf(const Sight::Lump &lump)
{
    return lump.center.z;
}

template<class Body, class Shape>
std::vector<Round<Body>> Painting::placeRound(const std::vector<Shape> &shapes) const
{
    std::vector<Round<Body>> placed;
    placed.reserve(shapes.size());
    for (const auto &[box, shape] : place(shapes)) {
        const Vec3 toMiddle = ray(float(box.left + box.right) / 2, float(box.top + box.bottom) / 2);
        placed.push_back({box, Hull(*this, *shape), Body(*shape), shape->surface, tones(shape->surface),
                          normalized(toMiddle), depthOf(*shape)});
    }
    return placed;
}

void Painting::addFace(const Sight::Face &face)
{
    const Vec3 normal = toEye * face.normal;
    const float plane = dot(normal, face.corners[0]);
    if (plane >= 0) // seen from behind
        return;
    std::vector<Vec2> corners = outline(face.corners);
    if (const PixelBox box = around(corners); !box.cut(reached).empty())
        faces.push_back({{box, &face},
                         std::move(corners),
                         normal,
                         plane,
                         face.isGround && face.normal.y > 0.9999f && std::abs(normal.x) < 1e-6f});
}

void Painting::addMark(const Sight::Mark &mark)
{
    if (around(mark).cut(reached).empty())
        return;
    std::vector<Vec2> outline = aroundDisc(mark);
    const PixelBox box = around(outline); // lying down it is less high than a ball
    marks.push_back({{box, &mark}, std::move(outline)});
}

// A polygon around a mark's disc, or a sector of it.
std::vector<Vec2> Painting::aroundDisc(const Sight::Mark &mark) const
{
    constexpr int Corners = 24;
    const Vec3 normal = toEye * mark.normal, center = seen(mark.center);
    Vec3 aside = cross(normal, toEye * mark.ahead);
    if (aside.squared() < 0.01f)
        aside = cross(normal, toEye * Vec3::Up);
    aside = normalized(aside);
    const Vec3 ahead = cross(aside, normal);
    if (mark.breadth > 0) {
        const Vec3 half = aside * mark.breadth, way = ahead * mark.radius;
        return outline(std::array{center - half, center + half, center + way + half, center + way - half});
    }
    const bool isSector = mark.angle <= 90;
    const float half = isSector ? mark.angle * Radians : Pi, step = 2 * half / Corners;
    const float radius = mark.radius / std::cos(step / 2);
    std::vector<Vec3> corners;
    if (isSector)
        corners.push_back(center);
    for (int i = 0; i < Corners + isSector; ++i) {
        const float angle = float(i) * step - half;
        corners.push_back(center + (ahead * std::cos(angle) + aside * std::sin(angle)) * radius);
    }
    return outline(corners);
}

Row Painting::rowOf(const Part &part, int y) const
{
    const int first = (y - part.area.top) * width;
    return {y, part.pixels + first, part.depths + first, ray(0, float(y)), step.x};
}

template<class Run> void Painting::eachGroup(const Part &part, int y, Span span, Run run) const
{
    const Row row = rowOf(part, y);
    for (int x = span.first; x < span.end; x += Lanes)
        run(row.group(std::min(x, part.lastGroup()), x, span.end));
}

template<class Run>
void Painting::eachGroup(const Part &part, const PixelBox &box, const Spans &spans, Run run) const
{
    for (int y = std::max(box.top, part.area.top); y < std::min(box.bottom, part.area.bottom); ++y)
        eachGroup(part, y, spans[y - part.area.top], run);
}

// For a shape that begins at `nearest`. `see` finds what a group shows of it, `color` how that looks; what
// has a depth hides what is behind it. Two rows go together: a processor that waits for the roots and
// quotients of one works on the other.
template<class See, class Look> void Painting::eachTwoGroups(const Part &part, const PixelBox &box,
                                                             const Spans &spans, float nearest, See see,
                                                             Look color) const
{
    const auto put = [](const Group &group, const auto &seen, Vec3s rgb) {
        if constexpr (requires { seen.depth; })
            group.paint(seen.found, rgb, seen.depth);
        else
            group.paint(seen.found, rgb);
    };
    const int top = part.area.top, end = std::min(box.bottom, part.area.bottom);
    for (int y = std::max(box.top, top); y < end; y += 2) {
        const int next = std::min(y + 1, end - 1);
        const Span upper = spans[y - top], lower = next > y ? spans[next - top] : Span{},
                   both = upper.with(lower);
        const Row first = rowOf(part, y), second = rowOf(part, next);
        for (int x = both.first; x < both.end; x += Lanes) {
            const int at = std::min(x, part.lastGroup());
            const Group one = first.group(at, std::max(x, upper.first), upper.end),
                        other = second.group(at, std::max(x, lower.first), lower.end);
            if (!any((one.depth() > nearest) | (other.depth() > nearest)))
                continue;
            const auto ofOne = see(one), ofOther = see(other);
            if (!any(ofOne.found | ofOther.found))
                continue;
            const Vec3s rgb = color(one, ofOne), rgbOther = color(other, ofOther);
            put(one, ofOne, rgb), put(other, ofOther, rgbOther);
        }
    }
}

// `run` tells whether something farther may still be seen in the group.
template<class Run> void Painting::eachOpenGroup(const Part &part, int y, Span span, Run run) const
{
    const Row row = rowOf(part, y);
    const int own = y - part.area.top, end = (span.end + Lanes - 1) / Lanes;
    for (int at = span.first / Lanes; (at = part.openings.from(own, at)) < end; ++at)
        if (!run(row.group(at * Lanes, span.first, span.end)))
            part.openings.close(own, at);
}

// `run` gets the whole of what the outline fills of a row, and what of that is in the part and still open.
template<class Run> void Painting::eachRow(const Outline &outline, const Part &part, Run run) const
{
    const PixelBox &box = outline.box, &area = part.area;
    const Spans spans({box.left, area.top, box.right, area.bottom}, outline.corners);
    for (int y = std::max(box.top, area.top); y < std::min(box.bottom, area.bottom); ++y) {
        const Span whole = spans[y - area.top],
                   span{std::max(whole.first, area.left), std::min(whole.end, area.right)};
        if (span.first < span.end && part.openings.from(y - area.top, span.first / Lanes) * Lanes < span.end)
            run(y, whole, span);
    }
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
Ints isThere(const Sight::Surface &surface, const Group &group)
{
    return thresholds(group.x, group.y) <= int(surface.color.a);
}

// Warm light comes back from the floor, and a cool lamp behind draws the outline. Metal mirrors a bright room
// above a dim floor.
Vec3s inStudioLight(Vec3s rgb, Vec3s normal, Floats edge, const Sight::Surface &surface)
{
    static const Vec3 toFloor = normalized({0.35f, -0.8f, -0.4f}), toLamp = normalized({0.85f, 0.35f, 0.3f});
    const float lit = 1 - clamp(surface.glow, 0, 0.7f);
    const Floats floor = held(dot(normal, toFloor), 0, 1), lamp = held(dot(normal, toLamp) + 0.15f, 0, 1);
    const Vec3 ground = surface.edge.a ? toRgb(surface.edge) : Vec3{255, 190, 150};
    rgb = mixed(rgb, every(lerp(toRgb(surface.color), ground, 0.35f)), floor * 0.45f * lit);
    if (surface.shine > 0) {
        const Floats up = normal.y * normal.z * -2, room = held(up * 5 + 0.3f, 0, 1);
        const Floats sheen = held(1 - absolute(up - 0.45f) * 5, 0, 1) * room;
        const float share = surface.shine * lit;
        rgb = mixed(rgb, rgb * (room * 0.28f + 0.72f), every(share));
        rgb = mixed(rgb, every({255, 255, 255}), sheen * (0.4f * share));
    }
    const Vec3 glare = surface.edge.a ? ground : Vec3{226, 240, 255};
    return mixed(rgb, every(glare), lamp * edge * edge * 0.75f * lit);
}

template<bool inStudio, bool isClose, class Body>
[[gnu::flatten]] void Painting::paintRound(const Round<Body> &round, const Part &part) const
{
    const Body shape = round.body;
    const Sight::Surface surface = round.surface;
    const Tones tones = round.tones;
    const Vec3 toSunny = tones.sunny - tones.shady, view = round.view;
    const float lit = 1 - clamp(surface.glow, 0, 1), rim = 0.43f * lit, dim = 0.18f * lit * lit;
    const Vec3 between = normalized(toSun - view), toLight = toSun * 1.6f, toSky = up * dim;
    const auto see = [&](const Group &group) {
        auto hit = shape.meet(group.ray);
        hit.found &= group.counts & (hit.depth < group.depth()) & isThere(surface, group);
        return hit;
    };
    const OwnSpace own = isClose ? shape.own() : OwnSpace{};
    const CloseLook close(surface, own, isClose ? 1 / (own.x.length() * step.x * round.away) : 0);
    const auto color = [&](const Group &group, const LimbShape::Hit &hit) {
        CloseLook::Spot spot{{}, hit.normal * inverseRoot(dot(hit.normal, hit.normal)), {}, {}};
        const Floats edge = held(dot(spot.normal, view) + 1, 0, 1); // 0 in the middle
        if constexpr (isClose)
            spot = close.look(group.ray * hit.depth, spot.normal);
        const Vec3s &normal = spot.normal;
        const Floats light = held(dot(normal, toLight) + 0.25f, 0, 1);
        const Floats sky = dot(normal, toSky) + (1 - dim);
        Vec3s rgb = follow(every(tones.shady), every(toSunny), light) * sky;
        if constexpr (isClose)
            rgb = close.colored(rgb, spot, light, edge, up);
        if (surface.snow > 0)
            rgb = mixed(rgb, mixed(every(snow.shady), every(snow.sunny), light),
                        held((dot(normal, up) + surface.snow - 1) * 6, 0, 1));
        if (surface.edge.a) { // with few pixels a narrow one would be a row of dots
            const Floats along = inStudio ? edge * edge * edge * 1.3f : edge * edge * 0.7f;
            rgb = mixed(rgb, every(toRgb(surface.edge)), held(along, 0, 0.8f));
        } else
            rgb = mixed(rgb, every(sun), edge * edge * edge * (light + 0.3f) * rim);
        if constexpr (inStudio)
            rgb = inStudioLight(rgb, normal, edge, surface);
        if (surface.shine > 0) {
            const Floats glint = held(dot(normal, between), 0, 1);
            const Floats g2 = glint * glint, g8 = g2 * g2 * g2 * g2;
            rgb = mixed(rgb, every({255, 255, 255}), g8 * g8 * (surface.shine * 0.8f));
        }
        return inFog(rgb, hit.depth);
    };
    eachTwoGroups(part, round.box, round.hull.within(part.area), shape.nearest(), see, color);
}

// Over what hides a beacon, but not over its own parts: those are nearer than `Thickness`. What has been
// painted takes its depth, so that no part of it is painted twice.
template<class Body>
[[gnu::flatten]] void Painting::paintSilhouette(const Round<Body> &round, const Part &part) const
{
    const Body shape = round.body;
    const Color color = round.surface.color;
    constexpr float Thickness = 5;
    constexpr Color Light = Color::hex(0x8CF4FF);
    const Vec3s through = every(lerp(toRgb(color), toRgb(Light), 0.6f));
    const Floats strength = every(0.75f * float(color.a) / 255);
    const float before = shape.nearest() - Thickness;
    eachGroup(part, round.box, round.hull.within(part.area), [&](const Group &group) {
        const Ints hiding = group.depth() < before;
        if (!any(hiding))
            return;
        const auto hit = shape.meet(group.ray);
        if (const Ints seen = hiding & hit.found & group.counts; any(seen))
            group.paint(seen, mixed(group.rgb(), through, strength), hit.depth);
    });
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

    eachRow(outline, part, [&](int y, Span whole, Span span) {
        const auto depthAt = [&](int x) {
            return outline.plane / dot(outline.normal, ray(float(x), float(y)));
        };
        const float nearest = std::min(depthAt(whole.first), depthAt(whole.end)) * 0.999f;
        const int level = texture.level(depthAt((whole.first + whole.end) / 2) * step.x * density);
        const Vec2 texels = face.tiling * texture.texelsPerMetre(level), shift = moved / float(1 << level);
        RowOfShadows shades([&, row = rowOf(part, y)](Ints x) {
            const Vec3s rays = row.rays(x);
            const Floats depth = outline.plane / dot(rays, outline.normal);
            return shadows.at(dot(rays, right) * depth + origin.x, dot(rays, up) * depth + origin.y);
        });
        eachOpenGroup(part, y, span, [&](const Group &group) {
            if (!any(group.depth() > nearest))
                return !outline.isLevel;
            const Floats depth = outline.plane / dot(group.ray, outline.normal);
            const Ints free = depth < group.depth(),
                       seen = free & group.counts & isThere(face.surface, group);
            if (!any(seen))
                return true;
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
            return !outline.isLevel || any(free & ~seen);
        });
    });
}

// A side of cut glass. Each has a brightness of its own, which grows away from the lamp, and its edges catch
// the light.
[[gnu::flatten]] void Painting::paintFacet(const Outline &outline, const Part &part) const
{
    struct Edge {
        Vec2 inwards;
        float at;
    };
    const auto &corners = outline.corners;
    Vec2 middle;
    for (const Vec2 corner : corners)
        middle = middle + corner / float(corners.size());
    std::vector<Edge> edges;
    float size = 1;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 from = corners[i], way = corners[(i + 1) % corners.size()] - from;
        Vec2 inwards = Vec2{-way.y, way.x} / std::max(way.length(), 1e-3f);
        const auto reach = [&](Vec2 to) { return inwards.x * (to.x - from.x) + inwards.y * (to.y - from.y); };
        if (reach(middle) < 0)
            inwards = inwards * -1;
        edges.push_back({inwards, inwards.x * from.x + inwards.y * from.y});
        size = std::max(size, (from - middle).length());
    }
    const Sight::Surface &surface = outline.shape->surface;
    const Vec3 color = toRgb(surface.color), bright = toRgb(surface.other), deep = color * color * 0.0025f;
    const float tone = 0.33f + 0.58f * dot(toEye * outline.shape->up, toSun);
    const float line = std::max(float(sight.width) / 150, 1.f), slope = 0.13f / size,
                sharp = 0.45f * clamp(size / (8 * line), 0, 1);

    eachRow(outline, part, [&](int y, Span, Span span) {
        const float high = float(y) + 0.5f;
        eachOpenGroup(part, y, span, [&](const Group &group) {
            const Floats depth = outline.plane / dot(group.ray, outline.normal);
            const Ints seen = (depth < group.depth()) & group.counts;
            if (!any(seen))
                return true;
            const Floats x = toFloats(Lane + group.x) + 0.5f;
            Floats inside = every(1e6f);
            for (const Edge &edge : edges)
                inside = smaller(inside, x * edge.inwards.x + (high * edge.inwards.y - edge.at));
            const Floats light = (x - middle.x + (high - middle.y)) * slope + tone;
            Vec3s rgb = mixed(every(deep), every(color), held(light * 2, 0, 1));
            rgb = mixed(rgb, every(bright), held(light * 2 - 1, 0, 1));
            rgb = mixed(rgb, every(bright), held(1.4f - inside / line, 0, 1) * sharp);
            group.paint(seen, rgb, depth);
            return true;
        });
    });
}

// The same for what most of a fight's picture shows, in a fraction of the time.
[[gnu::flatten]] void Painting::paintLevelGround(const Outline &outline, const Part &part) const
{
    const Sight::Face &face = *outline.shape;
    const Tones tones = this->tones(face.surface);
    const Vec3 sunny = lerp(tones.shady, tones.sunny, clamp(sight.toSun.y * 1.3f + 0.1f, 0, 1));
    const SurfaceTexture &texture = SurfaceTexture::of(face.pattern);
    const Vec3 right = toEye * face.right, up = toEye * face.up;
    const Vec2 origin{dot(face.right, sight.eye.position), dot(face.up, sight.eye.position)};
    const float density = std::max(std::abs(face.tiling.x), std::abs(face.tiling.y));
    const Vec2 moved = SurfaceTexture::shift(face.offset);

    eachRow(outline, part, [&](int y, Span, Span span) {
        const Vec3 first = ray(0, float(y));
        const float depth = outline.plane / dot(outline.normal, first);
        const Vec2 start = Vec2{dot(first, right), dot(first, up)} * depth + origin,
                   way = Vec2{right.x, up.x} * (step.x * depth);
        const int level = texture.level(depth * step.x * density);
        const Vec2 texels = face.tiling * texture.texelsPerMetre(level);
        const SurfaceTexture::Row pattern(texture, level, start * texels + moved / float(1 << level),
                                          way * texels);
        RowOfShadows shades(
            [&](Ints x) { return shadows.at(toFloats(x) * way.x + start.x, toFloats(x) * way.y + start.y); });
        const auto seenThere = [&, part = std::min(depth * depth * fog, MostFog)](Vec3 rgb) {
            return toPixels(every(lerp(rgb, horizon, part)));
        };
        const Pixels dark = seenThere({}), bright = seenThere(sunny), shady = seenThere(tones.shady);
        eachOpenGroup(part, y, span, [&](const Group &group) {
            const Floats before = group.depth();
            const Ints free = before > depth, seen = free & group.counts & isThere(face.surface, group);
            if (any(seen)) {
                const Floats shade = shades.at(group.x);
                const Pixels plain = any(shade > 0) ? mix(bright, shady, toInts(shade * 256)) : bright;
                group.paint(seen, face.pattern == Sight::Pattern::Plain
                                      ? plain
                                      : mix(dark, plain, pattern.at(group.x)));
                store(group.depths, seen ? every(depth) : before);
            }
            return any(free & ~seen);
        });
    });
}

[[gnu::flatten]] void Painting::paintSky(const Part &part) const
{
    const Vec3 zenith = toRgb(sight.zenith), plain = toRgb(sight.background);
    const auto paint = [&](const Group &group) {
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
    };
    for (int y = part.area.top; y < part.area.bottom; ++y)
        eachOpenGroup(part, y, {part.area.left, part.area.right}, [&](const Group &group) {
            paint(group);
            return true;
        });
}

// --- Lights

// The pixels of a row that lie within a radius around a place. The row leads to the right, and its first
// pixel lies at `first`, as seen from there.
Span within(float radius, Span row, Vec3 first, float pixelsPerMetre)
{
    radius = std::max(radius, 0.f);
    const float half = std::sqrt(std::max(radius * radius - first.y * first.y - first.z * first.z, 0.f));
    const auto pixel = [&](float x) {
        return int(clamp((x - first.x) * pixelsPerMetre + 1, float(row.first), float(row.end)));
    };
    return {pixel(-half), pixel(half)};
}

[[gnu::flatten]] void Painting::paintMark(const Spot &spot, const Part &part) const
{
    const Sight::Mark &mark = *spot.shape;
    const Vec3 center = seen(mark.center), normal = toEye * mark.normal;
    const float below = dot(center, normal), size = 1 / mark.radius;
    const float line = std::min(0.12f, 1.5f / mark.radius); // of a ring, in parts of its radius
    constexpr float fades = 6, left = 0.12f;                // behind who runs along it
    const Pixels color = toPixels(every(toRgb(mark.color)));
    const float alpha = float(mark.color.a) / 255;
    // While it fills, the front of that is bright.
    const bool isFilling = mark.isRing && mark.filled > 0 && mark.filled < 1;
    const float front = line * 0.8f;
    const Pixels bright = toPixels(every(toRgb(towards(mark.color, Color::hex(0xFFF4D8), 0.8f))));
    const Vec3 ahead = toEye * mark.ahead, aside = cross(normal, ahead);
    const float sine = std::sin(mark.angle * Radians) * size, cosine = std::cos(mark.angle * Radians) * size;
    const auto depthAt = [&](auto ray) { return below / dot(ray, normal); };
    const auto sharpAt = [&](auto depth) { return 1 / (depth * (2 * step.x * size) + 0.02f); };
    const bool isEven = std::abs(normal.x) < 1e-6f; // all that a row shows of it is equally far away
    // Only on the surface itself.
    const float thick = mark.isLevel ? mark.LevelWithin : 1e9f;
    const auto seenOf = [&](const Group &group, Floats depth) {
        const Floats off = absolute(depth - group.depth());
        return group.counts & (off < depth * 0.02f + 0.05f) &
               (off * absolute(dot(group.ray, normal)) < thick);
    };
    const auto paintRow = [&](int y, Span span) {
        if (span.empty())
            return;
        const float depthOfRow = depthAt(ray(0, float(y))), sharpOfRow = sharpAt(depthOfRow);
        eachGroup(part, y, span, [&](const Group &group) {
            const Floats depth = isEven ? every(depthOfRow) : depthAt(group.ray);
            const Ints seen = seenOf(group, depth);
            if (!any(seen))
                return;
            const Vec3s from = group.ray * depth - center;
            const Floats out = root(dot(from, from)) * size,
                         sharp = isEven ? every(sharpOfRow) : sharpAt(depth);
            Floats inside = 1 - out; // how far from its edge
            if (mark.angle < 180)
                inside = smaller(inside, dot(from, ahead) * sine - absolute(dot(from, aside)) * cosine);
            if (mark.breadth > 0)
                inside = smaller(inside, (mark.breadth - absolute(dot(from, aside))) * size);
            Floats strength = held(inside * sharp, 0, 1);
            if (mark.passed > 0)
                strength *= held((dot(from, ahead) * size - mark.passed) * (mark.radius / fades), left, 1);
            if (mark.isRing)
                strength *= larger(held((mark.filled - out) * sharp, 0, 1) * 0.4f,
                                   held((line - inside) * sharp, 0, 1));
            if (any(strength > 0))
                group.paint(seen, mix(group.before(), color, toInts(strength * (alpha * 256) + 0.5f)));
            if (isFilling) {
                const Floats edge =
                    held((front - absolute(mark.filled - out)) * sharp, 0, 1) * held(inside * sharp, 0, 1);
                if (any(edge > 0))
                    group.paint(seen, mix(group.before(), bright, toInts(edge * 230)));
            }
        });
    };
    // Most of a disc is of one colour, and most of a ring is free: both are found at once along a row that is
    // equally far away.
    const auto paintEvenRow = [&](int y, Span rest) {
        const Vec3 first = ray(0, float(y));
        const float depth = depthAt(first), soft = 1 / sharpAt(depth);
        const auto upTo = [&, row = rest](float out) {
            return within(out * mark.radius, row, first * depth - center, 1 / (step.x * depth));
        };
        const auto paintAround = [&](Span inner) {
            paintRow(y, {rest.first, inner.first}), paintRow(y, {inner.end, rest.end});
            rest = inner;
        };
        if (mark.isRing && mark.filled + front < 1 - line)
            paintAround(upTo(1 - line)), rest = upTo(mark.filled + front);
        paintAround(upTo(mark.isRing ? std::min(mark.filled - front, 1 - line) - soft : 1 - soft));
        const Ints share = toInts(every((mark.isRing ? 0.4f : 1) * alpha * 256 + 0.5f));
        eachGroup(part, y, rest, [&](const Group &group) {
            if (const Ints seen = seenOf(group, every(depth)); any(seen))
                group.paint(seen, mix(group.before(), color, share));
        });
    };
    const bool isPlain = isEven && mark.angle >= 180 && mark.breadth <= 0;
    const Spans disc(part.area, spot.outline);
    for (int y = part.area.top; y < part.area.bottom; ++y)
        if (const Span row = disc[y - part.area.top]; !row.empty())
            isPlain ? paintEvenRow(y, row) : paintRow(y, row);
}

// Four corners around two discs and all between them.
std::array<Vec2, 4> aroundStreak(Vec2 a, Vec2 b, float radiusA, float radiusB)
{
    const float length = (b - a).length(), thinner = radiusA - radiusB;
    const bool isOne = length < 2 * std::abs(thinner) + 1e-3f; // disc hides the other, or nearly so
    const float sine = isOne ? 0 : thinner / length, cosine = std::sqrt(1 - sine * sine);
    const float widest = std::max(radiusA, radiusB);
    const Vec2 along = length > 1e-3f ? (b - a) / length : Vec2{1, 0}, aside{-along.y, along.x};
    const float before = isOne ? widest : radiusA, beyond = isOne ? widest : radiusB;
    const Vec2 sideA = aside * (isOne ? widest : (radiusA + before * sine) / cosine),
               sideB = aside * (isOne ? widest : (radiusA - (length + beyond) * sine) / cosine);
    const Vec2 endA = a - along * before, endB = b + along * beyond;
    return {endA - sideA, endA + sideA, endB + sideB, endB - sideB};
}

// A link ends where the next one begins, and reaches beyond only as far as `beyond` tells.
std::array<Vec2, 4> aroundLink(Vec2 a, Vec2 b, float radiusA, float radiusB, float beyond)
{
    const Vec2 along = b - a, more = along * beyond;
    const Vec2 aside = Vec2{-along.y, along.x} / std::max(along.length(), 1e-3f);
    return {a - more - aside * radiusA, a - more + aside * radiusA, b + more + aside * radiusB,
            b + more - aside * radiusB};
}

void Painting::addLight(const Sight::Streak &streak)
{
    const PixelBox box = around(streak);
    if (box.cut(reached).empty() || (streak.colorA.a == 0 && streak.colorB.a == 0))
        return;
    const Vec2 a = toPixel(streak.a), b = toPixel(streak.b), along = b - a;
    const float widthA = std::max(streak.widthA / streak.a.z / step.x, 1.f);
    const float widthB = std::max(streak.widthB / streak.b.z / step.x, 0.5f);
    const float beyond = streak.isLink ? widthA * 0.04f / std::max(along.length(), 1e-3f) : 1e9f;
    lights.push_back(
        {{box, &streak},
         a,
         along,
         widthA,
         widthB,
         beyond,
         streak.isLink ? aroundLink(a, b, widthA, widthB, beyond) : aroundStreak(a, b, widthA, widthB)});
}

[[gnu::flatten]] void Painting::paintLight(const Light &light, const Part &part) const
{
    const Sight::Streak &streak = *light.shape;
    const Vec2 a = light.a, along = light.along;
    const float widthA = light.widthA, widthB = light.widthB, beyond = light.beyond;
    const Vec2 toWay = along / std::max(along.x * along.x + along.y * along.y, 1e-6f);
    const Vec3 colorA = toRgb(streak.colorA), colorB = toRgb(streak.colorB);
    const float alphaA = float(streak.colorA.a) / 255, alphaB = float(streak.colorB.a) / 255;
    const float nearest = std::min(streak.a.z, streak.b.z);
    struct Seen {
        Ints found;
        Floats way, out, width; // the last two squared
    };
    const auto see = [&](const Group &group) {
        const Floats fromX = toFloats(Lane + group.x) + (0.5f - a.x);
        const float fromY = float(group.y) + 0.5f - a.y;
        const Floats reached = fromX * toWay.x + fromY * toWay.y, way = held(reached, 0, 1);
        const Floats dx = fromX - way * along.x, dy = fromY - way * along.y,
                     width = way * (widthB - widthA) + widthA;
        const Floats out = dx * dx + dy * dy, depth = way * (streak.b.z - streak.a.z) + streak.a.z;
        const Ints ends = (reached > -beyond) & (reached < 1 + beyond);
        return Seen{group.counts & (out < width * width) & ends & (depth < group.depth()), way, out,
                    width * width};
    };
    const auto color = [&](const Group &group, const Seen &seen) {
        const auto &[found, way, out, width] = seen;
        const Floats inside = 1 - out / width, near = inside * inside;
        const Floats strength = held(near * (way * (alphaB - alphaA) + alphaA) * 1.4f, 0, 1);
        // White hot in its middle.
        const Vec3s rgb = mixed(mixed(every(colorA), every(colorB), way), every({255, 255, 255}),
                                near * near * near * 0.9f);
        return mixed(group.rgb(), rgb, strength);
    };
    eachTwoGroups(part, light.box, Spans(part.area, light.outline), nearest, see, color);
}

template<bool inStudio> void Painting::paintRounds(const Part &part) const
{
    const size_t strip = part.strip();
    const auto paint = [&](const auto &round) {
        if (reaches(round.box, part))
            round.surface.stuff == Sight::Stuff::Plain ? paintRound<inStudio, false>(round, part)
                                                       : paintRound<inStudio, true>(round, part);
    };
    for (const auto *lump : lumpStrips[strip])
        paint(*lump);
    for (const auto *limb : limbStrips[strip])
        paint(*limb);
}

void Painting::paint(const PixelBox &area, uint32_t *pixels, float *depths) const
{
    Openings openings((area.right + Lanes - 1) / Lanes + 1);
    const Part part{area, pixels, depths, openings};
    if (sight.kept)
        sight.kept->copy(area, pixels, depths);
    for (int y = area.top; y < area.bottom && !sight.kept; ++y)
        eachGroup(part, y, {area.left, area.right}, [](const Group &group) {
            store(group.depths, every(Nothing));
            __builtin_prefetch(group.pixels, 1, 2); // in order they come sooner
        });

    sight.isStudio ? paintRounds<true>(part) : paintRounds<false>(part);
    for (const Outline *face : faceStrips[part.strip()])
        if (reaches(face->box, part)) {
            const Sight::Surface &surface = face->shape->surface;
            surface.stuff == Sight::Stuff::Glass ? paintFacet(*face, part)
            : face->isLevel && !surface.snow     ? paintLevelGround(*face, part)
                                                 : paintFace(*face, part);
        }
    for (const auto *lump : lumpStrips[part.strip()])
        if (lump->surface.isBeacon && reaches(lump->box, part))
            paintSilhouette(*lump, part);
    for (const auto *limb : limbStrips[part.strip()])
        if (limb->surface.isBeacon && reaches(limb->box, part))
            paintSilhouette(*limb, part);
    if (!sight.keepsPicture && !sight.kept)
        paintSky(part);
    for (const Spot &mark : marks)
        if (reaches(mark.box, part))
            paintMark(mark, part);
    for (const Light *light : lightStrips[part.strip()])
        if (reaches(light->box, part))
            paintLight(*light, part);
}

} // namespace

// For a thread's rows, which are of no further use when they have been painted.
template<class One> static One *rowsOf(int width)
{
    thread_local std::vector<One> rows;
    rows.resize(std::max(rows.size(), size_t(Spans::Rows * width)));
    return rows.data();
}

void paintSight(const Sight &sight, Picture &picture, std::span<const PixelBox> parts)
{
    const PixelBox whole = Projection(sight).whole();
    std::vector<PixelBox> own;
    PixelBox reached;
    for (const PixelBox &part : parts) {
        const PixelBox area = part.cut(whole);
        reached = area.empty() ? reached : reached.with(area);
        for (int top = area.top, end; top < area.bottom && !area.empty(); top = end) {
            end = std::min((top / Spans::Rows + 1) * Spans::Rows, area.bottom);
            own.push_back({area.left, top, area.right, end});
        }
    }
    if (own.empty())
        return;
    const Painting painting(sight, picture.width(), picture.height(), reached);
    eachPart(own, sight.kept != nullptr, [&](const PixelBox &area) {
        painting.paint(area, picture.row(area.top), rowsOf<float>(picture.width()));
    });
}

void paintRows(const Sight &sight, int width, int height, const std::function<void(const SightRows &)> &take)
{
    const Painting painting(sight, width, height, {0, 0, width, height});
    inParallel(size_t((height + Spans::Rows - 1) / Spans::Rows), size_t(width * height), [&](size_t strip) {
        const int top = int(strip) * Spans::Rows, end = std::min(top + Spans::Rows, height);
        uint32_t *pixels = rowsOf<uint32_t>(width);
        float *depths = rowsOf<float>(width);
        std::fill_n(pixels, Spans::Rows * width, 0);
        painting.paint({0, top, width, end}, pixels, depths);
        take({top, end, pixels, depths});
    });
}

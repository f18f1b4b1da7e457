/*
 * Turns a solid into what a sight draws: faces for straight forms and panes, a limb for a ball, a
 * lump for Egg and the forms after it, and their shadows. Solid::show() finds place and ground,
 * leaves out what can't be seen even by its shadow, and picks the way by form. Straight forms
 * become a Prism, whose corners are reckoned both in the world, for normals and patterns, and in
 * the camera's space, for what the viewer sees.
 */
#include "engine/core/enum_names.h"
#include "engine/world/layers.h"
#include "engine/world/renderer.h"
#include "engine/world/sight.h"
#include <algorithm>

COMPONENT(Solid)

static constexpr std::string_view forms[] = {"Box",  "Ball", "Pillar", "Spike", "Roof", "Pyramid",
                                             "Pane", "Egg",  "Dome",   "Cone",  "Bell"};
ENUM_FIELD(Solid::Form, forms)

// What most solids say of their material, they can say without naming it.
const FieldTable &Solid::fields() const
{
    // The names stand in the same order as the fields after them, so a new one goes to the same
    // place in both lists.
    static const FieldTable table("form, size, top, isPiece, hasShadow, color, glow, shader", this, form,
                                  size, top, isPiece, hasShadow, material.color, material.glow,
                                  material.shader);
    return table;
}

// The shapes of straight things, and what they do to the ground.

static Sight::Surface surfaceOf(const Material &material)
{
    return inWeather({material.color, material.glow, material.get("shine")}, material);
}

namespace {
struct Corner {
    Vec3 place, seen; // in the world, and in the camera's space
};

// From a foot on the ground with corners around it, straight up, to a ridge or to a point.
struct Prism {
    const Place &place;
    const Place &toEye;
    Vec3 half;
    const std::vector<Vec2> &base; // clockwise from above, within -1 to 1
    Vec2 top;                      // its size there, in parts of the foot's

    Vec3 corner(size_t i, float y) const
    {
        // Above the middle the foot shrinks by `top`: a roof's {0, 1} brings its corners together
        // in pairs, which makes a ridge along z.
        const Vec2 at = base[i % base.size()] * (y > 0 ? top : Vec2{1, 1});
        return place({at.x * half.x, y * half.y, at.y * half.z});
    }
    void show(Sight &sight, Sight::Face face) const;
    void castShadow(Sight &sight, float ground) const;
};
} // namespace

static Sight::Face facing(Sight::Face face, std::span<const Corner> corners)
{
    const Vec3 first = corners[0].place, second = corners[1].place, third = corners[2].place;
    face.normal = normalized(cross(second - first, third - second));
    // Tilted by less than about 45 degrees counts as level. Such a face takes fixed directions,
    // since the cross product with Up would shrink to nothing on a flat one.
    const bool isLevel = std::abs(face.normal.y) > 0.7f;
    face.up = isLevel ? Vec3::Forward : Vec3::Up;
    face.right = isLevel ? Vec3::Right : normalized(cross(Vec3::Up, face.normal));
    face.isGround &= face.normal.y > 0.7f;
    if (!isLevel && face.pattern == Sight::Pattern::Slabs)
        face.pattern = Sight::Pattern::Bricks;
    face.foot = first.y;
    face.corners.reserve(corners.size());
    for (const Corner &corner : corners) {
        face.foot = std::min(face.foot, corner.place.y);
        face.corners.push_back(corner.seen);
    }
    if (isLevel)
        face.foot = -1e9f;
    return face;
}

// All of them lie beyond the same side of the picture.
static bool areOutside(std::span<const Corner> corners, const Viewpoint &sight)
{
    // Each side of the picture is a plane through the eye, so this also holds for corners behind
    // it. With a half width of 0.5, an x beyond 2 is outside at a depth of 4.
    const Vec2 half = sight.halfSize;
    const auto allLie = [&](auto beyond) {
        return std::ranges::all_of(corners, [&](const Corner &corner) { return beyond(corner.seen); });
    };
    return allLie([=](Vec3 at) { return at.x > at.z * half.x; }) ||
           allLie([=](Vec3 at) { return -at.x > at.z * half.x; }) ||
           allLie([=](Vec3 at) { return at.y > at.z * half.y; }) ||
           allLie([=](Vec3 at) { return -at.y > at.z * half.y; });
}

static void addFace(Sight &sight, const Sight::Face &face, std::span<const Corner> corners)
{
    // The eye is at the origin here, so a normal that points against the way to a corner faces it.
    // The order of corners therefore matters, and a face without area is dropped.
    const Vec3 a = corners[0].seen, b = corners[1].seen, c = corners[2].seen;
    if (dot(cross(b - a, c - b), a) < 0 && !areOutside(corners, sight)) // it is seen from the front
        sight.faces.push_back(facing(face, corners));
}

void Prism::show(Sight &sight, Sight::Face face) const
{
    std::vector<Corner> foot, lid;
    foot.reserve(base.size()), lid.reserve(base.size());
    for (size_t i = 0; i < base.size(); ++i) {
        const Vec3 below = corner(i, -1), above = corner(i, 1);
        foot.push_back({below, toEye(below)}), lid.push_back({above, toEye(above)});
    }
    for (size_t i = 0; i < base.size(); ++i) {
        const size_t next = (i + 1) % base.size();
        const Vec3 edge = lid[next].place - lid[i].place;
        // Where the top edge has shrunk to a point, a quad's first three corners would give no
        // normal, and addFace() would drop the face.
        if (dot(edge, edge) < 1e-6f)
            addFace(sight, face, std::array{foot[next], lid[next], foot[i]});
        else
            addFace(sight, face, std::array{foot[next], lid[next], lid[i], foot[i]});
    }
    if (top.x > 0 && top.y > 0)
        addFace(sight, face, lid);
}

// The outline around some points, clockwise.
static std::vector<Vec2> outline(std::vector<Vec2> points)
{
    // The points are walked from left to right and back, and each walk keeps one side of the
    // outline. There must be at least one. A square's (0,0), (0,1), (1,0), (1,1) become (0,0),
    // (0,1), (1,1), (1,0).
    std::sort(points.begin(), points.end(),
              [](Vec2 a, Vec2 b) { return a.x < b.x || (a.x == b.x && a.y < b.y); });
    std::vector<Vec2> around;
    for (const bool back : {false, true}) {
        const size_t first = around.size();
        for (const Vec2 point : points) {
            const auto turnsLeft = [&] {
                const Vec2 a = around[around.size() - 2], b = around.back();
                return (b.x - a.x) * (point.y - a.y) - (b.y - a.y) * (point.x - a.x) >= 0;
            };
            // Also drops repeated points and those on a straight line. `first` keeps the walk back
            // from undoing the walk there.
            while (around.size() >= first + 2 && turnsLeft())
                around.pop_back();
            around.push_back(point);
        }
        around.pop_back();
        if (!back)
            std::reverse(points.begin(), points.end());
    }
    return around;
}

static Vec2 shadowOf(Vec3 point, const Sight &sight, float ground)
{
    // Slides the point away from the sun down to the ground: from 2 above it, with the sun at
    // (0.6, 0.8, 0), x falls by 1.5. The least height of 0.1 keeps a low sun from casting endless
    // shadows.
    const Vec3 down = sight.toSun * ((point.y - ground) / std::max(sight.toSun.y, 0.1f));
    return {point.x - down.x, point.z - down.z};
}

void Prism::castShadow(Sight &sight, float ground) const
{
    std::vector<Vec2> points;
    for (size_t i = 0; i < base.size(); ++i)
        for (const float y : {-1.f, 1.f})
            points.push_back(shadowOf(corner(i, y), sight, ground));
    sight.shadows.push_back({{}, {}, 0, 0, outline(std::move(points))});
}

static const std::vector<Vec2> &corners(int count)
{
    // A map's entries stay where they are when others are added, so a Prism can keep a reference
    // to its base.
    static std::map<int, std::vector<Vec2>> known;
    std::vector<Vec2> &made = known[count];
    for (int i = int(made.size()); i < count; ++i) {
        // Half a step of turning sets a square's sides along the axes, and the longer reach puts
        // its corners at 1 and -1.
        const float angle = 2 * Pi * (float(i) + 0.5f) / float(count),
                    reach = count == 4 ? std::sqrt(2.f) : 1;
        made.push_back({std::sin(angle) * reach, std::cos(angle) * reach});
    }
    return made;
}

static Sight::Face faceOf(const Material &material, bool isGround)
{
    Sight::Face face;
    face.isGround = isGround;
    face.pattern = material.isShader("plain")   ? Sight::Pattern::Plain
                   : material.isShader("waves") ? Sight::Pattern::Waves
                   : material.isShader("turf")  ? Sight::Pattern::Turf
                                                : Sight::Pattern::Slabs;
    face.tiling = material.tiling, face.offset = material.offset;
    face.surface = surfaceOf(material);
    return face;
}

static void showSmooth(const Solid &solid, const Place &place, Sight &sight, const Place &toEye)
{
    const Vec3 half = solid.size / 2, center = toEye(place.position);
    const auto axis = [&](Vec3 way) { return toEye(place(way)) - center; };
    // Counts from Egg, so the lump's forms must stand in the same order as the solid's.
    sight.lumps.push_back({Sight::Lump::Form(solid.form - Solid::Egg), center, axis({half.x, 0, 0}),
                           axis({0, half.y, 0}), axis({0, 0, half.z}), solid.top, surfaceOf(solid.material)});
}

static void castSmoothShadow(const Solid &solid, const Place &place, Sight &sight, float ground)
{
    const Vec3 half = solid.size / 2;
    const float radius = std::min(half.x, half.z) * place.scale.x;
    // An egg's two circles lie inside it, so that their rims reach its tips: half sizes of 1 and 3
    // give a rise of 2.
    const float rise = solid.form == Solid::Egg ? std::max(half.y - half.x, 0.f) : half.y;
    sight.shadows.push_back({shadowOf(place({0, -rise, 0}), sight, ground),
                             shadowOf(place({0, rise, 0}), sight, ground),
                             radius,
                             solid.form == Solid::Egg ? radius : radius * std::max(solid.top, 0.2f),
                             {}});
}

static Prism prismOf(const Solid &solid, const Place &place, const Place &toEye)
{
    // A pillar gets six sides for each unit of its width, so 18 for a width of 3, but stays within
    // 10 to 40.
    const int round = std::clamp(int(solid.size.x * place.scale.x * 6), 10, 40);
    const int count = solid.form == Solid::Pillar ? round : solid.form == Solid::Spike ? 6 : 4;
    const bool tapers = solid.form == Solid::Spike || solid.form == Solid::Pyramid;
    const Vec2 top = tapers ? Vec2{solid.top, solid.top} : Vec2{solid.form == Solid::Roof ? 0.f : 1.f, 1};
    return {place, toEye, solid.size / 2, corners(count), top};
}

void Solid::show(Sight &sight, const Place &toEye) const
{
    Place place = object().world();
    const Vec3 half = size / 2;
    // A piece stands on its origin instead of being centred there.
    if (isPiece)
        place.position = place({0, half.y, 0});
    const Object *whole = isPiece ? static_cast<const Object *>(object().parent()) : nullptr;
    const float ground = whole ? whole->position().y : place({0, -half.y, 0}).y;
    const bool isGround = object().layer == Layer::Scene, casts = hasShadow && !isGround;

    const Vec3 center = place.position, seen = toEye(center);
    const float reach = distance(place(half), center) * 1.1f;
    // The highest point casts the farthest: 3 above the ground, with toSun.y at 0.5, makes 6.
    // Without this, a solid outside the picture would take its visible shadow along.
    const float shadow = casts ? (center.y + reach - ground) / std::max(sight.toSun.y, 0.1f) : 0;
    if (!sight.maySee(seen, reach + std::max(shadow, 0.f)))
        return;

    if (form == Ball) {
        const float radius = half.x * place.scale.x;
        sight.limbs.push_back({seen, seen, radius, radius, surfaceOf(material)});
        if (hasShadow)
            sight.shadows.push_back({{center.x, center.z}, {center.x, center.z}, radius, radius, {}});
    } else if (form == Pane) {
        std::array<Corner, 4> corners;
        for (size_t i = 0; i < 4; ++i) {
            // Runs around the rim: up at -x, across, and down at +x. With this one order,
            // addFace() shows a pane from one side only.
            const Vec3 at = place({i < 2 ? -half.x : half.x, i % 3 ? half.y : -half.y, 0});
            corners[i] = {at, toEye(at)};
        }
        addFace(sight, faceOf(material, false), corners);
    } else if (form >= Egg) {
        showSmooth(*this, place, sight, toEye);
        if (casts)
            castSmoothShadow(*this, place, sight, ground);
    } else {
        const Prism prism = prismOf(*this, place, toEye);
        prism.show(sight, faceOf(material, isGround));
        if (casts)
            prism.castShadow(sight, ground);
    }
}

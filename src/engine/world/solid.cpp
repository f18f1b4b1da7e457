#include "engine/core/enum_names.h"
#include "engine/world/layers.h"
#include "engine/world/renderer.h"
#include "engine/world/sight.h"
#include <algorithm>

COMPONENT(Solid)

static constexpr std::string_view forms[] = {"Box", "Ball", "Pillar", "Spike"};

bool parseField(std::string_view text, Solid::Form &form)
{
    return parseName(forms, text, form);
}
void formatField(Solid::Form form, std::string &out)
{
    out += forms[form];
}

// The shapes of straight things, and what they do to the ground.

static Sight::Surface surfaceOf(const Material &material)
{
    return inWeather({material.color, material.glow, material.get("shine")}, material);
}

namespace {
// From a foot on the ground with corners around it, straight up or to a point.
struct Prism {
    const Place &place;
    const Place &toEye;
    Vec3 half;
    std::vector<Vec2> base; // clockwise from above, within -1 to 1
    bool isPointed;

    Vec3 corner(size_t i, float y) const
    {
        const Vec2 at = base[i % base.size()] * (isPointed && y > 0 ? 0 : 1);
        return place({at.x * half.x, y * half.y, at.y * half.z});
    }
    void show(Sight &sight, Sight::Face face) const;
    void castShadow(Sight &sight) const;
};
} // namespace

static Sight::Face facing(Sight::Face face, const std::vector<Vec3> &corners, const Place &toEye)
{
    face.normal = normalized(cross(corners[1] - corners[0], corners[2] - corners[1]));
    const bool isLevel = std::abs(face.normal.y) > 0.7f;
    face.up = isLevel ? Vec3::Forward : Vec3::Up;
    face.right = isLevel ? Vec3::Right : normalized(cross(Vec3::Up, face.normal));
    face.isGround &= face.normal.y > 0.7f;
    if (!isLevel && face.pattern == Sight::Pattern::Slabs)
        face.pattern = Sight::Pattern::Bricks;
    face.foot = corners[0].y;
    for (const Vec3 corner : corners) {
        face.foot = std::min(face.foot, corner.y);
        face.corners.push_back(toEye(corner));
    }
    if (isLevel)
        face.foot = -1e9f;
    return face;
}

void Prism::show(Sight &sight, Sight::Face face) const
{
    std::vector<Vec3> top;
    for (size_t i = 0; i < base.size(); ++i) {
        std::vector<Vec3> side{corner(i + 1, -1), corner(i + 1, 1), corner(i, 1), corner(i, -1)};
        if (isPointed)
            side.erase(side.begin() + 2);
        sight.faces.push_back(facing(face, side, toEye));
        top.push_back(corner(i, 1));
    }
    if (!isPointed)
        sight.faces.push_back(facing(face, top, toEye));
}

// The outline around some points, clockwise.
static std::vector<Vec2> outline(std::vector<Vec2> points)
{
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

void Prism::castShadow(Sight &sight) const
{
    std::vector<Vec2> points;
    const float foot = corner(0, -1).y;
    for (size_t i = 0; i < base.size(); ++i)
        for (const float y : {-1.f, 1.f}) {
            const Vec3 from = corner(i, y),
                       down = sight.toSun * ((from.y - foot) / std::max(sight.toSun.y, 0.1f));
            points.push_back({from.x - down.x, from.z - down.z});
        }
    sight.shadows.push_back({{}, {}, 0, 0, outline(std::move(points))});
}

static std::vector<Vec2> corners(int count)
{
    std::vector<Vec2> made;
    for (int i = 0; i < count; ++i) {
        const float angle = 2 * Pi * (float(i) + 0.5f) / float(count),
                    reach = count == 4 ? std::sqrt(2.f) : 1;
        made.push_back({std::sin(angle) * reach, std::cos(angle) * reach});
    }
    return made;
}

void Solid::show(Sight &sight, const Place &toEye) const
{
    const Place &place = object().world();
    const bool isGround = object().layer == Layer::Scene;
    const float reach = (size * place.scale).length() * (isGround ? 0.5f : 1.5f); // with its shadow
    if (!sight.maySee(toEye(place.position), reach))
        return;
    if (form == Ball) {
        const float radius = size.x / 2 * place.scale.x;
        const Vec3 center = place.position;
        sight.limbs.push_back({toEye(center), toEye(center), radius, radius, surfaceOf(material)});
        sight.shadows.push_back({{center.x, center.z}, {center.x, center.z}, radius, radius, {}});
        return;
    }
    const int round = std::clamp(int(size.x * place.scale.x * 6), 10, 40); // corners
    const Prism prism{place, toEye, size / 2,
                      corners(form == Box      ? 4
                              : form == Pillar ? round
                                               : 6),
                      form == Spike};
    Sight::Face face;
    face.isGround = isGround;
    face.pattern = material.isShader("plain")   ? Sight::Pattern::Plain
                   : material.isShader("waves") ? Sight::Pattern::Waves
                   : material.isShader("turf")  ? Sight::Pattern::Turf
                                                : Sight::Pattern::Slabs;
    face.tiling = material.tiling, face.offset = material.offset;
    face.surface = surfaceOf(material);
    prism.show(sight, std::move(face));
    if (!isGround)
        prism.castShadow(sight);
}

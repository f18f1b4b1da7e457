/*
 * Finds the box of pixels that each kind of shape covers. Shapes come in the camera's space, save
 * marks, which are turned into it first; all end in the same step, which takes the extremes of
 * some pixels and cuts them to the picture. A flat face is clipped at the nearest plane, while a
 * limb, lump, streak or mark that reaches it gets an empty box.
 */
#include "engine/world/projection.h"
#include "engine/world/lump_shape.h"
#include <algorithm>

// The sight is kept by reference, so it must outlive this. With a half width of 1 and 200 pixels,
// a step is 0.01.
Projection::Projection(const Sight &sight)
    : sight(sight),
      step(sight.halfSize.x * 2 / float(sight.width), sight.halfSize.y * 2 / float(sight.height)),
      toEye(sight.eye.rotation.inverse())
{
}

// What lies behind the nearest plane is cut off, since it has no place in the picture.
std::vector<Vec2> Projection::outline(std::span<const Vec3> corners) const
{
    std::vector<Vec2> kept;
    // One plane adds at most one corner to a convex shape: a triangle with one corner behind
    // becomes a quadrilateral.
    kept.reserve(corners.size() + 1);
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec3 a = corners[i], b = corners[(i + 1) % corners.size()];
        if (a.z >= sight.nearest)
            kept.push_back(toPixel(a));
        // Only an edge with its ends on different sides gets here, so the depths differ and the
        // division holds. From depth 1 to -1 with the plane at 0.5, the cut lies a quarter of the
        // way along.
        if ((a.z >= sight.nearest) != (b.z >= sight.nearest))
            kept.push_back(toPixel(a + (b - a) * ((sight.nearest - a.z) / (b.z - a.z))));
    }
    return kept;
}

PixelBox Projection::around(std::span<const Vec2> pixels) const
{
    // The extremes of an empty range are undefined, and a face wholly behind the plane leaves no
    // corners.
    if (pixels.empty())
        return {};
    const auto [left, right] = std::ranges::minmax(pixels, {}, &Vec2::x);
    const auto [top, bottom] = std::ranges::minmax(pixels, {}, &Vec2::y);
    // Limited first, since turning a float beyond int's range into an int is undefined.
    const auto at = [](float x) { return int(clamp(x, -1e6f, 1e6f)); };
    // Right and bottom are exclusive, so 12.7 becomes 13 and pixel 12 stays inside.
    return whole().cut({at(left.x), at(top.y), at(right.x) + 1, at(bottom.y) + 1});
}

// The outermost rays that touch a ball, along one axis of the picture.
static std::pair<float, float> touchingRays(float aside, float ahead, float radius)
{
    // Slopes, sideways per unit of depth. A ball of radius 3 straight ahead at 5 gives 16, a width
    // of 12, and rays at -0.75 and 0.75. The ball must lie wholly ahead, or this is no longer
    // positive.
    const float squared = ahead * ahead - radius * radius;
    const float width = radius * std::sqrt(std::max(aside * aside + squared, 0.f));
    return {(aside * ahead - width) / squared, (aside * ahead + width) / squared};
}

PixelBox Projection::around(const Sight::Limb &limb) const
{
    if (!(std::min(limb.a.z - limb.radiusA, limb.b.z - limb.radiusB) > sight.nearest))
        return {};
    const auto [leftA, rightA] = touchingRays(limb.a.x, limb.a.z, limb.radiusA);
    const auto [leftB, rightB] = touchingRays(limb.b.x, limb.b.z, limb.radiusB);
    const auto [lowA, highA] = touchingRays(limb.a.y, limb.a.z, limb.radiusA);
    const auto [lowB, highB] = touchingRays(limb.b.y, limb.b.z, limb.radiusB);
    // Slopes are already divided by depth, hence the 1. Up is positive in space but rows count
    // downwards, so the highest slope goes with the left one.
    return around(std::array{toPixel({std::min(leftA, leftB), std::max(highA, highB), 1}),
                             toPixel({std::max(rightA, rightB), std::min(lowA, lowB), 1})});
}

PixelBox Projection::around(const Sight::Lump &lump) const
{
    const Vec3 at = lump.center;
    const float front = at.z - reachOf(lump, Vec3::Forward);
    if (!(front > sight.nearest))
        return {};
    // Across the ray to its middle, and as large as that looks at its nearest.
    const Vec2 across{reachOf(lump, {1, 0, -at.x / at.z}) / step.x,
                      reachOf(lump, {0, 1, -at.y / at.z}) / step.y};
    return around(std::array{toPixel(at) - across / front, toPixel(at) + across / front});
}

PixelBox Projection::around(const Sight::Streak &streak) const
{
    if (!(std::min(streak.a.z, streak.b.z) > sight.nearest))
        return {};
    const Vec2 a = toPixel(streak.a), b = toPixel(streak.b);
    // The wider end on the picture counts for both, with a pixel to spare so that a thin streak
    // keeps a box.
    const float width = std::max(streak.widthA / streak.a.z, streak.widthB / streak.b.z) / step.x + 1;
    const Vec2 reach{width, width};
    return around(std::array{a - reach, a + reach, b - reach, b + reach});
}

PixelBox Projection::around(const Sight::Mark &mark) const
{
    // A limb whose ends coincide is a ball, which serves as the mark's bounds.
    const Vec3 center = seen(mark.center);
    return around(Sight::Limb{center, center, mark.radius, mark.radius, {}});
}

/*
 * Works out which pixels of a row a round shape may fill. A Hull keeps, for sixteen directions in
 * the picture, how far the shape reaches from its middle in pixels, and Hull::within() cuts rows
 * with those sides. Reach is divided by the shape's nearest depth, so the hull errs outwards; that
 * depth must be above 0.
 */
#include "engine/world/spans.h"

namespace {
// Where a ray that touches a shape passes: leads from its middle to where it looks the farthest in a
// direction of the picture, in pixels at a depth of 1.
Vec3s wayAside(const Projection &view, Vec3 middle, Floats x, Floats y)
{
    // At right angles to the middle, so that a point straight before or behind it counts as no
    // reach. `up` is turned over because rows count downwards.
    const Floats right = x / view.step.x, up = y / -view.step.y;
    return {right, up, (right * middle.x + up * middle.y) / -middle.z};
}

Floats length(Vec3s v)
{
    return root(dot(v, v));
}

// How far a lump stands out from its middle.
Floats reachOf(const Sight::Lump &lump, Vec3s way)
{
    const Floats x = dot(way, lump.x), y = dot(way, lump.y), z = dot(way, lump.z);
    if (lump.form == Sight::Lump::Ball)
        return root(x * x + y * y + z * z);
    if (lump.form == Sight::Lump::Box)
        return absolute(x) + absolute(y) + absolute(z);
    const Floats around = root(x * x + z * z);
    // The flat foot lies one y below the middle, with a half ball of twice that height on it:
    // straight up, a y of 1 gives 2 - 1 = 1.
    if (lump.form == Sight::Lump::Dome)
        return (y > 0 ? root(x * x + z * z + 4 * y * y) : around) - y;
    const float foot = lump.form == Sight::Lump::Bell ? std::max(lump.top, 1.f) : 1;
    return larger(around * foot - y, around * lump.top + y);
}

constexpr float sine(int sixteenths) // of a whole turn
{
    constexpr float quarter[] = {0, 0.38268343f, 0.70710678f, 0.92387953f, 1};
    // Negative numbers work too: -5 becomes 11, so rest is 3 and the sine about -0.92.
    const int at = sixteenths & 15, rest = at & 7;
    return (at < 8 ? 1.f : -1.f) * quarter[rest <= 4 ? rest : 8 - rest];
}
constexpr auto directions = [] {
    struct {
        float x[16], y[16];
    } all{};
    for (int side = 0; side < 16; ++side)
        all.x[side] = sine(side + 4), all.y[side] = sine(side);
    return all;
}();
} // namespace

Hull::Hull(const Projection &view, const Sight::Limb &limb) : middle(view.toPixel(limb.a))
{
    const Vec2 along = view.toPixel(limb.b) - middle;
    for (int side = 0; side < Sides; side += Lanes) {
        const Floats x = load<Floats>(directions.x + side), y = load<Floats>(directions.y + side);
        const auto ball = [&](Vec3 center, float radius) {
            return length(wayAside(view, center, x, y)) * (radius / (center.z - radius));
        };
        // Sides are measured from the middle of a, so the way to b is added. Being convex, a hull
        // around both balls also holds what is between them.
        store(sides + side,
              larger(ball(limb.a, limb.radiusA), ball(limb.b, limb.radiusB) + (x * along.x + y * along.y)));
    }
}

Hull::Hull(const Projection &view, const Sight::Lump &lump) : middle(view.toPixel(lump.center))
{
    const float front = lump.center.z - reachOf(lump, every(-Vec3::Forward))[0];
    for (int side = 0; side < Sides; side += Lanes) {
        const Floats x = load<Floats>(directions.x + side), y = load<Floats>(directions.y + side);
        store(sides + side, reachOf(lump, wayAside(view, lump.center, x, y)) / front);
    }
}

Spans Hull::within(const PixelBox &part) const
{
    Spans spans;
    for (int row = 0; row < Spans::Rows; row += Lanes) {
        const Floats below = toFloats(Lane + (part.top + row)) + (0.5f - middle.y);
        Floats left = every(1e6f), right = every(1e6f);
        for (int side = -3; side <= 3; ++side) { // all but the upper and the lower one
            // A side at 45 degrees, 10 away, meets a row 4 below the middle at 14.1 - 4 = 10.1 to
            // the right. The two left out would divide by 0.
            const float slope = sine(side) / sine(side + 4), length = 1 / sine(side + 4);
            right = smaller(right, sides[side & 15] * length - below * slope);
            left = smaller(left, sides[8 - side] * length - below * slope);
        }
        constexpr float Spare = 0.1f; // for what was rounded
        spans.set(row, part, (middle.x - Spare) - left, right + (middle.x + Spare));
    }
    return spans;
}

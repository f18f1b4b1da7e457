#include "engine/world/shape.h"
#include <algorithm>

static constexpr float Touching = 1e-4f;

static float &axis(Vec3 &v, int i)
{
    return i == 0 ? v.x : i == 1 ? v.y : v.z;
}

Vec3 Shape::reach() const
{
    Vec3 all{radius, radius, radius};
    if (turn == Quat())
        return all + half;
    for (const Vec3 side : {Vec3{half.x, 0, 0}, Vec3{0, half.y, 0}, Vec3{0, 0, half.z}}) {
        const Vec3 turned = turn * side;
        all += {std::abs(turned.x), std::abs(turned.y), std::abs(turned.z)};
    }
    return all;
}

// All below works on the core: the shape without its radius.
static Vec3 nearestInCore(const Shape &shape, Vec3 point)
{
    if (shape.half == Vec3())
        return shape.center;
    const auto inside = [half = shape.half](Vec3 at) {
        return Vec3(clamp(at.x, -half.x, half.x), clamp(at.y, -half.y, half.y), clamp(at.z, -half.z, half.z));
    };
    const Vec3 way = point - shape.center;
    return shape.center + shape.turn * inside(shape.turn.inverse() * way);
}

struct Gap {
    Vec3 a, b;
};

// Going to and fro between two convex cores ends at their nearest points, or at a common one.
static Gap nearestPoints(const Shape &a, const Shape &b)
{
    Gap gap{a.center, {}};
    for (int i = 0; i < 24; ++i) {
        gap.b = nearestInCore(b, gap.a);
        const Vec3 next = nearestInCore(a, gap.b);
        const bool still = (next - gap.a).squared() < 1e-10f;
        gap.a = next;
        if (still)
            break;
    }
    return gap;
}

static bool isUpright(const Shape &shape)
{
    return shape.turn == Quat() || shape.half == Vec3();
}

// From one core to the other. Who walks stands upright, and a crowd asks for many: between such cores the way
// is known at once.
static Vec3 wayBetween(const Shape &a, const Shape &b)
{
    if (isUpright(a) && isUpright(b)) {
        const Vec3 way = a.center - b.center, room = a.half + b.half;
        const auto beyond = [](float way, float room) { return way - clamp(way, -room, room); };
        return {beyond(way.x, room.x), beyond(way.y, room.y), beyond(way.z, room.z)};
    }
    const Gap gap = nearestPoints(a, b);
    return gap.a - gap.b;
}

bool overlap(const Shape &a, const Shape &b)
{
    const float reach = a.radius + b.radius + Touching;
    return wayBetween(a, b).squared() < reach * reach;
}

Vec3 wayOut(const Shape &moving, const Shape &still)
{
    const Vec3 apart = wayBetween(moving, still);
    const float reach = moving.radius + still.radius, squared = apart.squared();
    if (squared >= reach * reach)
        return {};
    if (const float distance = std::sqrt(squared); distance > Touching)
        return apart * ((reach - distance) / distance);

    // Deep inside: out through the nearest side.
    const Gap gap = nearestPoints(moving, still);
    Vec3 half = still.half, local = still.turn.inverse() * (gap.a - still.center), out;
    int nearest = 0;
    const auto depth = [&](int i) { return axis(half, i) - std::abs(axis(local, i)); };
    for (int i : {2, 1})
        if (depth(i) < depth(nearest))
            nearest = i;
    axis(out, nearest) = std::copysign(depth(nearest) + reach, axis(local, nearest));
    return still.turn * out;
}

float enters(Vec3 origin, Vec3 direction, float length, const Shape &shape)
{
    // The sides of the whole box first: exact when its edges are not round.
    Vec3 from = shape.turn.inverse() * (origin - shape.center), along = shape.turn.inverse() * direction;
    Vec3 half = shape.half + Vec3::One * shape.radius;
    float in = 0, out = length;
    for (int i = 0; i < 3; ++i) {
        const float start = axis(from, i), step = axis(along, i), side = axis(half, i);
        if (std::abs(step) < 1e-9f) {
            if (std::abs(start) > side)
                return -1;
            continue;
        }
        const float a = (-side - start) / step, b = (side - start) / step;
        in = std::max(in, std::min(a, b));
        out = std::min(out, std::max(a, b));
    }
    if (in > out)
        return -1;
    if (shape.radius == 0)
        return in;
    // Then on towards the round surface, each time as far as nothing can be in the way.
    while (in <= out) {
        const Vec3 point = origin + direction * in;
        const float free = distance(point, nearestInCore(shape, point)) - shape.radius;
        if (free < Touching)
            return in;
        in += std::max(free, in * 1e-6f); // far away a shorter step would be none
    }
    return -1;
}

#include "engine/math/vector.h"
#include <algorithm>

static float over(float a, float b)
{
    return b == 0 ? 0 : a / b;
}
static Vec3 over(Vec3 a, Vec3 b)
{
    return {over(a.x, b.x), over(a.y, b.y), over(a.z, b.z)};
}

static Quat normalized(Quat q)
{
    const float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
    return length > 0 ? Quat{q.x / length, q.y / length, q.z / length, q.w / length} : Quat{};
}

static float dot(Quat a, Quat b)
{
    return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
}

Quat Quat::around(Vec3 axis, float degrees)
{
    const Vec3 unit = ::normalized(axis) * std::sin(degrees * Radians / 2);
    return {unit.x, unit.y, unit.z, std::cos(degrees * Radians / 2)};
}

Quat Quat::euler(Vec3 degrees)
{
    return around(Vec3::Up, degrees.y) * around(Vec3::Right, degrees.x) * around(Vec3::Forward, degrees.z);
}

Vec3 Quat::euler() const
{
    const float sine = clamp(2 * (w * x - y * z), -1, 1);
    Vec3 turn;
    if (std::abs(sine) > 0.99999f) {
        // Looking straight up or down: yaw and roll are one turn, told as yaw.
        turn = {std::copysign(Pi / 2, sine), 2 * std::atan2(y, w), 0};
    } else {
        turn = {std::asin(sine), std::atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)),
                std::atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z))};
    }
    auto positive = [](float radians) {
        const float degrees = radians / Radians;
        return degrees < 0 ? degrees + 360 : degrees;
    };
    return {positive(turn.x), positive(turn.y), positive(turn.z)};
}

Quat Quat::look(Vec3 forward, Vec3 up)
{
    const Vec3 z = ::normalized(forward);
    if (z == Vec3{})
        return {};
    Vec3 x = ::normalized(cross(up, z));
    if (x == Vec3{})
        x = Vec3::Right;
    const Vec3 y = cross(z, x);
    // From the three axes, by the largest component, so that nothing is divided by almost zero.
    const float trace = x.x + y.y + z.z;
    if (trace > 0) {
        const float s = std::sqrt(trace + 1) * 2;
        return {(y.z - z.y) / s, (z.x - x.z) / s, (x.y - y.x) / s, s / 4};
    }
    if (x.x > y.y && x.x > z.z) {
        const float s = std::sqrt(1 + x.x - y.y - z.z) * 2;
        return {s / 4, (x.y + y.x) / s, (z.x + x.z) / s, (y.z - z.y) / s};
    }
    if (y.y > z.z) {
        const float s = std::sqrt(1 + y.y - x.x - z.z) * 2;
        return {(x.y + y.x) / s, s / 4, (y.z + z.y) / s, (z.x - x.z) / s};
    }
    const float s = std::sqrt(1 + z.z - x.x - y.y) * 2;
    return {(z.x + x.z) / s, (y.z + z.y) / s, s / 4, (x.y - y.x) / s};
}

float angleBetween(Quat a, Quat b)
{
    return 2 * std::acos(std::min(std::abs(dot(a, b)), 1.0f)) / Radians;
}

float angleBetween(Vec3 a, Vec3 b)
{
    const float lengths = std::sqrt(a.squared() * b.squared());
    return lengths < 1e-15f ? 0 : std::acos(clamp(dot(a, b) / lengths, -1, 1)) / Radians;
}

Quat slerp(Quat a, Quat b, float t)
{
    t = clamp(t, 0, 1);
    float cosine = dot(a, b);
    if (cosine < 0) {
        b = {-b.x, -b.y, -b.z, -b.w};
        cosine = -cosine;
    }
    float fromA = 1 - t, fromB = t;
    if (cosine < 0.9995f) {
        const float angle = std::acos(cosine);
        fromA = std::sin(fromA * angle) / std::sin(angle);
        fromB = std::sin(fromB * angle) / std::sin(angle);
    }
    return normalized(Quat{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
                           a.w * fromA + b.w * fromB});
}

Vec3 slerp(Vec3 a, Vec3 b, float t)
{
    t = clamp(t, 0, 1);
    const float length = lerp(a.length(), b.length(), t);
    const Vec3 from = normalized(a), to = normalized(b);
    if (from == Vec3{} || to == Vec3{})
        return lerp(a, b, t);
    Vec3 axis = normalized(cross(from, to));
    if (axis == Vec3{}) {
        if (dot(from, to) > 0)
            return from * length;
        axis = normalized(cross(from, std::abs(from.y) < 0.9f ? Vec3::Up : Vec3::Right));
    }
    return Quat::around(axis, angleBetween(from, to) * t) * from * length;
}

Vec3 smoothDamp(Vec3 from, Vec3 target, Vec3 &velocity, float time, float delta)
{
    if (delta <= 0)
        return from;
    const float omega = 2 / std::max(time, 0.0001f);
    const float x = omega * delta;
    const float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    const Vec3 change = from - target;
    const Vec3 pull = (velocity + change * omega) * delta;
    velocity = (velocity - pull * omega) * decay;
    const Vec3 next = target + (change + pull) * decay;
    if (dot(target - from, next - target) > 0) {
        velocity = {};
        return target;
    }
    return next;
}

Vec3 Place::inverse(Vec3 point) const
{
    return over(rotation.inverse() * (point - position), scale);
}

Place Place::relativeTo(const Place &above) const
{
    return {above.inverse(position), above.rotation.inverse() * rotation, over(scale, above.scale)};
}

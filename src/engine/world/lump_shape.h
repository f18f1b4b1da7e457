#pragma once
#include "engine/world/limb_shape.h"

// How far a lump may stand out from its middle, times the length of `way`.
inline float reachOf(const Sight::Lump &lump, Vec3 way)
{
    const float x = dot(lump.x, way), y = dot(lump.y, way), z = dot(lump.z, way);
    if (lump.form == Sight::Lump::Ball)
        return std::sqrt(x * x + y * y + z * z);
    if (lump.form == Sight::Lump::Box)
        return std::abs(x) + std::abs(y) + std::abs(z);
    return std::sqrt(x * x + z * z) * std::max(lump.top, 1.f) + std::abs(y);
}

// Where rays enter a lump. They are followed in its own space, where it fills -1 to 1 on every axis, from the
// place where they come by its middle.
class LumpShape {
public:
    explicit LumpShape(const Sight::Lump &lump)
        : center(lump.center), form(lump.form), front(lump.center.z - reachOf(lump, Vec3::Forward))
    {
        const float volume = dot(lump.x, cross(lump.y, lump.z));
        toX = cross(lump.y, lump.z) / volume, toY = cross(lump.z, lump.x) / volume;
        toZ = cross(lump.x, lump.y) / volume;
        const float middle = (1 + lump.top) / 2, slope = (lump.top - 1) / 2, top = lump.top * lump.top;
        const Vec3 profiles[] = {{1, 0, -1},
                                 {0.75f, -0.5f, -0.25f},
                                 {middle * middle, 2 * middle * slope, slope * slope},
                                 {top + (1 - top) / 4, (top - 1) / 2, (1 - top) / 4},
                                 {}};
        profile = profiles[lump.form];
    }

    float nearest() const { return front; }
    OwnSpace own() const
    {
        const bool isBall = form <= Sight::Lump::Dome, isBox = form == Sight::Lump::Box;
        return {center, toX, toY, toZ, normalized(toX), normalized(toZ), isBall, !isBall, isBox};
    }

    LimbShape::Hit meet(Vec3s ray) const
    {
        const Vec3s from = own(ray * (Floats{} + center.z) - center), d = own(ray);
        const auto hit = form == Sight::Lump::Ball  ? meetBall(from, d)
                         : form == Sight::Lump::Box ? meetBox(from, d)
                                                    : meetRound(from, d);
        return {hit.found, hit.depth + center.z,
                toX * hit.normal.x + toY * hit.normal.y + toZ * hit.normal.z};
    }

private:
    Vec3s own(Vec3s v) const { return {dot(v, toX), dot(v, toY), dot(v, toZ)}; }
    static Floats against(Floats d) { return d > 0 ? Floats{} - 1 : Floats{} + 1; }

    static LimbShape::Hit meetBall(Vec3s from, Vec3s d)
    {
        const Floats a = dot(d, d), b = dot(from, d), h = b * b - a * (dot(from, from) - 1);
        const Floats way = -(b + root(h)) / a;
        return {h >= 0, way, follow(from, d, way)};
    }
    LimbShape::Hit meetRound(Vec3s from, Vec3s d) const
    {
        // Outside is where a * way^2 + 2 * b * way + c is above 0.
        const Floats widening = profile.y / 2 + profile.z * from.y;
        const Floats a = d.x * d.x + d.z * d.z - profile.z * d.y * d.y;
        const Floats b = from.x * d.x + from.z * d.z - widening * d.y;
        const Floats c = from.x * from.x + from.z * from.z - profile.x - (widening + profile.y / 2) * from.y;
        const Floats h = b * b - a * c, way = -(b + root(h)) / a;
        const Floats end = against(d.y), toEnd = (end - from.y) / d.y;
        const Ints onEnd = (a * toEnd + 2 * b) * toEnd + c < 0;
        const Vec3s at = follow(from, d, way);
        return {onEnd | ((h >= 0) & (at.y * at.y <= 1)), onEnd ? toEnd : way,
                choose(onEnd, {Floats{}, end, Floats{}}, {at.x, -profile.y / 2 - profile.z * at.y, at.z})};
    }
    static LimbShape::Hit meetBox(Vec3s from, Vec3s d)
    {
        const Vec3s side{against(d.x), against(d.y), against(d.z)};
        const Floats x = (side.x - from.x) / d.x, y = (side.y - from.y) / d.y, z = (side.z - from.z) / d.z;
        const Floats xy = x > y ? x : y, way = xy > z ? xy : z;
        const Vec3s at = follow(from, d, way), squared{at.x * at.x, at.y * at.y, at.z * at.z};
        // Lit as if its edges were worn round.
        const auto steep = [](Floats v, Floats v2) {
            const Floats v4 = v2 * v2, v8 = v4 * v4;
            return v * v8 * v8;
        };
        return {(squared.x < 1.001f) & (squared.y < 1.001f) & (squared.z < 1.001f),
                way,
                {steep(at.x, squared.x), steep(at.y, squared.y), steep(at.z, squared.z)}};
    }

    Vec3 center;
    Sight::Lump::Form form;
    float front;
    Vec3 toX, toY, toZ;
    Vec3 profile; // its radius squared at a height: x + y * height + z * height^2
};

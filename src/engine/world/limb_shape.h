#pragma once
#include "engine/draw/lanes.h"
#include "engine/world/sight.h"

// A shape's own space, in which it fills about -1 to 1: y leads from its tip to its root, x and z around
// that.
struct OwnSpace {
    Vec3 origin, x, y, z;
    Vec3 aside, ahead; // the ways of x and z, one unit long
    bool isBall = false, hasFlatEnds = false, isBox = false;

    Vec3 up() const { return cross(ahead, aside); }
    Vec3s at(Vec3s place) const
    {
        const Vec3s from = place - origin;
        return {dot(from, x), dot(from, y), dot(from, z)};
    }
};

// Where rays enter the hull around two balls. All is reckoned from the place where a ray comes by the first
// one: far from the camera the numbers would be too large for what is small.
class LimbShape {
public:
    explicit LimbShape(const Sight::Limb &limb)
        : a(limb.a), along(limb.b - limb.a), radiusA(limb.radiusA), radiusB(limb.radiusB),
          thinner(radiusA - radiusB), body(along.squared() - thinner * thinner)
    {
        if (body > 1e-8f)
            return;
        // One ball hides the other.
        if (radiusB > radiusA)
            a = limb.b;
        radiusA = std::max(radiusA, radiusB);
    }

    float nearest() const { return a.z + std::min(along.z, 0.f) - std::max(radiusA, radiusB); } // at most

    OwnSpace own() const
    {
        const float radius = std::max(radiusA, radiusB);
        if (body <= 1e-8f)
            return {a,           Vec3::Right / radius, Vec3::Up / radius, Vec3::Forward / radius,
                    Vec3::Right, Vec3::Forward};
        const Vec3 aside = normalized(cross(along, {0.3f, 0.1f, 1})), ahead = normalized(cross(aside, along));
        return {a + along / 2, aside / radius, along * (-2 / along.squared()), ahead / radius, aside, ahead};
    }

    struct Hit {
        Ints found;
        Floats depth;
        Vec3s normal; // of any length
    };
    Hit meet(Vec3s d) const
    {
        const Vec3s from = d * (Floats{} + a.z) - a;
        const Floats d2 = dot(d, d);
        if (body <= 1e-8f)
            return meetBall(d, d2, from, Floats{} + radiusA);
        // The tapered body; beyond its ends, the ball there.
        const Floats toAlong = dot(d, along), onAxis = dot(from, along), taper = Floats{} + thinner * radiusA;
        const Floats k2 = body * d2 - toAlong * toAlong;
        const Floats k1 = body * dot(d, from) + toAlong * (taper - onAxis);
        const Floats k0 =
            body * dot(from, from) + onAxis * (2 * taper - onAxis) - along.squared() * radiusA * radiusA;
        const Floats h = k1 * k1 - k0 * k2;
        const Floats way = -(root(h) + k1) / k2, place = onAxis - taper + way * toAlong;
        const Ints onBody = (place > 0) & (place < body), nearA = place <= 0;
        const Hit side{h >= 0, way + a.z, follow(from, d, way) * (Floats{} + body) - along * place};
        if (!any(~onBody & side.found))
            return side;
        const Hit ball = meetBall(d, d2, choose(nearA, from, from - along),
                                  nearA ? Floats{} + radiusA : Floats{} + radiusB);
        return {side.found & (onBody | ball.found), onBody ? side.depth : ball.depth,
                choose(onBody, side.normal, ball.normal)};
    }

private:
    Hit meetBall(Vec3s d, Floats d2, Vec3s from, Floats radius) const
    {
        const Floats toward = -dot(d, from), h = toward * toward - d2 * (dot(from, from) - radius * radius);
        const Floats way = (toward - root(h)) / d2;
        return {h >= 0, way + a.z, follow(from, d, way)};
    }
    Vec3 a, along;
    float radiusA, radiusB, thinner, body;
};

#pragma once
#include "engine/draw/painter.h"
#include "engine/world/sight.h"

// Where the shapes of a sight lie in its picture. What can't be seen has an empty box.
class Projection {
public:
    explicit Projection(const Sight &sight);

    PixelBox whole() const
    {
        return {sight.left, sight.top, sight.left + sight.width, sight.top + sight.height};
    }
    Vec3 seen(Vec3 inWorld) const { return toEye * (inWorld - sight.eye.position); }
    Vec3 ray(float x, float y) const // through the middle of a pixel, with a depth of 1
    {
        return {(x - float(sight.left) + 0.5f) * step.x - sight.halfSize.x,
                sight.halfSize.y - (y - float(sight.top) + 0.5f) * step.y, 1};
    }
    Vec2 toPixel(Vec3 seen) const
    {
        return {float(sight.left) + (seen.x / seen.z + sight.halfSize.x) / step.x,
                float(sight.top) + (sight.halfSize.y - seen.y / seen.z) / step.y};
    }
    std::vector<Vec2> outline(std::span<const Vec3> corners) const; // of a flat and convex shape

    PixelBox around(std::span<const Vec2> pixels) const;
    PixelBox around(const Sight::Limb &limb) const;
    PixelBox around(const Sight::Lump &lump) const;
    PixelBox around(const Sight::Face &face) const { return around(outline(face.corners)); }
    PixelBox around(const Sight::Streak &streak) const;
    PixelBox around(const Sight::Mark &mark) const;

    const Sight &sight;
    const Vec2 step;  // from pixel to pixel, one unit ahead
    const Quat toEye; // turns the world's directions into the camera's
};

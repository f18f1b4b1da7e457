/*
 * Keeps the shown cameras and converts points between world and screen. The conversions meet in
 * the camera's own space, where z is the depth: halfSize() gives half of what is seen, which
 * toViewport() and toWorld() multiply by the depth, unless flatHeight makes the view equally large
 * at every depth.
 */
#include "engine/world/camera.h"
#include "engine/core/enum_names.h"
#include "engine/core/time.h"
#include "engine/world/shown_list.h"
#include <algorithm>

COMPONENT(Camera)

static constexpr std::string_view clears[] = {"Sky", "PlainColor", "DepthOnly"};
ENUM_FIELD(Camera::Clear, clears)

static ShownList<Camera> cameras;

void Camera::shown()
{
    cameras.join(*this);
}
void Camera::hidden()
{
    cameras.leave(*this);
}

Maybe<Camera> Camera::main()
{
    Maybe<Camera> found;
    cameras.each([&](Camera &camera) {
        if (camera.isMain && !found)
            found = &camera;
    });
    return found;
}

std::vector<Camera *> Camera::all()
{
    std::vector<Camera *> found;
    cameras.each([&](Camera &camera) { found.push_back(&camera); });
    // Cameras of equal depth keep their order in the list.
    std::stable_sort(found.begin(), found.end(), [](Camera *a, Camera *b) { return a->depth < b->depth; });
    return found;
}

void Camera::quicken(float seconds)
{
    // A short call does not cut off a longer one that is still going.
    quickUntil = std::max(quickUntil, Time::sinceStart + seconds);
}

float Camera::pause() const
{
    return Time::sinceStart < quickUntil ? std::min(calm, 0.02f) : calm;
}

float Camera::aspect() const
{
    return screen.x * viewport.w / std::max(screen.y * viewport.h, 1e-6f);
}

Vec2 Camera::halfSize() const
{
    // A flatHeight of 10 with an aspect of 2 gives {10, 5}. Without one, the result holds for a
    // depth of 1.
    const float half = flatHeight > 0 ? flatHeight / 2 : std::tan(fieldOfView * Radians / 2);
    return {half * aspect(), half};
}

Vec2 Camera::toViewport(Vec3 world) const
{
    const Vec3 seen = object().rotation().inverse() * (world - object().position());
    // Keeps a point at the camera's own depth from dividing by 0. Points behind keep their
    // negative depth and come out mirrored, so callers need the z of toScreen() to tell them
    // apart.
    const float away = std::abs(seen.z) > 1e-6f ? seen.z : 1e-6f;
    const Vec2 half = halfSize() * (flatHeight > 0 ? 1 : away);
    return {0.5f + seen.x / half.x / 2, 0.5f + seen.y / half.y / 2};
}

Vec3 Camera::toScreen(Vec3 world) const
{
    const Vec2 at = toViewport(world);
    return {(viewport.x + at.x * viewport.w) * screen.x, (viewport.y + at.y * viewport.h) * screen.y,
            dot(world - object().position(), object().forward())};
}

Vec3 Camera::toWorld(Vec3 point) const
{
    const Vec2 at{(point.x / screen.x - viewport.x) / viewport.w,
                  (point.y / screen.y - viewport.y) / viewport.h};
    const Vec2 half = halfSize() * (flatHeight > 0 ? 1 : point.z);
    const Vec3 seen{(at.x * 2 - 1) * half.x, (at.y * 2 - 1) * half.y, point.z};
    return object().position() + object().rotation() * seen;
}

Ray Camera::ray(Vec2 point) const
{
    // Two depths under the same screen point give the direction, which works for flat views too,
    // where the rays are parallel.
    const Vec3 from = toWorld({point.x, point.y, nearest}), to = toWorld({point.x, point.y, nearest + 1});
    return {from, normalized(to - from)};
}

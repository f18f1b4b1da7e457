/*
 * Works out the form of each collider from its object's place in the world, and walks a character
 * among what is solid. Forms are reckoned anew at each call, so none can lag behind its object. A
 * move pushes the form free step by step, then shifts the object as far as the form went.
 */
#include "engine/world/collider.h"
#include "engine/core/time.h"
#include "engine/world/physics.h"
#include <algorithm>

COMPONENT(SphereCollider)
COMPONENT(BoxCollider)
COMPONENT(CapsuleCollider)
COMPONENT(CharacterController)

const FieldTable &Collider::commonFields() const
{
    static const FieldTable table("isTrigger, center", this, isTrigger, center);
    return table;
}

void Collider::shown()
{
    Physics::join(*this);
}
void Collider::hidden()
{
    Physics::leave(*this);
}

static float largest(Vec3 scale)
{
    return std::max({std::abs(scale.x), std::abs(scale.y), std::abs(scale.z)});
}

static Shape upright(const Place &place, Vec3 center, float radius, float height)
{
    const float wide = std::max(std::abs(place.scale.x), std::abs(place.scale.z)) * radius;
    // Half the straight part between the round ends: radius 0.5 and height 2 leave 1 - 0.5 = 0.5.
    // What is wider than high would go below 0; it becomes a ball instead.
    const float half = std::max(0.f, std::abs(place.scale.y) * height / 2 - wide);
    return {place(center), {0, half, 0}, place.rotation, wide};
}

Shape SphereCollider::shape() const
{
    const Place &place = object().world();
    return {place(center), {}, {}, largest(place.scale) * radius};
}

Shape BoxCollider::shape() const
{
    const Place &place = object().world();
    const Vec3 half = place.scale * size / 2;
    return {place(center), {std::abs(half.x), std::abs(half.y), std::abs(half.z)}, place.rotation, 0};
}

Shape CapsuleCollider::shape() const
{
    return upright(object().world(), center, radius, height);
}

Shape CharacterController::shape() const
{
    Place place = object().world();
    // Taken before the rotation is dropped, so an offset centre still follows the leaning object.
    const Vec3 middle = place(center);
    place.rotation = {}; // stays upright, however its object leans
    Shape shape = upright(place, {}, radius, height);
    shape.center = middle;
    return shape;
}

// In steps shorter than its radius, so that it never jumps through a wall.
void CharacterController::move(Vec3 by)
{
    const Vec3 before = object().position();
    const Shape start = shape();
    // A way of 1.2 with radius 0.5 takes 3 steps of 0.4. Even no way takes one, which looks for
    // ground again; beyond 100 the steps grow longer.
    const int steps = std::clamp(int(std::ceil(by.length() / std::max(start.radius, 0.01f))), 1, 100);
    Shape now = start;
    grounded = false;
    for (int i = 0; i < steps; ++i) {
        now.center += by / float(steps);
        const Vec3 free = Physics::pushOut(*this, now);
        // Being pushed upwards in a single step is enough to stand.
        grounded |= free.y > now.center.y + 1e-5f;
        now.center = free;
    }
    const Vec3 moved = now.center - start.center;
    object().setPosition(before + moved);
    pace = Time::delta > 0 ? moved / Time::delta : Vec3();
    movedIn = Time::frame;
}

Vec3 CharacterController::velocity() const
{
    return Time::frame - movedIn <= 1 ? pace : Vec3();
}

#pragma once
#include "engine/world/camera.h"
#include "engine/world/collider.h"

struct RayHit {
    Ref<Collider> collider; // none: nothing was hit
    Vec3 point;
    float distance = 0;

    explicit operator bool() const { return bool(collider); }
};

// What colliders do to each other. Triggers are told of each other after the components' steps, while game
// time passes.
struct Physics {
    // The nearest collider of the layers in `mask` (bit 11 is layer 11), triggers included.
    static RayHit cast(const Ray &ray, float length = 1e6f, int mask = -1);

    // Colliders of these layers pass through each other and trigger nothing. Those of Layer::Passing do so
    // with fighters and their like from the start.
    static void separate(int layer, int other, bool apart = true);
    static bool areSeparate(int layer, int other);

    // Where a solid of this shape ends up when it is pushed out of all solid colliders that meet `mover`.
    static Vec3 pushOut(const Collider &mover, Shape shape);

    static inline uint32_t solids = 0; // grows when a solid box comes or goes

private:
    friend class Collider;
    static void join(Collider &collider);
    static void leave(Collider &collider);
    friend void stepPhysics();
    static void findTouches();
};

#pragma once
#include "engine/math/vector.h"

// A box with rounded edges, in the world. A sphere is one without a size, a capsule one with a height alone:
// so a few functions serve all colliders.
struct Shape {
    Vec3 center, half;
    Quat turn;
    float radius = 0;

    Vec3 reach() const; // from the centre to the sides of the upright box around it
};

bool overlap(const Shape &a, const Shape &b);
// How far `moving` has to go to leave `still`; nothing when they do not overlap.
Vec3 wayOut(const Shape &moving, const Shape &still);
// The distance at which a ray enters the shape; negative when it misses.
float enters(Vec3 origin, Vec3 direction, float length, const Shape &shape);

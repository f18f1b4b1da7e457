// Objects that turn and fall.
#pragma once
#include "engine/core/event.h"
#include "engine/core/object.h"

class DoRotate final : public Component {
public:
    float speed = 0; // degrees a second, around its own upright axis
    void frame() override;
    FIELDS(speed)
};

// Falls, turns, and comes to rest on what is solid. It stays in the plane of x and y, and weighs one.
class FlatBody final : public Component {
public:
    Vec2 velocity;
    float spin = 0; // degrees a second
    float gravity = 9.81f;
    Event<> collided;

    void frame() override;
    FIELDS(gravity)
};

// A thing that somersaults when the player taps.
class Flip final : public Component {
public:
    Ref<FlatBody> rb;
    float force = 0; // degrees a second, for each tap
    Vec2 upforce;    // units a second

    void firstFrame() override;
    void frame() override;
    FIELDS(force, upforce)
};

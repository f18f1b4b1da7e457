#pragma once
#include "engine/core/object.h"
#include "engine/world/shape.h"

// The form of an object for rays, walls and triggers. Where two colliders overlap and at least one of them is
// a trigger, the listeners of both objects are told; other colliders stop a CharacterController.
class Collider : public Component {
public:
    bool isTrigger = false;
    Vec3 center; // in the object's own space

    virtual Shape shape() const = 0;

    void shown() override;
    void hidden() override;
    const FieldTable &commonFields() const override;

private:
    friend struct Physics;
    uint32_t number = 0; // a new one at each showing, 0 while hidden
};

class SphereCollider final : public Collider {
public:
    float radius = 0.5f;
    Shape shape() const override;
    FIELDS(radius)
};

class BoxCollider final : public Collider {
public:
    Vec3 size = Vec3::One;
    Shape shape() const override;
    FIELDS(size)
};

class CapsuleCollider final : public Collider {
public:
    float radius = 0.5f, height = 2; // upright, ends included
    Shape shape() const override;
    FIELDS(radius, height)
};

// Walks where it is told to, and slides along what is solid.
class CharacterController final : public Collider {
public:
    float radius = 0.5f, height = 2;
    float skinWidth = 0.08f; // for those who ask how far it keeps from others; it keeps no gap itself

    void move(Vec3 by);
    Vec3 velocity() const; // none when it was not moved in this frame or the last one
    bool isGrounded() const { return grounded; }

    Shape shape() const override;
    FIELDS(radius, height, skinWidth)

private:
    Vec3 pace;
    int movedIn = -2; // the frame
    bool grounded = false;
};

// A component that derives from this as well is told what comes into the colliders of its object. Who is
// hidden leaves without a word, and enters anew when it is shown again.
class TriggerListener {
public:
    virtual void triggerEntered(Collider &) {}
    virtual void triggerLeft(Collider &) {}

protected:
    ~TriggerListener() = default;
};

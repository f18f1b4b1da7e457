/*
 * Turns and moves objects by the time each frame took. A tap on Flip changes only the velocity and
 * spin of its FlatBody, which turns them into movement in its own frame and answers contact
 * through collided, where Flip stops the spin.
 */
#include "framework/effects/motion.h"
#include "engine/core/time.h"
#include "engine/ui/event_system.h"
#include "engine/world/physics.h"

COMPONENT(DoRotate)
COMPONENT(FlatBody)
COMPONENT(Flip)

// --- Turning

void DoRotate::frame()
{
    object().setLocalRotation(object().localRotation() * Quat::around(Vec3::Up, speed * Time::delta));
}

// --- Falling

void FlatBody::frame()
{
    velocity.y -= gravity * Time::delta;
    Object &body = object();
    body.setRotation(Quat::around(Vec3::Forward, spin * Time::delta) * body.rotation());
    body.setPosition(body.position() + Vec3(velocity * Time::delta));
    const auto collider = get<Collider>();
    if (!collider)
        return;
    const Shape shape = collider->shape();
    const Vec3 out = Physics::pushOut(*collider, shape) - shape.center;
    if (out == Vec3())
        return;
    body.setPosition(body.position() + Vec3(out.x, out.y));
    // What led into the wall is over.
    const Vec3 away = normalized(out);
    // Only the part that leads against the way out is taken away. With away (0, 1) and velocity
    // (3, -5), into is -5 and (3, 0) remains, so the body slides on.
    const float into = dot(velocity, away);
    if (into < 0)
        velocity -= Vec2(away * into);
    // Told in each frame that needed a push, not just at the first touch.
    collided();
}

void Flip::firstFrame()
{
    rb = object().getOrAdd<FlatBody>();
    rb->collided.listen(*this, [this] { rb->spin = 0; });
}

void Flip::frame()
{
    if (!EventSystem::wentDown())
        return;
    rb->velocity += upforce;
    rb->spin += force;
}

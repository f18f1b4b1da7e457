/*
 * Small behaviours that place, turn, slide or switch objects, with no state shared between them.
 * Some work in each frame from game time, device tilt or another object's height, one answers the
 * pointer, and one spreads its copies over several frames as a routine.
 */
#include "framework/spare/motion.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/world/physics.h"

COMPONENT(SpineCreat)
COMPONENT(Rotate)
COMPONENT(RoateSth)
COMPONENT(GravityControll)
COMPONENT(CorrectPos)
COMPONENT(SetTrueOrNot)

Routine SpineCreat::create()
{
    for (size_t i = 0; i < points.size(); ++i) {
        // Each point needs a template, since at() throws past the end; templates beyond the last
        // point go unused.
        Object &made = templates.at(i)->copy(points[i].get());
        made.setWorld({points[i]->position(), points[i]->rotation(), made.localScale()});
        made.setActive(true);
        co_await nextFrame();
    }
}

void Rotate::frame()
{
    angle.y += 100 * Time::delta;
    object().setRotation(Quat::euler(angle));
}

bool RoateSth::takes(Pointer::Kind kind) const
{
    return kind == Pointer::Down || kind == Pointer::BeginDrag || kind == Pointer::Drag;
}

void RoateSth::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    if (kind == Pointer::Down) {
        const Ref<Camera> camera = cam ? cam : Ref<Camera>(Camera::main());
        // The ray stays as it was at the press, so a drag goes on turning the object after the
        // finger has left it.
        ray = camera->ray(Canvas::toScreen(pointer.position));
        tags = Tag.empty() ? object().tag : Tag;
    } else if (kind == Pointer::Drag) {
        constexpr float PerUnit = 0.05f; // of the way that the pointer went
        const RayHit hit = Physics::cast(ray);
        if (!hit || hit.collider->object().tag != tags)
            return;
        Object &turned = hit.collider->object();
        turned.setRotation(Quat::around(Vec3::Up, -pointer.delta.x * PerUnit * speed) * turned.rotation());
    }
}

void GravityControll::firstFrame()
{
    preAccelerationX = Device::tiltX;
    preAccelerationY = Device::tiltY;
}

// The way holds until the device tilts the other way.
static void readWay(float tilt, float &before, int &way)
{
    if (tilt != before)
        way = tilt > before ? 1 : -1;
    before = tilt;
}

void GravityControll::frame()
{
    // Tilt is read in one frame of four; the slide goes on in each frame with the way last read.
    if (Time::frame % 4 == 0) {
        readWay(Device::tiltX, preAccelerationX, xMove);
        readWay(Device::tiltY, preAccelerationY, yMove);
    }
    slide(xMove, movetotalX, maxX, Vec3::Forward);
    slide(yMove, movetotalY, maxY, Vec3::Up);
}

void GravityControll::slide(int way, float &total, float most, Vec3 axis)
{
    // Bars only the way outward: with total and most both 5, way 1 gives 5 and stops, but way -1
    // gives -5 and may slide back. The last step can pass the limit by less than its own length.
    if (way * total >= most)
        return;
    const float step = float(way) * SpeedMax * Time::delta;
    total += step;
    object().setPosition(object().position() + axis * step);
}

void CorrectPos::frame()
{
    Vec3 position = object().localPosition();
    const float height = root->localPosition().y;
    position.y = height > rootY ? height : myY;
    object().setLocalPosition(position);
}

void SetTrueOrNot::follow(bool isShown)
{
    // Works on a copy, so that a change to the list while objects are switched can't upset the
    // loop.
    for (const SthToTrueOrNot &each : std::vector(sthToTrueOrNot))
        if (each.Sth)
            each.Sth->setActive(each.isSynchronous == isShown);
}

/*
 * Moves an object each frame, up along its own axis or, with isRigidbody set, beside the camera at
 * the offset firstFrame() noted.
 */
#include "combat/spare/auto_mo.h"
#include "engine/core/time.h"
#include "engine/world/camera.h"

COMPONENT(AutoMo)

void AutoMo::firstFrame()
{
    if (const Camera *camera = Camera::main())
        cameraPt = camera->object().position() - object().position();
}

void AutoMo::frame()
{
    const Vec3 here = object().position();
    if (!isRigidbody) {
        object().setPosition(here + object().up() * Speed * Time::delta);
    } else if (const Camera *camera = Camera::main()) {
        // With the camera at x 10 and this at 4, the offset is 6; a camera at 12 puts it at 6.
        const Vec3 beside = camera->object().position() - cameraPt;
        object().setPosition({beside.x, beside.y, here.z});
    }
}

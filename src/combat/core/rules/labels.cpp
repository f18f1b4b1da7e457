#include "combat/core/rules/labels.h"
#include "combat/core/rules/fight.h"
#include "combat/ports/hub_port.h"
#include "engine/ui/canvas.h"
#include "engine/ui/text.h"
#include "engine/world/camera.h"

COMPONENT(DamageNum)

bool combat::placeOverHead(Object &label, const Object &head)
{
    const Camera *camera = Camera::main();
    if (!camera)
        return false;
    // The camera's picture fills the canvas, whatever the units of each.
    const Vec3 onScreen = camera->toScreen(head.position());
    const Vec2 size = Canvas::screenSize();
    label.setPosition(
        Canvas::toCanvas({onScreen.x / Camera::screen.x * size.x, onScreen.y / Camera::screen.y * size.y}));
    return true;
}

void combat::hangOverHead(Object &label, const Object &head)
{
    if (const Camera *canvasCamera = HubPort::UICamera.get())
        label.setParent(&canvasCamera->object(), true);
    label.setLocalScale(Vec3::One);
    label.setLocalRotation({});
    placeOverHead(label, head);
}

void DamageNum::Init(Object &target, int num)
{
    if (NumText)
        NumText->set(num);
    headtarget = target;
}

void DamageNum::frame()
{
    if (combat::isRunning() && headtarget && headtarget->isShown())
        combat::placeOverHead(object(), *headtarget);
}

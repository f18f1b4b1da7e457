/*
 * Turns a finger on the knob, or a push from keys, into begin, move and end events. The knob's
 * offset from its resting place is kept in touchedAxis, and listeners get it through TouchedAxis()
 * as a direction, not a distance. Fingers and keys share this state and both end through
 * OnPointerUp. The resting place is recorded in created(), which must run before any input.
 */
#include "combat/core/input/joystick.h"
#include "engine/ui/canvas.h"
#include "engine/ui/rect_transform.h"

COMPONENT(JoyStick)

void JoyStick::created()
{
    selfTransform = object().getOrAdd<RectTransform>();
    auto &events = object().getOrAdd<PointerEvents>();
    events.down.listen(*this, [this](const Pointer &pointer) { OnPointerDown(pointer); });
    events.drag.listen(*this, [this](const Pointer &pointer) { OnDrag(pointer); });
    events.up.listen(*this, [this](const Pointer &) { OnPointerUp(); });
    originPosition = selfTransform->anchoredPosition();
}

// A finger that is held still goes on steering.
void JoyStick::frame()
{
    if (isTouched && touchedAxis.length() >= 10)
        OnJoyStickTouchMove(TouchedAxis());
}

// No release reaches a stick that is hidden.
void JoyStick::hidden()
{
    if (isTouched && selfTransform)
        OnPointerUp();
}

Vec2 JoyStick::TouchedAxis() const
{
    // With a start radius of 10, an offset of (3, 4) gives (0.06, 0.08), while (30, 40) gives
    // (0.6, 0.8).
    const Vec2 direction(normalized(touchedAxis));
    return touchedAxis.length() < JoyStickStartRadius ? direction / JoyStickStartRadius : direction;
}

Vec2 JoyStick::GetJoyStickAxis(const Pointer &pointer)
{
    // A finger that slides across keeps the last direction.
    if (pointer.position.x >= 0) // the right half of the screen belongs to the buttons
        return touchedAxis;
    object().setPosition({pointer.position.x, pointer.position.y, object().position().z});
    const Vec2 offset = selfTransform->anchoredPosition() - originPosition;
    return offset.length() < JoyStickRadius ? offset : moveToRim(offset);
}

Vec2 JoyStick::moveToRim(Vec2 direction)
{
    // At radius 64, (120, 160) is pulled back to (38.4, 51.2).
    const Vec2 offset = Vec2(normalized(direction)) * JoyStickRadius;
    selfTransform->setAnchoredPosition(originPosition + offset);
    return offset;
}

// Whoever steers with keys needs no stick on the screen, until a finger comes back to it.
static void showStick(const Object &knob, bool isSeen)
{
    if (const auto stick = knob.getAbove<CanvasGroup>())
        stick->setAlpha(isSeen);
}

void JoyStick::OnPointerDown(const Pointer &pointer)
{
    showStick(object(), true);
    isTouched = true;
    touchedAxis = GetJoyStickAxis(pointer);
    OnJoyStickTouchBegin(TouchedAxis());
}

void JoyStick::OnDrag(const Pointer &pointer)
{
    touchedAxis = GetJoyStickAxis(pointer);
    OnJoyStickTouchMove(TouchedAxis());
}

void JoyStick::OnPointerUp()
{
    isTouched = false;
    selfTransform->setAnchoredPosition(originPosition);
    // Cleared before the event, so a listener that asks finds the stick at rest.
    touchedAxis = {};
    OnJoyStickTouchEnd();
}

void JoyStick::push(Vec2 direction)
{
    showStick(object(), false);
    touchedAxis = moveToRim(direction);
    // A held key pushes again in each frame, but only the first push begins; frame() sends the
    // moves.
    if (!std::exchange(isTouched, true))
        OnJoyStickTouchBegin(TouchedAxis());
}

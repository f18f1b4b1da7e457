// The stick of the HUD: a knob that follows the finger within a circle and tells the direction. It knows
// nothing of heroes.
#pragma once
#include "engine/ui/pointer.h"
#include "framework/core/single_mono.h"

class RectTransform;

class JoyStick final : public SingleMono<JoyStick> {
public:
    using JoyStickTouchBegin = Event<Vec2>;
    using JoyStickTouchMove = Event<Vec2>;
    using JoyStickTouchEnd = Event<>;

    float JoyStickRadius = 64;      // how far the knob goes
    float JoyStickStartRadius = 10; // from here on it counts as pushed
    float JoyStickResetSpeed = 1;
    bool isTouched = false;
    JoyStickTouchBegin OnJoyStickTouchBegin;
    JoyStickTouchMove OnJoyStickTouchMove;
    JoyStickTouchEnd OnJoyStickTouchEnd;

    Vec2 TouchedAxis() const;
    Vec2 GetJoyStickAxis(const Pointer &pointer); // moves the knob there
    void OnPointerDown(const Pointer &pointer);
    void OnDrag(const Pointer &pointer);
    void OnPointerUp();
    void push(Vec2 direction); // to the rim, as a finger would: for keys

    void created() override;
    void frame() override;
    void hidden() override;
    FIELDS(JoyStickRadius, JoyStickStartRadius, JoyStickResetSpeed)

private:
    Vec2 moveToRim(Vec2 direction);

    Ref<RectTransform> selfTransform;
    Vec2 originPosition, touchedAxis;
};

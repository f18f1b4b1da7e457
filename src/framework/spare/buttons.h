// Buttons that repeat while they are held, breathe, or are there for developers only.
#pragma once
#include "engine/ui/pointer.h"
#include "framework/widgets/wired_event.h"

// Raises its event when it is pressed, and again and again while it is held.
class ButtonLongClikc final : public PointerTarget {
public:
    bool IsDown = false;
    float DelayTime = 0.3f;
    double LastClickTime = 0; // game time
    WiredEvent LongClickEvent;

    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    void frame() override;
    void hidden() override { IsDown = false; }
    FIELDS(DelayTime, LongClickEvent)

private:
    void raise();
};

// Grows and shrinks without end.
class BreathButton final : public Component {
public:
    float breathSize = 0.1f, breathRate = 1; // seconds for one way
    void firstFrame() override;
    FIELDS(breathSize, breathRate)
};

// Is there in developer builds only, whoever shows it.
class TestButton final : public Component {
public:
    void shown() override;
};

#pragma once
#include "engine/draw/theme.h"
#include "engine/ui/pointer.h"

// A control: it answers a touch by its looks, and the keyboard reaches it.
class Selectable : public PointerTarget {
public:
    void setInteractable(bool interactable);
    bool answers() const; // it is shown and interactable, and so are the groups above it
    Theme::ButtonState state() const;

    virtual bool isTooSoon() const { return false; } // for a press to count
    virtual void submit() {}                         // enter, with the keyboard on it
    // An arrow that the control uses itself: -1 or 1 on one of the axes.
    virtual bool arrow(Vec2) { return false; }

    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    bool blocksPointer() const override { return true; }
    void hidden() override { hovered = pressed = false; }
    void prepare(Painter &painter) const override;
    void paintOver(Painter &painter) const override;

protected:
    bool interactable_ = true;
    bool hovered = false, pressed = false;
};

class Button : public Selectable {
public:
    // Listeners in the order in which they came, after the calls of the template. clear() removes them.
    Event<> clicked;
    std::vector<Call> onClick;

    void click(); // as the player does, but also while it is hidden or not interactable

    void submit() override { click(); }
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    COMMON_FIELDS(interactable_, onClick)
};

#pragma once
#include "engine/core/event.h"
#include "engine/ui/widget.h"

// What the pointer does to an object.
struct Pointer {
    enum Kind { Down, Up, Click, Enter, Exit, BeginDrag, Drag, EndDrag, Scroll, Select, Deselect, Kinds };

    int id = 0;          // the mouse and the first finger are 0
    Vec2 position;       // on the canvas, in world units
    Vec2 delta;          // since the last event; of the wheel, for Scroll
    Vec2 pressPosition;  // where it went down
    Ref<Object> object;  // that it is over
    Ref<Object> pressed; // that it went down on
    bool dragging = false;
};

// A component that answers the pointer. An event goes to the object under the pointer, or to the next one
// above that takes it.
class PointerTarget : public Widget {
public:
    virtual bool takes(Pointer::Kind kind) const = 0;
    virtual void pointer(Pointer::Kind kind, const Pointer &pointer) = 0;
};

// An operation wired in a template, with the argument that it gets. Without one it gets what the event tells,
// the object that was pressed, or the number of the cell that this lies in: 7 in "Cell7".
struct Call {
    Ref<Object> target; // all its components that have the operation; none: the nearest above that has it
    std::string operation;
    std::string argument;

    void operator()(Object &pressed, const Argument &told = {}) const;
    FIELDS(target, operation, argument)
};

// Events of any object. What nobody listens to goes on to the object above, so a list still scrolls when its
// cells hear the pointer go down.
class PointerEvents final : public PointerTarget {
public:
    using Heard = Event<const Pointer &>;
    Heard down, up, click, enter, exit, beginDrag, drag, endDrag, scroll, select, deselect;
    std::vector<Call> onDown, onUp, onClick; // wired in templates; they come first

    Heard &event(Pointer::Kind kind);
    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    bool blocksPointer() const override { return true; }

    FIELDS(onDown, onUp, onClick)

private:
    const std::vector<Call> *wired(Pointer::Kind kind) const;
};

// A rectangle that rays from the UI camera hit: a drop target. It has its object's rectangle unless it is
// given a size.
class RectCollider final : public Widget {
public:
    Vec2 size; // 0,0: the object's
    Vec2 offset;

    bool contains(Vec2 onCanvas) const;
    // The one drawn last among those under the point whose layer is in the mask.
    static RectCollider *at(Vec2 onCanvas, uint32_t layers = ~0u);

    FIELDS(size, offset)
};

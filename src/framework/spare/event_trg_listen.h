// The pointer events of one UI object as plain callbacks that get the object.
#pragma once
#include "engine/ui/pointer.h"

class EventTrgListen final : public PointerTarget {
public:
    using VoidDelegate = std::function<void(Object &go)>;
    using VectorDelegate = std::function<void(Object &go, Vec2 delta)>;

    VoidDelegate onClick, onDown, onEnter, onExit, onUp, onSelect;
    VoidDelegate onUpdateSelect; // each frame while the object is selected
    VectorDelegate onDrag;
    VoidDelegate onDragOut; // the drag has ended

    // The object's one; without an object none, with a line in the log.
    static EventTrgListen *Get(Object *go);

    bool takes(Pointer::Kind kind) const override;
    void pointer(Pointer::Kind kind, const Pointer &pointer) override;
    bool blocksPointer() const override { return true; }
    void frame() override;
    void hidden() override { isSelected = false; }

private:
    bool isSelected = false;
};

// Marks an object whose badge its window keeps up to date.
class RedDotManager final : public Component {};

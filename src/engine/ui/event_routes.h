#pragma once
#include "engine/ui/pointer.h"

// Who gets an event.
namespace EventRoutes {

// The object that the pointer reaches: the one drawn last among those that stop it.
Object *objectAt(Vec2 onCanvas);
// This object or the next one above that takes the event.
Object *taker(Object *from, Pointer::Kind kind);
// An error in a listener ends that listener alone.
void tell(const Ref<Object> &object, Pointer::Kind kind, const Pointer &pointer);
// The innermost mask or scroll view that hides this place of the object, or none.
const Object *cutter(const Object &object, Vec2 onCanvas);
Rect seenPart(const Object &object); // what masks leave of it, on the canvas
Rect shared(Rect a, Rect b);         // of no size when they share nothing

}

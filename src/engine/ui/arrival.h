#pragma once
#include "engine/core/ref.h"

class Object;

// A page that has just come: what stands on its ground is drawn a small way below its place, and rises to it.
// Only the eye knows; a tap meets all of it where it belongs.
struct Arrival {
    static inline Ref<Object> page;
    static inline float below = 0; // so many units; 0 when it is there
};

#pragma once
#include "engine/core/ref.h"

class Object;

// A page that has just come: what stands on its ground appears when the picture before is nearly gone, so that
// no two letterings mix, and rises to its place. Only the eye knows; a tap meets all of it where it belongs.
struct Arrival {
    static inline Ref<Object> page;
    static inline float below = 0;   // so many units; 0 when it is there
    static inline float opacity = 1; // and 1
};

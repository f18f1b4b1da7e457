#pragma once
#include "engine/core/ref.h"

class Object;

// A page that has just come: what stands on its ground appears when the picture before is nearly gone, so
// that no two letterings mix, and slides to its place. Only the eye knows; a tap meets all of it where it
// belongs.
struct Arrival {
    static inline Ref<Object> page;
    static inline float seconds = 1; // since its ground was there; below 0 nothing stands on it
    static inline int ahead = 0;     // 1: the ground came from the right, -1: from the left

    static constexpr float length = 0.3f; // after so many all is in its place
};

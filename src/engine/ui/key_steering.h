#pragma once
#include "engine/screen/input.h"
#include <vector>

class Object;

// Arrows and enter reach every control that the pointer reaches.
struct KeySteering {
    static inline bool suspended = false; // while the keys steer something else

    static void keyDown(Key key);
    static void keyUp(Key key);
    static void letGo();                            // of what enter is down on, without a click
    static std::vector<const Object *> reachable(); // all to which some arrows lead now
};

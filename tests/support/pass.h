#pragma once

#include "engine/core/loop.h"

// Lets game time go by, in frames of a twentieth of a second.
inline void pass(float seconds)
{
    for (; seconds > 0.001f; seconds -= 0.05f)
        Loop::frame(0.05f);
}

#pragma once
#include "engine/ui/arrival.h"

// What is shown next comes softly: what is seen now runs into it, and what stands on a new page slides to its
// place. Only the eye waits for that; a tap meets what is there already.
struct Crossing {
    // A new place covers the old one from a side, so that never two can be seen at one spot.
    enum Way { Fade, Onwards, Back };

    static void begin(Ref<Object> newPage = nullptr, Way way = Fade)
    {
        ++begun, Arrival::page = newPage, latest = way;
    }
    static inline int begun = 0; // how many have begun in this run
    static inline Way latest = Fade;
};

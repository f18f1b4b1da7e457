#pragma once
#include "engine/ui/arrival.h"

// What is shown next takes the place of what is seen now softly. Only the eye waits for that; a tap meets
// what is there already.
struct Crossing {
    static void begin(Ref<Object> newPage = nullptr, Arrival::Way way = Arrival::Fade)
    {
        ++begun, Arrival::page = newPage, Arrival::way = way;
    }
    static inline int begun = 0; // how many have begun in this run
};

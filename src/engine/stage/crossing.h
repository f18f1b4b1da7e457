#pragma once
#include "engine/ui/arrival.h"

// What is shown next comes softly: what is seen now runs into it, and a page that is new there rises to its
// place. Only the eye waits for that; a tap meets what is there already.
struct Crossing {
    static void begin(Ref<Object> newPage = nullptr) { ++begun, Arrival::page = newPage; }
    static inline int begun = 0; // so many until now
};

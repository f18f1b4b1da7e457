#pragma once

// What is shown next comes softly: what is seen now runs into it. Only the eye waits for that; a tap meets
// what is there already.
struct Crossing {
    static void begin() { ++begun; }
    static inline int begun = 0; // so many until now
};

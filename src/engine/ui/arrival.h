#pragma once
#include "engine/core/ref.h"

class Object;
class Painter;
class Picture;

// How what has just come takes the place of the picture before. Only the eye knows; a tap meets all of it
// where it belongs.
struct Arrival {
    enum Way {
        Fade,       // a pop-up hops up while the picture before fades
        Onwards,    // a full window slides over the one before
        Back,       // and slides away from it
        NextPage,   // slides in from the right within its window, and pushes the other one out
        PageBefore, // likewise from the left
        Light,      // sweeps the picture before away: from a fight's winners to their result
        Cut,        // at once: where a camera flies on
    };
    static inline Ref<Object> page;
    static inline Way way = Fade;
    static inline float seconds = 1;
    static inline const Picture *before = nullptr; // what was seen, as long as something slides

    // After so many seconds all is in its place.
    static float length() { return way == Light ? 0.5f : way == Cut ? 0 : 0.42f; }

    // The canvas calls these as it paints an object.
    static void paintBelow(const Object &object, Painter &painter); // before it
    static void enter(const Object &object, Painter &painter);      // takes it to where it is seen by now
    static void paintAbove(const Object &object, Painter &painter); // after it
    static bool isTurned(const Object &object);                     // a page that comes within its window
    static void turn(const Object &object, Painter &painter);       // takes what it holds there
    static void paintAround(Painter &painter);                      // at last, above all windows
};

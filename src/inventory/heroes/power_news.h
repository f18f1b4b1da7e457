#pragma once
#include "engine/core/event.h"

// What the player does not know yet of his heroes' power. Each save of a hero, of the worn cards and of the
// skins' levels tells LineUp::ShowPower, so no deed needs to think of it.
struct PowerNews {
    static Event<> waits; // in each frame while there may be some: whoever shows it chooses the moment
    static void tell();   // all of it as one LineUp::powerRose, if anybody has become stronger

    static bool isForgotten(); // heroes have grown, and nobody will tell
};

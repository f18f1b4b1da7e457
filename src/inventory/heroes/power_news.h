#pragma once
#include "engine/core/event.h"

struct HeroData;

// What the player does not know yet of his heroes' power. Whoever makes one stronger says so with ShowPower,
// and the player is told once, of all that came together. The hub inherits it.
struct PowerNews {
    // After a change of the hero's power; without one, of the line-up's.
    static void ShowPower(const HeroData *hero = nullptr);
    static int CalculateTotalPower(); // of the line-up, and keeps it: the next rise is measured from it
    static Event<> powerShown;        // windows that show a power draw it anew

    struct PowerRise {
        bool intoBattle; // of the line-up, or of a hero outside it
        int beginPower, endPower;
    };
    static Event<> waits; // raised in each frame while there may be news, for who tells them at a good moment
    static void tell();   // all of it as one rise, if anybody has become stronger
    static Event<const PowerRise &> powerRose; // the pop-up that counts it up
};

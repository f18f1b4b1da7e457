#pragma once
#include "engine/core/event.h"

struct HeroData;

// What the player does not know yet of his heroes' power. Each save of a hero, of the worn cards and of the
// skins' levels tells ShowPower, so no deed needs to think of it.
struct PowerNews {
    // After any change of a hero's power; without one, of the line-up's.
    static void ShowPower(const HeroData *hero = nullptr);
    static int CalculateTotalPower(); // of the line-up, and keeps it: the next rise is measured from it
    static Event<> powerShown;        // whoever shows a power reads it anew

    struct PowerRise {
        bool intoBattle; // of the line-up, or of a hero outside it
        int beginPower, endPower;
    };
    static Event<> waits; // in each frame while there may be some: whoever shows it chooses the moment
    static void tell();   // all of it as one rise, if anybody has become stronger
    static Event<const PowerRise &> powerRose; // the pop-up that counts it up

    static bool isForgotten(); // heroes have grown, and nobody will tell
};

// What the monkey carries from one run of the game into the next.
#pragma once
#include "app/workshop/monkey/sights.h"
#include "app/workshop/monkey/watch.h"

#include <cstdint>
#include <vector>

namespace workshop::monkey {

struct Memory {
    struct Screen {
        std::string name;
        int taps = 0;
    };
    struct Control {
        int presses = 0;
        size_t leadsTo = 0; // the screen that came after it, the last time
    };

    uint64_t dice = 0; // its own, so that its choices do not use up the game's draws
    int taps = 0, runs = 0, midnights = 0, fights = 0;
    std::map<size_t, Screen> screens; // both by the hash of the name
    std::map<size_t, Control> controls;
    Holdings holdings; // when the last run ended
    std::string day;   // its date: a new day brings goods of its own
    Sights sights;     // the same, when it was ended to compare them

    static Memory recall(int seed); // what was kept, once; otherwise a fresh one
    void keep() const;

    float unit(); // from 0 to below 1
    int below(size_t end) { return int(unit() * float(end)); }
    bool oneIn(size_t times) { return below(times) == 0; }
    const auto &anyOf(const auto &list) { return list[size_t(below(std::size(list)))]; }
};

}

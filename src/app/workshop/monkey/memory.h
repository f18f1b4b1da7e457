// What the monkey carries from one run of the game into the next.
#pragma once
#include "app/workshop/monkey/watch.h"

#include <cstdint>
#include <vector>

namespace workshop::monkey {

struct Memory {
    uint64_t dice = 0; // its own, so that its choices do not use up the game's draws
    int taps = 0, runs = 0, midnights = 0, fights = 0;
    std::map<std::string, int> tapsOn;     // by screen
    std::map<size_t, int> presses;         // by the hash of a control's name
    std::map<size_t, std::string> leadsTo; // the screen that came after a control, the last time
    Holdings holdings;                     // when the last run ended

    static Memory recall(int seed); // what was kept, once; otherwise a fresh one
    void keep() const;

    float unit(); // from 0 to below 1
    int below(size_t end) { return int(unit() * float(end)); }
    bool oneIn(size_t times) { return below(times) == 0; }
    const auto &anyOf(const auto &list) { return list[size_t(below(std::size(list)))]; }
};

}

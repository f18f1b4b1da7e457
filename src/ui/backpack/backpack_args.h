// What the small windows around the backpack are told before they open. Each inherits its struct.
#pragma once
#include "engine/core/event.h"
#include <memory>

struct HeroData;

// SwapDebrisWindow's.
struct SwapDebrisArgs {
    static inline std::shared_ptr<HeroData> role;
    static inline int itemId = 0; // what is given for the hero's fragments

    static void OnShow(std::shared_ptr<HeroData> hero, int item) { role = std::move(hero), itemId = item; }
};

struct BackpackNews {
    static inline Event<> changed; // a small window has used something up
};

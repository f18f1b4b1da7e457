#pragma once
#include <memory>

struct HeroData;

// Whose fragments the window of swaps gives, and for which item. It inherits this.
struct SwapDebrisArgs {
    static inline std::shared_ptr<HeroData> role;
    static inline int itemId = 0;

    static void OnShow(std::shared_ptr<HeroData> hero, int item)
    {
        role = std::move(hero);
        itemId = item;
    }
};

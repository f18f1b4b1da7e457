#pragma once
#include "inventory/gear/rune_data_manager.h"
#include <functional>

// The three ways to draw a rune into the bag. None comes when the price is short.
struct RuneBlessing {
    using Rune = RuneDataManager::Rune;

    static Rune forGold(std::function<void()> onShort = {});
    static Rune forDiamonds(std::function<void()> onShort = {});
    static Rune forVideo(); // with the odds of diamonds
};

#pragma once
#include "engine/math/vector.h"
#include <span>
#include <string_view>

class Picture;

// A place in the game: the colour that its windows wear, and its photograph behind them.
struct Scenery {
    std::string_view name;
    Color accent;
    bool isStage = false;  // for a moment of its own: to be looked at, and so sharp
    Color button = accent; // of those that aren't gold. Ochre would look like a gold one that is switched off

    const Picture &picture() const; // taken on first use
    static void takeNextPicture();  // for when there is time, so that no window waits for its own
    static std::span<const Scenery> all();

    static inline Picture (*photograph)(const Scenery &place) = nullptr; // by who can look at models
};

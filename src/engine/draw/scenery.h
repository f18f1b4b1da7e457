#pragma once
#include "engine/math/vector.h"
#include <span>
#include <string_view>

class Picture;

// A place in the game: the colour that its windows wear, and its photograph behind them.
struct Scenery {
    std::string_view name;
    Color accent;
    Color button = accent; // of plain buttons: a plain one in ochre would look like a disabled gold one

    const Picture &picture() const; // taken on first use
    static void takeNextPicture();  // ahead, in a quiet frame: no window has to wait for its own
    static std::span<const Scenery> all();

    // Set by the code that can draw models.
    static inline Picture (*photograph)(const Scenery &place) = nullptr;
};

#pragma once
#include "engine/draw/painter.h"
#include <string_view>

// A place behind the windows: a sky, a skyline before it, and the colour that its windows wear.
struct Scenery {
    enum Skyline { Isles, Roofs, Tents, Columns, Towers, Peaks, Trees };

    std::string_view name;
    Color accent, zenith, horizon;
    Skyline skyline;
    bool hasLanterns;

    const Picture &picture() const; // painted on first use
    static std::span<const Scenery> all();
};

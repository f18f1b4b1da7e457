#pragma once
#include "engine/draw/painter.h"
#include <string_view>

// The theme's surfaces that are more than a box, or wear the accent of their place, and its small signs.
struct Ornament {
    struct Colors {
        Color accent, tint;
        std::string_view place;
        Ground ground = Ground::Stage; // on which it lies
        bool isGrey = false;           // as a button is that can do nothing now
    };
    std::string_view name;
    void (*paint)(Painter &painter, const Rect &area, Colors colors);

    static const Ornament *find(std::string_view name);
};

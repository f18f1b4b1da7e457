#pragma once
#include "engine/world/pose.h"
#include <optional>
#include <string>

class Picture;

// A figure's head and shoulders, as the sprites "hero_Pim", "hero_Pim_5101" or "monster_Moth" show them, and
// "foe_Pim" those of a hero's double.
struct Portrait {
    std::string figure;       // its template
    bool isFragment = false;  // its head alone, on a crystal
    std::optional<Mood> mood; // its head alone, which feels something: "face_Pim.happy"
    bool isFoe = false;

    static Portrait named(std::string_view sprite); // without a figure when the name is no portrait's
    const Picture &picture(int pixels) const;       // square, at least about so large; kept for the next time
};

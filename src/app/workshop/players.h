// The players whom a file of steps can begin as. Each feature says beside its wiring what they have done
// there:
//
//     static const workshop::PlayerRow townOfPlayers(WiredFeature::Hometown, [](auto career) { ... });
//
// A row works through the feature's own rules, which save. The game is started anew afterwards.
#pragma once
#include "app/wiring/order.h"

namespace workshop {

enum class Career {
    New,     // has chosen a first hero
    Midway,  // is past the tutorials, and in the third chapter
    Veteran, // has every feature open, and plenty of everything
};

// Rows run in the order of their features.
struct PlayerRow {
    PlayerRow(WiredFeature feature, void (*setUp)(Career));
};

}

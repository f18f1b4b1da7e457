#pragma once
#include "engine/ui/sprite.h"

// One family of the hub's icons. The engine finds every sprite by its name, and draws one that has no
// picture.
struct ResoucesLoadSprite {
    Sprite operator[](std::string_view key) const { return Sprite(key); }
};

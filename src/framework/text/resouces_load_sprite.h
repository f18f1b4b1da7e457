#pragma once
#include "engine/ui/sprite.h"

// A family of icons, read by name: RoleIcon["name_corvex"]. All families share the one set of sprites, and a
// name without a picture is drawn from its words, so there is always something to see.
class ResoucesLoadSprite {
public:
    Sprite operator[](const std::string &key) const { return Sprite(key); }
};

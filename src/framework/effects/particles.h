// Textures that move, and effects that slow devices are spared.
#pragma once
#include "engine/core/object.h"

// Moves a texture over its surface.
class ChangeMaterialOffest final : public Component {
public:
    float x = 0, y = 0; // a second
    Vec2 V2;

    void frame() override;
    FIELDS(x, y)
};

// Spares slow devices an effect.
class DestroyEffect final : public Component {
public:
    void shown() override;
};

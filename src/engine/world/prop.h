#pragma once
#include "engine/world/renderer.h"
#include "engine/world/wardrobe.h"

// A thing that stands about, made of pieces as figures are. Their lengths are those of its object, and their
// tints are colours of their own.
class Prop final : public Renderer {
public:
    Outfit pieces;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(pieces)

private:
    float reach() const;
    mutable float measured = 0;
};

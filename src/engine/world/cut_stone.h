#pragma once
#include "engine/world/sight.h"

// Things with flat sides. Each stands where the lump does.

// As wide at its foot as the lump, and above it as its top says.
void addCutStone(Sight &sight, const Sight::Lump &stone, int sides);
// As a jeweller cuts it: widest above its middle, with a flat table on top and a point below.
void addJewel(Sight &sight, const Sight::Lump &stone, int sides);
// A star of light, as high as the lump, which always looks at the viewer.
void addGlint(Sight &sight, const Sight::Lump &light);

#pragma once
#include "engine/world/sight.h"

// For pictures of a few figures before nothing, in a window or as a portrait: there is time to light them
// with more care than in a fight.

// It shows `half` to each side of a place so far ahead that perspective can hardly be seen.
Sight studio(int width, int height, Vec2 half, float distance);

// All that has been put into it, from straight ahead and as if it were near.
struct Rect;
Rect outlineOf(const Sight &sight);

// What is farther than `from` fades, until at `to` nothing is left.
struct Haze {
    float from = 1e9f, to = 2e9f;
};

// `sitter` is the height of one of them. The picture may hold what lies behind them. Their lights are left
// out, since those need a background.
void paintInStudio(Sight &sight, float sitter, Picture &picture, const Haze &haze = {});

// The shadow that a thing casts on what it stands on: a soft oval that fills the box. They lie over one
// another.
struct PixelBox;
void paintStain(Picture &picture, const PixelBox &box, float dark);

#pragma once
#include "engine/world/ground.h"

// What stands still before a camera that rests, as it was painted, and how far away each pixel of that is.
// Only what moves is painted over it from then on, and the ground, on which the shadows of both lie.
struct KeptPicture {
    KeptPicture(const Sight &still, int width, int height);
    // Into rows as long as the picture's.
    void copy(const PixelBox &area, uint32_t *pixels, float *depths) const;

    int width; // whole groups of pixels
    std::vector<uint32_t> pixels;
    std::vector<float> depths;
    ShadowMap shadows;
};

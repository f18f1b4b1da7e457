#include "engine/world/kept_picture.h"
#include "engine/draw/lanes.h"
#include "engine/world/sight.h"
#include <algorithm>

KeptPicture::KeptPicture(const Sight &still, int wide, int height)
    : width((wide + Lanes - 1) / Lanes * Lanes), pixels(size_t(width * height)), depths(pixels.size()),
      shadows(still)
{
    paintRows(still, width, height, [&](const SightRows &rows) {
        const size_t first = size_t(rows.top * width), count = size_t((rows.end - rows.top) * width);
        std::copy_n(rows.pixels, count, &pixels[first]);
        std::copy_n(rows.depths, count, &depths[first]);
    });
}

void KeptPicture::copy(const PixelBox &area, uint32_t *intoPixels, float *intoDepths) const
{
    const int end = (area.right + Lanes - 1) / Lanes * Lanes;
    for (int y = area.top; y < area.bottom; ++y) {
        const int from = y * width + area.left, to = (y - area.top) * width + area.left;
        std::copy_n(&pixels[size_t(from)], end - area.left, intoPixels + to);
        std::copy_n(&depths[size_t(from)], end - area.left, intoDepths + to);
    }
}

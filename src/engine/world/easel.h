#pragma once
#include "engine/draw/painter.h"
#include "engine/draw/picture.h"
#include "engine/world/sight.h"

// Paints sights, one over the other, into the same picture frame after frame: each time only the parts in
// which they differ from those before.
class Easel {
public:
    explicit Easel(uint32_t blank = 0) : blank(blank) {}

    std::vector<PixelBox> paint(std::vector<Sight> sights, Picture &picture); // tells which parts those were

private:
    uint32_t blank; // the pixel where no sight is
    Picture rough;  // before its edges are smoothed
    std::vector<Sight> last;
    uint64_t painted = 0; // the picture's version
};

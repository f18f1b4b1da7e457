#pragma once
#include <cstdint>
#include <memory>
#include <vector>

// A drawn character: how much of each pixel it covers, from 0 to 255.
struct Glyph {
    int left = 0, top = 0; // from the pen to the upper left corner, in pixels, +y down
    int width = 0, height = 0;
    uint64_t serial = 0; // tells it from every other one, also after the cache was emptied
    std::vector<uint8_t> coverage;
};

struct GlyphKey {
    char32_t character;
    uint8_t bold;
    uint8_t shift;      // of the pen to the right, in quarters of a pixel
    uint16_t outline;   // width in sixteenths of a pixel, 0 for the character itself
    int32_t matrix[4];  // pixels an em in 26.6: xx, xy, yx, yy; +y up
    uint16_t depth = 0; // by how many pixels it is drawn out downwards, as the side of letters that stand out

    friend bool operator==(const GlyphKey &, const GlyphKey &) = default;
};

// Drawn on first use. All are forgotten once they have become many, also in the middle of a frame.
std::shared_ptr<const Glyph> glyph(const GlyphKey &key);

// Chinese characters have shapes of their own there, and punctuation stands in the middle.
void drawAsInTaiwan(bool isIt);

#pragma once
#include "engine/draw/painter.h"
#include <cstdint>
#include <memory>
#include <span>
#include <vector>

class Picture;
struct Glyph;

// x' = xx * x + xy * y + dx, and likewise y'.
struct Affine {
    float xx = 1, xy = 0, yx = 0, yy = 1, dx = 0, dy = 0;

    Vec2 operator()(Vec2 p) const { return {xx * p.x + xy * p.y + dx, yx * p.x + yy * p.y + dy}; }
    Affine operator*(const Affine &inner) const;
    Affine inverse() const;
    bool upright() const { return xy == 0 && yx == 0; }
};

// One thing to paint. Compared and hashed as plain bytes, so it is made all zero first.
struct PaintCommand {
    enum class Kind : uint32_t { Box, Ring, Soft, Picture, Polygon, Triangles, Text };

    Kind kind;
    PixelBox bounds;
    // Rounded boxes and pictures: their middle is the origin of the local place that `toLocal` leads to.
    Affine toLocal;
    float pixels; // a local unit
    Vec2 half;
    float radius;
    float reach; // the ring's width or the blur, in local units; how high a text's letters are, in pixels
    Color top, bottom; // of a text only the second, which its letters run to; clear: they are of one colour
    // Pictures
    const Picture *picture;
    Rect part;   // what of the picture lies between -half and +half
    float sweep; // of a picture that fills round: turns, negative against the clock
    uint32_t grey, isOpaque;
    // Polygons, triangles and texts: their share of the frame's lists
    uint32_t first, count;
};

struct PlacedGlyph {
    std::shared_ptr<const Glyph> glyph;
    int x, y; // of its upper left corner
    Color color;
};

struct PaintLists {
    std::vector<Vec2> points;          // in pixels
    std::vector<PaintVertex> vertices; // likewise
    std::vector<PlacedGlyph> glyphs;
};

// The areas that are painted are no larger.
inline constexpr int TileWidth = 256, TileHeight = 16;

// Nothing painted before it can be seen in this area.
bool hides(const PaintCommand &command, const PixelBox &area);

// Paints the part of the command that lies in the area.
void paint(Picture &target, const PixelBox &area, const PaintCommand &command, const PaintLists &lists);

#pragma once
#include "engine/draw/ground.h"
#include "engine/math/vector.h"
#include <algorithm>
#include <cstdint>
#include <memory>
#include <span>

class Picture;
class TextLayout;

struct Gradient {
    Color top, bottom;

    constexpr Gradient(Color color = {}) : top(color), bottom(color) {}
    constexpr Gradient(Color top, Color bottom) : top(top), bottom(bottom) {}
};

// Soft, behind a box: a shadow when it is dark and moved down, a glow when it is bright.
struct Shadow {
    Color color{0, 0, 0, 0};
    float blur = 0;
    Vec2 offset;
};

struct BoxLook {
    float radius = 0;
    Gradient fill{};
    float border = 0; // drawn inside the box's edge
    Gradient rim{};
    Shadow shadow{};
    Color inlay{0, 0, 0, 0}; // a fine line that runs along the edge, a little inside it
    Color gloss{0, 0, 0, 0}; // light on its upper half
    Color lip{0, 0, 0, 0};   // its lower side, by which it stands out
};

struct PictureLook {
    enum class Fill { None, FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise };

    Color tint{};
    float radius = 0; // rounds the corners
    bool grey = false;
    Fill fill = Fill::None; // shows `amount` of the picture, from 0 to 1; the round ones start at the top
    float amount = 1;
    Rect part{0, 0, 1, 1}; // of the picture, from its lower left corner
    bool isOpaque = false; // all its pixels are, so what it covers need not be painted
};

// Letters as if cast: lit from above, and with a side below them.
struct Relief {
    float depth = 0;
    Color light, foot, side; // their upper edge, and what their own colour runs to
};

struct TextLook {
    float opacity = 1;
    Color outline{0, 0, 0, 0};
    float outlineWidth = 0;
    Relief relief{};
};

struct PaintVertex {
    Vec2 position;
    Vec2 part; // of the texture, from its lower left corner
    Color color;
};

struct PixelBox {
    int left = 0, top = 0, right = 0, bottom = 0;

    bool empty() const { return left >= right || top >= bottom; }
    PixelBox cut(const PixelBox &other) const
    {
        return {std::max(left, other.left), std::max(top, other.top), std::min(right, other.right),
                std::min(bottom, other.bottom)};
    }
    PixelBox grown(int x, int y) const
    {
        return empty() ? *this : PixelBox{left - x, top - y, right + x, bottom + y};
    }
    PixelBox with(const PixelBox &other) const; // an empty one adds nothing
};

// Draws everything that is flat: widgets, icons, texts. Units and axes are the canvas's, +y up from the lower
// left. The calls of a frame are noted first; finish() then paints the parts of the target that differ from
// the frame before, with several threads when there is much to do. Pictures must live until then.
class Painter {
public:
    explicit Painter(Picture &target, float pixelsPerUnit = 1);
    ~Painter();
    Painter(const Painter &) = delete;
    Painter &operator=(const Painter &) = delete;

    void resize(float pixelsPerUnit, Vec2 origin = {}); // after the target got another size; origin in pixels
    float pixelsPerUnit() const;                        // at the current place
    Rect visible() const; // what of the current place can be seen; empty when all is clipped away

    // Place, clip and opacity hold until the matching restore().
    void save();
    void restore();
    void place(Vec2 position, float degrees = 0, Vec2 scale = {1, 1});
    void clip(const Rect &area);
    void fade(float opacity);

    void box(const Rect &area, const BoxLook &look);
    void picture(const Rect &area, const Picture &picture, const PictureLook &look = {});
    void line(Vec2 from, Vec2 to, float width, Color color);
    void polygon(std::span<const Vec2> corners, const Gradient &fill);
    void triangles(std::span<const PaintVertex> corners, const Picture *texture = nullptr); // three each
    void text(const TextLayout &text, TextLook look = {}); // on paper it is plain ink

    // What is painted over the area from now on lies on this. At first all is a stage.
    void ground(const Rect &area, Ground ground);
    Ground groundBelow(const Rect &area) const; // below the middle of what can be seen of it

    // An opaque picture that fills the target, as a frame's first call. Its pixels may be written until
    // finish(), and are taken to be those of the frame before, but for the parts of it that are renewed.
    void background(const Picture &picture);
    bool showsBackground() const; // false when all that was noted since hides it
    void renewBackground(const PixelBox &part);

    // The next finish() goes only this part of the way from what is seen to what was noted. Later ones go on,
    // also when nothing new is noted; one that isn't told goes all of it.
    void approach(float part);

    bool finish(); // true when a pixel may have changed; without any call the picture stays
    // What the last finish() painted anew, +y down: as one box around all of it, and as the boxes themselves.
    PixelBox changed() const;
    std::span<const PixelBox> changedParts() const;

private:
    struct Frame;
    std::unique_ptr<Frame> frame_;
};

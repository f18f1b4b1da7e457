#pragma once
#include "engine/draw/picture.h"
#include "engine/math/vector.h"

class Object;

// Whoever stands below an object, alone and before no background: a hero in a window. All that somebody wears
// and carries while he rests fits into the frame; what he swings may reach beyond it.
class ModelPicture {
public:
    // The frame is so many pixels wide and high, and as much of the object's own space as `height` says.
    void paint(const Object &place, float height, Vec2 frame);

    const Picture &picture() const { return picture_; }
    Vec2 corner() const { return corner_; } // its lower left one, in pixels from the frame's

private:
    Picture picture_;
    Vec2 corner_;
};

#pragma once
#include "engine/math/vector.h"

class Picture;

// What happens to a camera's picture once it is painted.
struct Lens {
    float pull = 0;          // each pixel is smeared towards the middle, over this part of the way
    int samples = 1;         // taken along that way
    Vec2 middle{0.5f, 0.5f}; // as parts of the picture, from its lower left corner
    float softness = 0;      // the radius of an even blur, in pixels of a picture that is 512 high

    bool isClear() const { return !pulls() && softness <= 0; }
    void apply(Picture &picture, int left, int top, int width, int height) const;
    friend bool operator==(const Lens &, const Lens &) = default;

private:
    bool pulls() const { return pull != 0 && samples > 1; }
};

// A component beside a camera that sets its lens while it is shown.
class LensEffect {
public:
    virtual void adjust(Lens &lens) const = 0;

protected:
    ~LensEffect() = default;
};

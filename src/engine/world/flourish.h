#pragma once
#include "engine/world/renderer.h"

// A figure of light that plays when it is shown: the sweep of a blade, a shock wave, a bolt of lightning.
// It lies around its object's origin and looks along +z.
class Flourish final : public Renderer {
public:
    enum Shape {
        Arc,     // sweeps through `angle` to either side, from left to right
        Ring,    // widens to `radius`
        Disc,    // fades on the ground
        Beam,    // shoots out to `length`
        Bolt,    // the same, jagged
        Rays,    // `count` of them fly out to `radius`
        Pillars, // `count` of them stand in a circle, `length` high
        Spiral,  // a funnel of `count` strands, `length` high
        Orbit,   // `count` lights go round
        Spikes,  // solid: `count` of them break out of the ground, `length` high
        Shard,   // solid: a head with a tail of `length`
        Blades,  // solid: `count` of them whirl
    };
    friend bool parseField(std::string_view text, Shape &shape);
    friend void formatField(Shape shape, std::string &out);

    Shape shape = Ring;
    float radius = 1, length = 1, width = 1;
    float angle = 180;
    int count = 1;
    float life = 0, delay = 0; // seconds; without a life it stays
    bool unscaled = false;     // goes on while game time stands still

    void shown() override;
    void lateFrame() override;
    void show(Sight &sight, const Place &toEye) const override;
    FIELDS(shape, radius, length, width, angle, count, life, delay, unscaled)

private:
    float age = 0;
};

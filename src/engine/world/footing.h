#pragma once
#include "engine/world/pose.h"

// Feet that stay where they stand while their owner shifts his weight, turns or is pushed, until one has to
// follow him.
class Footing {
public:
    // Changes a pose that is seen at `place`, whose scale is that of a figure 100 high.
    void hold(Pose &pose, const Place &place, float legs, float seconds);
    void leave() { *this = {}; } // after a cut

private:
    struct Foot {
        Vec3 off;       // from where the motion wants it, in the world
        Vec3 goal;      // that place
        float step = 1; // how much of its way there is done; above 1, also the seconds it has stood
    };
    Foot feet[2];
    bool isHeld = false;
};

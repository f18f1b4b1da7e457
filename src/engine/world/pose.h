#pragma once
#include <string_view>

// How a figure holds itself, in degrees from standing upright with hanging arms.
struct Pose {
    struct Limb {
        float forward = 0, out = 0, bend = 0;
    };
    Limb rightArm, leftArm, rightLeg, leftLeg;
    float lean = 0, turn = 0, tilt = 0, nod = 0; // of the body and of its head
    float lift = 0;                              // of the hips, in parts of its height
    float fall = 0;                              // 1: lies on its back

    // `part` grows from 0 to 1 while the state lasts and past it, `seconds` count from its beginning.
    static Pose of(std::string_view state, float part, float seconds);
};

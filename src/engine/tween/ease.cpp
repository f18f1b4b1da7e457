/*
 * Maps the elapsed part of a movement to the part of the way covered. A family is picked from a
 * table by arithmetic on the enum value, and its way in is then used directly, turned around, or
 * half and half. The table therefore has to keep the order of the enum, with three enum values to
 * a family.
 */
#include "engine/tween/ease.h"
#include "engine/math/vector.h"
#include <algorithm>

// Each family is given by its way in; out is the same backwards, and the third goes in and then out.
using In = float (*)(float);

static float outBounce(float t)
{
    constexpr float n = 7.5625f, d = 2.75f;
    if (t < 1 / d)
        return n * t * t;
    for (const auto &[shift, rest] : {std::pair(1.5f, 0.75f), std::pair(2.25f, 0.9375f)})
        if (t < (shift + 0.5f) / d) {
            t -= shift / d;
            return n * t * t + rest;
        }
    t -= 2.625f / d;
    return n * t * t + 0.984375f;
}

static constexpr In families[] = {
    [](float t) { return 1 - std::cos(t * Pi / 2); },                 // sine
    [](float t) { return t * t; },                                    // quad
    [](float t) { return t * t * t; },                                // cubic
    [](float t) { return t * t * t * t; },                            // quart
    [](float t) { return t * t * t * t * t; },                        // quint
    [](float t) { return t == 0 ? 0 : std::pow(2.f, 10 * (t - 1)); }, // expo
    [](float t) { return 1 - std::sqrt(std::max(0.f, 1 - t * t)); },  // circ
    [](float t) {                                                     // elastic
        // The ends are given exactly; at 0 the formula would leave about -0.0005.
        return t == 0 || t == 1 ? t : -std::pow(2.f, 10 * (t - 1)) * std::sin((t - 1.075f) * 2 * Pi / 0.3f);
    },
    [](float t) { return t * t * (2.70158f * t - 1.70158f); }, // back
    [](float t) { return 1 - outBounce(1 - t); },              // bounce
};

float eased(Ease ease, float time)
{
    if (ease == Ease::Unset)
        ease = Ease::OutQuad;
    // OutCubic is 7 places after InSine: 7 / 3 = 2 finds cubic and 7 % 3 = 1 its way out. Linear
    // comes at -1 and returns the time unchanged.
    const int index = int(ease) - int(Ease::InSine);
    if (index < 0 || index / 3 >= int(std::size(families)))
        return time;
    const In in = families[index / 3];
    switch (index % 3) {
    case 0:
        return in(time);
    case 1:
        return 1 - in(1 - time);
    default:
        // Each half runs at double speed over half the way: quad gives 0.125 at 0.25 and 0.875 at
        // 0.75.
        return time < 0.5f ? in(2 * time) / 2 : 1 - in(2 - 2 * time) / 2;
    }
}

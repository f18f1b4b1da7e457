#pragma once
#include <vector>

// Templates store their numbers.
enum class Ease {
    Unset,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
};

// How far a movement has come at `time` of its way, both from 0 to 1; Unset is OutQuad.
float eased(Ease ease, float time);

// A line through points, in the order of their times; before the first and after the last it is level.
struct Curve {
    struct Key {
        float time, value;
    };
    std::vector<Key> keys;

    bool empty() const { return keys.empty(); }
    float at(float time) const;
};

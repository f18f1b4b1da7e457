#pragma once
#include "engine/core/component.h"

// Its object comes up each time that it is shown, also while the game stands still.
class AnimatedEntrance final : public Component {
public:
    float from = 0.88f; // its scale at first
    float delay = 0;

    static void play(Object &object, float from, float delay = 0);
    void shown() override { play(object(), from, delay); }
    FIELDS(from, delay)
};

#pragma once
#include "engine/core/component.h"

// Hides its object when the player has had the time to read it, also while the game stands still.
class Toast final : public Component {
public:
    float seconds = 1.8f;
    bool standsClear = false; // of buttons, words and the others that do

    void shown() override;
    void lateFrame() override;
    void hidden() override;

    FIELDS(seconds, standsClear)

private:
    float seen = 0;
};

// The frame of a pop-up: a screen of its own, on whose edge no toast is to lie.
class NoToastHere final : public Component {};

#pragma once
#include "engine/core/component.h"

// Hides its object when the player has had the time to read it, also while the game stands still.
class Toast final : public Component {
public:
    float seconds = 1.8f;
    bool takesTurns = false; // with the others that do: one is seen at a time

    // What was told on the screen that is left goes with it. What led to the change stays, and is read after.
    static void screenChanged();

    void shown() override;
    void lateFrame() override;
    void hidden() override;

    FIELDS(seconds, takesTurns)

private:
    float age = 0, seen = 0;
};

// The frame of a pop-up: a screen of its own, on whose edge no toast is to lie.
class NoToastHere final : public Component {
public:
    void shown() override { Toast::screenChanged(); }
    void hidden() override { Toast::screenChanged(); }
};

#pragma once
#include "engine/core/component.h"

// Hides its object when the player has had the time to read it, also while the game stands still.
class Toast final : public Component {
public:
    float seconds = 1.8f;
    float lower = 0; // than the first of several

    void shown() override;
    void lateFrame() override;

    FIELDS(seconds)

private:
    float dropped = 0; // from where its template puts it
};

// The title of a pop-up: toasts keep clear of the latest one.
class NoToastHere final : public Component {
public:
    void shown() override;
    void hidden() override;
};

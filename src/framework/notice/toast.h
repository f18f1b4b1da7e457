#pragma once
#include "engine/core/component.h"

// Hides its object when the player has had the time to read it, also while the game stands still.
class Toast final : public Component {
public:
    float seconds = 1.8f;

    void shown() override;

    FIELDS(seconds)
};

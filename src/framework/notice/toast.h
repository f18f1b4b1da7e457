#pragma once
#include "engine/core/component.h"

// Hides its object when the player has had the time to read it, also while the game stands still.
class Toast final : public Component {
public:
    float seconds = 1.8f;
    bool stays = false;  // for now: whoever says so takes it away
    bool queues = false; // from the top of the screen down, below those that are still read

    void shown() override;
    void lateFrame() override;
    void hidden() override;

    FIELDS(seconds, queues)

private:
    float seen = 0;
};

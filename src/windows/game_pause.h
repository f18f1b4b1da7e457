#pragma once
#include "engine/core/component.h"
#include "engine/core/hold.h"

struct RunningFight;

// Stands in the template of a window that stops the game while it is shown: its time, and a fight that runs.
class GamePause final : public Component {
public:
    void shown() override;
    void hidden() override;

private:
    TimeHold time;
    Hold<RunningFight> fight;
};

#pragma once
#include "engine/core/object.h"
#include "framework/core/back_hold.h"

// While it lives, the back key waits and `cover` keeps the player's fingers off. In a routine it also ends
// when that is cut short. That routine waits in real time: a window that comes meanwhile may stop the game,
// and could never be closed.
class InputHold {
public:
    explicit InputHold(Ref<Object> cover) : cover(cover) { show(true); }
    ~InputHold() { show(false); }

private:
    void show(bool on)
    {
        if (cover)
            cover->setActive(on);
    }

    Ref<Object> cover;
    BackHold backKey{true};
};

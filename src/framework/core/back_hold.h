#pragma once
#include "engine/core/hold.h"
#include "framework/core/state.h"

struct BackKey;

// While one is on, the back key does nothing.
class BackHold {
public:
    explicit BackHold(bool on = false) { set(on); }
    ~BackHold() { set(false); }

    void set(bool on)
    {
        hold.set(on);
        HubState::isCanReturn = !Hold<BackKey>::any();
    }

private:
    Hold<BackKey> hold;
};

#pragma once
#include "engine/core/event.h"

#include <string>

class Camera;

// What a fight tells the game's hub, and what it has from it beside HubState.
struct HubPort {
    // The result is due. A scene tells of its win once; of a loss again after a revival.
    static inline Event<> won, lost;
    // The heroes went through the door of a chained stage: this scene is to be loaded.
    static inline Event<const std::string &> wentOn;

    static inline Ref<Camera> UICamera; // of the canvas
};

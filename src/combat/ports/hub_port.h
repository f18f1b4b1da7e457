#pragma once
#include "engine/core/event.h"

#include <string>

class Camera;

// What a fight tells the game's hub, and what it has from it beside HubState.
struct HubPort {
    // Told in the frame in which the fight is won or lost, which settles it; of a loss again after a revival.
    static inline Event<bool /*is won*/> decided;
    // The result is to be shown: of a win when the heroes have cheered.
    static inline Event<> won, lost;
    // The heroes went through the door of a chained stage: this scene is to be loaded.
    static inline Event<const std::string &> wentOn;

    static inline Ref<Camera> UICamera; // of the canvas
};

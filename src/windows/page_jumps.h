#pragma once
#include "windows/panel_name.h"
#include <string>

// Tells the publisher on which ways players go through the game. Every window that opens is reported anyway.
struct SendPageJumpManager {
    static inline PanelName fromPanelName = PanelName::Null; // the last full window

    static void SendPageJump(PanelName To);
    static void SendPageJump(const std::string &To); // a scene, or a page within a window
    static void SendButtonLog(const std::string &pageName, const std::string &buttonName);
};

#pragma once
#include "windows/progress_gates.h"
#include <string>

// Whether the player may go where a button or a building of the main menu leads. A refusal tells why.
struct MenuGates {
    static int progress();
    static std::string stageThatOpens(int above); // "1-5": the feature opens after it
    static void tellWhatOpens(int above);
    static bool isBuilt(PanelName window); // an edition may come without some

    // The window that opens for `name`, or Null. `isTest` passes every test of the progress.
    static PanelName check(PanelName name, bool isTest);
    static bool mayEnterArena();

    static void jump(PanelName window); // from anywhere, as if the player had chosen it in the menu
};

#pragma once
#include "windows/panel_name.h"
#include <string>

// The ladder of features: each opens once the story's progress is above its number.
namespace opensAbove {
constexpr int popUps = 3, allPopUps = 9, prison = 5, science = 7, arena = 9, tower = 14, rankings = 17,
              guard = 18, airport = 23, unions = 27;
}

// Whether the player may go where a button or a building of the main menu leads. A refusal tells why.
struct MenuGates {
    static int progress();
    static std::string stageThatOpens(int above); // "1-5": the feature opens after it
    static void tellWhatOpens(int above);
    static bool isLineUpFull();
    static bool isBuilt(PanelName window); // an edition may come without some

    // The window that opens for `name`, or Null. `isTest` passes every test of the progress.
    static PanelName check(PanelName name, bool isTest);
    static bool mayEnterArena();

    static void jump(PanelName window); // from anywhere, as if the player had chosen it in the menu
};

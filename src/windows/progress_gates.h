#pragma once
#include "windows/panel_name.h"

// The ladder of features: each opens once the story's progress is above its number.
namespace opensAbove {
constexpr int popUps = 3, firstChapter = 9, prison = 5, science = 7, arena = 9, tower = 14, rankings = 17,
              guard = 18, airport = 23, unions = 27;
}

// A window that waits for the story. Who is refused by the main menu hears which stage opens it, and by any
// other window that there is more of the story to play.
struct ProgressGate {
    enum Way { FromAnywhere, FromMenu, FromOtherWindows };

    PanelName window;
    int above;
    Way asked = FromAnywhere;

    static const ProgressGate *of(PanelName window, Way from); // none: it is always open
    bool isOpen() const;
};

bool isLineUpFull();
bool mayChooseArena(); // wants the server and a full line-up, and tells what is missing

// The ways from a task to the window in which it is done.
#pragma once
#include "windows/panel_name.h"

class Panel;

namespace daily {

// By the LevelType of an achievement or of a step of the journey. False for one that leads nowhere.
bool goToLevelType(int levelType);

// Whether the story has come so far that the player may go there.
bool isOpen(PanelName window);

// Past the window's gate, and with a hero for the windows that show one. A pop-up closes behind the player.
void jump(Panel &from, PanelName to);

}

// A window that is closed stays, to open at once the next time. A change of scenes clears them away; for a
// player who stays in the menus, only the latest are kept, as many as there is room for.
#pragma once
#include "windows/panel_name.h"

void keepLatestWindows(PanelName opening);
void dropClosedWindows(); // all of them

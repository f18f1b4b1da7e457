#pragma once
#include "windows/panel_name.h"

void playMusicOf(PanelName window); // pop-ups leave the music as it is

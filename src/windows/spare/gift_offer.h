#pragma once
#include "windows/panel_name.h"

// Offers a gift after a point of a stage, by the odds that the tables give it there. Tells whether one is
// shown.
bool JudgeOpenGift(int mapID, int Point);
bool OpenGiftPanel(PanelName panel); // unless the player's VIP level has outgrown it

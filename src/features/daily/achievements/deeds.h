#pragma once
#include "windows/panel_name.h"

struct Achievement;
struct AchievementRecord;

// What the player does, as the LevelType of an achievement and of a journey's step names it.
struct Deed {
    int levelType;
    int AchievementRecord::*total, AchievementRecord::*today; // none when only the journey asks for it
    int Achievement::*wanted;                                 // the column that says how often
    const char *picture;                                      // a sign
    PanelName way;                                            // the window in which it is done

    static const Deed *of(int levelType); // none for a row that asks for something else
};

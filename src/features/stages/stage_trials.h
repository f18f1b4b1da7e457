#pragma once
#include "windows/panel_name.h"
#include <memory>

struct HeroData;

// What the player is lent for a stage of the story that is not won yet: three times a hero at his best, later
// now and then a skin for the leader.
struct StageTrials {
    static PanelName offer(); // the window that offers it for the current stage; Null: nothing
    static std::shared_ptr<HeroData> lentHero(int stage); // none for most
};

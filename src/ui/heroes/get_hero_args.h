#pragma once
#include "windows/panel_name.h"
#include <memory>

struct HeroData;

// Whom the window of a new hero shows, and where it leads. It inherits this.
struct GetHeroArgs {
    static inline std::shared_ptr<HeroData> role;
    static inline PanelName toPanelName = PanelName::TeamPanel; // reset to this after each showing
    static inline bool ShowSecondHero = false;                  // of the pair that comes together
    static inline bool IsPlayTeach = false;                     // the first call's lesson goes on there

    static void OnShow(PanelName panelName, bool showSecond = false)
    {
        toPanelName = panelName;
        ShowSecondHero = showSecond;
    }
};

#pragma once
#include "windows/panel_name.h"

// What the player does, as daily goals, the union's tasks and the journey's steps ask for it. Each is counted
// at an event in app/wiring/daily.cpp, or where it is done, by AchievementDataManager::countDeed().
struct Deed {
    // The LevelType in Achievement.xml. Saves know them by these numbers, so a new one goes to the end.
    enum Kind {
        Story = 1,
        Tower,
        Prison,
        Arena,
        EquipmentLevels,
        Guard, // not counted: only the journey asks for it
    };

    Kind kind;
    const char *picture; // a sign
    PanelName way;       // the window in which it is done

    static const Deed *of(int levelType); // none for a row that asks for something else
};

inline const Deed *Deed::of(int levelType)
{
    using enum PanelName;
    static constexpr Deed deeds[] = {
        {Story, "sailboat", TollgatePanel},
        {Tower, "lighthouse", WPyrelleTowerPanel},
        {Prison, "chain", WPrisonPanel},
        {Arena, "boxing-glove", PVPMainPanel},
        {EquipmentLevels, "hammer", EquipmentPanel},
        {Guard, "lantern", WPolicePanel},
    };
    for (const Deed &deed : deeds)
        if (deed.kind == levelType)
            return &deed;
    return nullptr;
}

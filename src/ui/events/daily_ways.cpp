#include "ui/events/daily_ways.h"
#include "framework/text/text.h"

const DailyWay &wayTo(DailyMode mode)
{
    static constexpr DailyWay ways[DailyTasks::count] = {
        {"events_mode_prison", "chain", "abyss", PanelName::WPrisonPanel},
        {"events_mode_tower", "lighthouse", "harbour", PanelName::WPyrelleTowerPanel},
        {"events_mode_guard", "shield", "town", PanelName::WPolicePanel},
        {"events_mode_airport", "airship", "wilds", PanelName::AirportPanel},
        {"events_mode_trial", "swords", "arena", PanelName::KavRoLevelSelect},
        {"events_mode_chase", "comet", "meadow", PanelName::UniverseChaseOrdersPanel},
    };
    return ways[int(mode)];
}

std::string whyNotToday(DailyMode mode)
{
    constexpr int stagesOfChapter = 9;
    if (DailyTasks::isOpen(mode))
        return text("events_tomorrow");
    if (mode == DailyMode::HeroTrial)
        return text("events_needs_kavro");
    const int before = DailyTasks::firstStage(mode) - 2; // the stage that opens it, from 0
    return text("events_opens_after", before / stagesOfChapter + 1, before % stagesOfChapter + 1);
}

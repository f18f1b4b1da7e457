#include "app/workshop/players.h"
#include "data/tables/rows/events.h"
#include "features/daily/achievements/achievement_data_manager.h"

static const workshop::PlayerRow journeyOfPlayers(WiredFeature::Daily, [](workshop::Career career) {
    if (career == workshop::Career::New)
        return;
    const bool isVeteran = career == workshop::Career::Veteran;
    AchievementDataManager::SaveSelectHeroId(5004);
    for (const auto &step : AchievementDataManager::getHeroJourneyList())
        if (isVeteran || step->ID < 113)
            AchievementDataManager::setAwardGot(*step);
    if (isVeteran)
        AchievementDataManager::SaveEndJoureny();
});

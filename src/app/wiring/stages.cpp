#include "app/wiring/wiring.h"
#include "features/stages/entry_modes.h"
#include "features/stages/stage_offers.h"
#include "features/stages/team_rules.h"
#include "shell/menu/menu_rows.h"

static const Wiring stagesWiring(Feature::Battle, [] {
    Wiring::everyDay[DailyReset::Sweeps] = NarvokTries::ClearData;
    Wiring::everyDay[DailyReset::StageSelect] = StageOffers::ClearData;
    MenuRows::facts[MenuFact::TeamDot] = TeamRules::CanShowRedpoint;
});

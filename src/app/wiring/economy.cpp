#include "app/wiring/wiring.h"
#include "economy/purchases/pay_manager.h"
#include "economy/stamina/potions.h"

static const Wiring economyWiring(WiredFeature::Economy, [] {
    Wiring::everyDay[DailyReset::Purchases] = PayManager::ClearData;
    Wiring::everyDay[DailyReset::StaminaPotions] = StaminaPotions::ClearData;
});

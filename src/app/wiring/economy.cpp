#include "app/wiring/wiring.h"
#include "economy/purchases/pay_manager.h"

static const Wiring economyWiring(Feature::Economy,
                                  [] { Wiring::everyDay[DailyReset::Purchases] = PayManager::ClearData; });

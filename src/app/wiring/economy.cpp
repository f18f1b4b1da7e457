#include "app/wiring/wiring.h"
#include "economy/purchases/lost_orders.h"
#include "economy/purchases/pay_manager.h"
#include "economy/stamina/potions.h"
#include "sdk/common/open_requests.h"
#include "sdk/domestic/l_qorvane.h"

static const Wiring economyWiring(WiredFeature::Economy, [] {
    LQorvane::bookDiscount = PayManager::openDiscount;
    Wiring::everyDay[DailyReset::Purchases] = PayManager::ClearData;
    Wiring::everyDay[DailyReset::StaminaPotions] = StaminaPotions::ClearData;
    OpenRequests::due.listen(LostOrders::givePostponed);
});

#include "app/wiring/wiring.h"
#include "data/tables/table_text.h"
#include "economy/purchases/lost_orders.h"
#include "economy/purchases/pay_manager.h"
#include "economy/stamina/potions.h"
#include "framework/text/text.h"
#include "sdk/common/open_requests.h"
#include "sdk/common/sdk_host.h"
#include "sdk/domestic/l_qorvane.h"

// A charge is called as its window calls it, and a box as its table does.
static std::string nameOfCharge(const std::string &key)
{
    return key.starts_with("box_") ? tableText(key) : text(key);
}

static const Wiring economyWiring(WiredFeature::Economy, [] {
    SdkHost::translate = nameOfCharge;
    LQorvane::bookDiscount = PayManager::openDiscount;
    Wiring::everyDay[DailyReset::Purchases] = PayManager::ClearData;
    Wiring::everyDay[DailyReset::StaminaPotions] = StaminaPotions::ClearData;
    OpenRequests::due.listen(LostOrders::givePostponed);
});

#include "economy/purchases/paid_orders.h"
#include "data/save/m_player_prefs.h"
#include "data/save/save_data_manager.h"
#include "data/save/save_key.h"
#include "economy/purchases/lost_orders.h"
#include "engine/core/time.h"
#include "engine/text/delimited.h"
#include "sdk/overseas/charge_config.h"
#include "sdk/overseas/tvxsdk.h"

const std::string PaidOrders::saveKey = SaveKey::GetEnumIntValue(SAVE_KEY_ENUM::备用10);

// "638400123456789:isles.3", each with the moment at which it was noted.
static std::vector<std::string> ordersIn(const std::string &text)
{
    auto orders = split(text, ",");
    std::erase(orders, "");
    return orders;
}

void PaidOrders::note(int chargeId)
{
    constexpr size_t plenty = 100; // nobody buys more before the save is sent
    const auto item = KLDPayConfig::GetPayItem(chargeId);
    if (!item)
        return;
    auto orders = ordersIn(SaveDataManager::GetGameArchiveDic(saveKey));
    orders.push_back(toText(Clock::ticks()) + ':' + item->chargeName);
    if (orders.size() > plenty)
        orders.erase(orders.begin());
    SaveDataManager::SaveData(saveKey, join(orders, ","));
}

void PaidOrders::bringBack(const std::string &notedBefore)
{
    const auto known = ordersIn(SaveDataManager::GetGameArchiveDic(saveKey));
    OrderStore missing = OrderStore::parse(MPlayerPrefs::GetString(LostOrders::SAVE_MISSION_ORDERS));
    for (const std::string &order : ordersIn(notedBefore))
        if (std::ranges::find(known, order) == known.end())
            missing.orders.push_back({order.substr(order.find(':') + 1), 1});
    if (!missing.orders.empty()) // the hub gives them when it starts
        MPlayerPrefs::SetString(LostOrders::SAVE_MISSION_ORDERS, missing.format());
}

void PaidOrders::takeReports()
{
    if (!TVXSDK::OnTVXMissOrderEvent.isHeard())
        TVXSDK::OnTVXMissOrderEvent.listen(LostOrders::GetOrders);
}

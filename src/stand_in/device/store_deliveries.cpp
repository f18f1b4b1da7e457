#include "stand_in/device/store_deliveries.h"
#include "engine/core/loop.h"
#include "engine/core/messages.h"
#include "engine/core/scene.h"
#include "engine/store/preferences.h"
#include "engine/text/delimited.h"
#include "sdk/overseas/tvxsdk.h"
#include "stand_in/publisher/servers.h"
#include <nlohmann/json.hpp>

namespace stand_in {

static constexpr const char *deliveriesObject = "StoreDeliveries", *receiptsKey = "store_receipts";

void StoreDeliveries::open(Servers &servers)
{
    if (Scene::find(deliveriesObject))
        return;
    Object &desk = Object::make(deliveriesObject);
    desk.keepAcrossScenes();
    auto &deliveries = desk.add<StoreDeliveries>();
    deliveries.servers = &servers;
    servers.purse(); // its days count from the first run
    if (auto missed = missing(servers); !missed.empty())
        deliveries.start(deliveries.report(std::move(missed)));
}

std::map<std::string, std::string> StoreDeliveries::missing(const Servers &servers)
{
    auto orders = servers.orders();
    for (const std::string &arrived : split(preferences().getString(receiptsKey), " "))
        orders.erase(arrived);
    return orders;
}

Routine StoreDeliveries::report(std::map<std::string, std::string> missed)
{
    co_await until([] { return TVXSDK::OnTVXMissOrderEvent.isHeard(); });
    Json units = Json::object();
    for (const auto &[order, product] : missed) {
        units[product] = optInt(units, product, 0) + 1;
        sendReceipt(order);
    }
    Messages::send("SDKLinkUI", "TVXMissionOrders", textOf(units));
}

void StoreDeliveries::sendReceipt(const std::string &order)
{
    Messages::send(deliveriesObject, "keepReceipt", order);
}

void StoreDeliveries::keepReceipt(std::string order)
{
    // Once a save has come from the cloud, the game keeps nothing that it gets before its restart.
    if (preferences().isHandedOver())
        return Loop::postAfter(1, [order] { sendReceipt(order); });
    std::vector<std::string> receipts = split(preferences().getString(receiptsKey), " ");
    std::erase_if(receipts, [orders = servers->orders()](const auto &old) { return !orders.contains(old); });
    receipts.push_back(order);
    preferences().setString(receiptsKey, join(receipts, " "));
    preferences().save();
}

} // namespace stand_in

#include "stand_in/device/store_deliveries.h"
#include "engine/core/loop.h"
#include "engine/core/messages.h"
#include "engine/core/scene.h"
#include "engine/store/files.h"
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
    deliveries.invokeEvery("settle", 60, 60);

    auto missed = servers.openOrders();
    for (const std::string &order : split(preferences().getString(receiptsKey), " "))
        missed.erase(order);
    if (!missed.empty())
        deliveries.start(deliveries.report(std::move(missed)));
}

// A receipt that is on the disk closes its order. It is thrown away the next time, when that is there, too.
void StoreDeliveries::settle()
{
    std::vector<std::string> receipts = split(preferences().getString(receiptsKey), " ");
    std::erase(receipts, "");
    if (receipts.empty() || !preferences().flush() || !finishWriting())
        return;
    const auto open = servers->openOrders();
    std::erase_if(receipts, [&](const std::string &order) { return !open.contains(order); });
    for (const std::string &order : receipts)
        servers->closeOrder(order);
    preferences().setString(receiptsKey, join(receipts, " "));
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
    preferences().setString(receiptsKey, preferences().getString(receiptsKey) + ' ' + order);
    preferences().save();
}

} // namespace stand_in

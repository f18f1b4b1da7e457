#pragma once
#include "engine/core/component.h"
#include <map>

namespace stand_in {

class Servers;

// The store's side of "paid once, delivered once". The receipt for an order goes into the device's
// preferences in the frame in which the game hears of it, so it is saved together with the goods. What has no
// receipt at the next start is reported as missed, also when an older save has come back from the cloud.
class StoreDeliveries final : public Component {
public:
    static void open(Servers &servers);
    static void sendReceipt(const std::string &order); // arrives with the messages of the next frame
    static std::map<std::string, std::string> missing(const Servers &servers);

    void keepReceipt(std::string order);
    OPERATIONS(keepReceipt)

private:
    Routine report(std::map<std::string, std::string> missed);

    const Servers *servers = nullptr;
};

} // namespace stand_in

#pragma once
#include "net/chat/requests.h"

namespace WYGame {
// A module message that is routed to the server instance of the player's account.
struct LiteRequest : RAZid::Request, ModuleMessage {
    explicit LiteRequest(uint32_t msgID, std::string letters = "", Values given = {});
    void Serialize(RAZid::DataStream &writer) const override;
    void Send() const;
    static void Send(uint32_t msgID) { LiteRequest(msgID).Send(); }
};
} // namespace WYGame

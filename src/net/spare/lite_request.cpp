/*
 * Builds a module message addressed to the server instance that the account centre holds at that
 * moment, and writes it as the routed header followed by the message.
 */
#include "net/spare/lite_request.h"
#include "net/chat/network_manager.h"
#include "net/spare/account_center.h"

namespace WYGame {
LiteRequest::LiteRequest(uint32_t msgID, std::string letters, Values given)
    : Request(WYKilnPlugin::AccountCenter::Instance().ServerInstanceId, NetProtocols::GAME_NETLOGIC_REQ),
      ModuleMessage{msgID, std::move(letters), std::move(given)}
{
}

void LiteRequest::Serialize(RAZid::DataStream &writer) const
{
    Request::Serialize(writer);
    // Works on a copy, as the request itself is const here.
    ModuleMessage known = *this;
    std::ranges::replace(known.format, 'u', '-'); // a letter that this form lacks
    known.write(writer);
}

void LiteRequest::Send() const
{
    NetworkManager::send(*this);
}
} // namespace WYGame

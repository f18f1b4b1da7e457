#pragma once
#include "framework/core/single_mono.h"
#include "net/socket/socket_connector.h"

#include <typeindex>

namespace WYGame {
struct ServerRedirResponse;

// Owns the client's one connector. Follows the gateway to the game server, logs in there, and hands the other
// replies to whoever asked for their class.
class NetworkManager final : public SingleMono<NetworkManager> {
public:
    static inline Ref<RAZid::SocketConnector> Connector; // none before the chat was first opened
    static bool send(const RAZid::IMessageData &request)
    {
        return Connector && Connector->SendNetMessage(request);
    }

    template<class T> void RegisterHandler(const Referable &owner, std::function<void(const T &)> handler)
    {
        mHandlerList[typeid(T)].listen(
            owner, [handler](const RAZid::IMessageData &reply) { handler(static_cast<const T &>(reply)); });
    }
    template<class T> void UnregisterHandler() { mHandlerList[typeid(T)].clear(); }
    template<class T> void UnregisterHandler(const Referable &owner)
    {
        mHandlerList[typeid(T)].forget(owner);
    }

    static void RegisterAll();
    void created() override;

private:
    void OnMessageReceived(const RAZid::Message &message);
    void follow(const ServerRedirResponse &redirect);
    void logIn();
    void finishLogin(int result);

    std::map<std::type_index, Event<const RAZid::IMessageData &>> mHandlerList;
    bool logining = false;
};
} // namespace WYGame

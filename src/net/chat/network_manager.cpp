/*
 * Takes the chat from the gateway to the game server and through the login there. One listener
 * sees the incoming messages: a redirect is followed at once, and other chat replies go to the
 * handlers kept under their class. The login reply travels through that same list back to this
 * class. From there the outcome is either reported to SocketManager or leads to a request for the
 * game server.
 */
#include "net/chat/network_manager.h"
#include "framework/core/m_debug.h"
#include "framework/core/wy_log.h"
#include "net/chat/chat_settings.h"
#include "net/chat/replies.h"
#include "net/chat/requests.h"
#include "net/chat/socket_manager.h"

namespace WYGame {
using namespace NetProtocols;
using namespace RAZid;

void NetworkManager::created()
{
    Connector = &object().add<SocketConnector>();
    RegisterAll();
    MessageDispatcher::RegisterHandler(*this, [this](const Message &message) { OnMessageReceived(message); });
    RegisterHandler<LoginResponse>(*this, [this](const LoginResponse &reply) { finishLogin(reply.mResult); });
}

void NetworkManager::RegisterAll()
{
    // The redirect has a protocol number of its own; the others share one and are told apart by
    // their message code.
    ProtoManager::AddProtocol<ServerRedirResponse>(Response::redirect, 0);
    ProtoManager::AddProtocol<LoginResponse>(MESSAGE_PROTOCOL, LOGIN_GAME_RESP);
    ProtoManager::AddProtocol<LiteResponse>(MESSAGE_PROTOCOL, GAME_NETLOGIC_RESP);
    ProtoManager::AddProtocol<ChatResponse>(MESSAGE_PROTOCOL, CHAT_RESPONSE);
    ProtoManager::AddProtocol<ChatBroardcastResponse>(MESSAGE_PROTOCOL, CHAT_BROARDCAST_RESPONSE);
    ProtoManager::AddProtocol<ServerInfoResponse>(MESSAGE_PROTOCOL, 10);
    ProtoManager::AddProtocol<ServerTimeResponse>(MESSAGE_PROTOCOL, UI_TYPE_SYS_TIME);
    ProtoManager::AddProtocol<WorldChatCacheMessageResponse>(MESSAGE_PROTOCOL, UI_TYPE_CHAT_CACHE);
}

void NetworkManager::OnMessageReceived(const Message &message)
{
    // Handlers are found by the exact class of the object, so one registered for a base class such
    // as Response hears nothing of the derived replies.
    const IMessageData *content = message.GetMessageData();
    if (const auto *redirect = dynamic_cast<const ServerRedirResponse *>(content))
        follow(*redirect);
    else if (message.GetProtocol() == MESSAGE_PROTOCOL)
        mHandlerList[typeid(*content)](*content);
    else
        WyLog::Info("net", "unknown protocol: " + std::to_string(message.GetProtocol()));
}

void NetworkManager::follow(const ServerRedirResponse &redirect)
{
    WyLog::Info("net", "Redirected Connection. Host: " + redirect.mRedirHost +
                           " Port: " + std::to_string(redirect.mRedirPort));
    if (!SocketManager::Instance().mayRedirect())
        return;
    // Socket, callback and mode must be in place before Connect, because the login is sent from
    // the callback. The earlier callbacks are removed first, so that they do not run again for
    // this second connection.
    Connector->BindSocket(std::make_unique<NetSocket>(redirect.mRedirHost, redirect.mRedirPort));
    Connector->UnRegisterAllConnectCallback();
    Connector->RegisterConnectCallback([this](SocketConnector &) { logIn(); });
    Connector->UsingAsync = false;
    Connector->Connect();
}

// The token proves nothing; it is what the server expects.
void NetworkManager::logIn()
{
    MDebug::Log(Connector->IsConnected() ? "Connector :True" : "Connector :False");
    // Player 42 sends the token "token42"; while the SDK knows no player, the id is 0 and the
    // token "token0".
    const uint64_t id = ChatSettings::userId().value_or(0);
    // Set only if the request went out, since finishLogin ignores a reply while this is false.
    logining = send(LoginRequest(id, "token" + std::to_string(id), 100));
}

void NetworkManager::finishLogin(int result)
{
    // Reading the flag also clears it, so each request lets one reply through and a repeated one
    // has no effect.
    if (!std::exchange(logining, false))
        return;
    MDebug::Log(result);
    SocketManager &connection = SocketManager::Instance();
    if (result != 0) {
        connection.SetConnectResult(SocketManager::CON_FAIL_LOGIN);
        return connection.logTrouble("connect esb server failed");
    }
    WyLog::Info("net", "now, can enter game server");
    // With `isChangeId` set, the login is the last step and success is reported here. Otherwise
    // the server must still be asked for by its id, and no result is set yet.
    if (RequestStless::isChangeId) {
        MDebug::Log("SocketManager.SOCKET_ONLINE");
        return connection.SetConnectResult(SocketManager::CON_SUCCESS_LOGIN);
    }
    MDebug::Log("send C_CONNECT_SERVER");
    FmRequest::Send(C_CONNECT_SERVER, "i", {ChatSettings::serverId()});
}
} // namespace WYGame

/*
 * Keeps one chat connection alive through the state in _connectResult, which is free, connecting
 * or logged in. SocketCollect, keepAlive and beat go through TrySendOnRegist, whose routine calls
 * Connect and then watches the state frame by frame. Connect opens the gateway, and the outcome
 * comes back through SetConnectResult, takeModule or the timeout. A failure ends in Disconnect,
 * which frees the state again; Connect refuses to start from any other state.
 */
#include "net/chat/socket_manager.h"
#include "engine/core/log.h"
#include "engine/text/delimited.h"
#include "framework/core/m_debug.h"
#include "framework/core/wy_log.h"
#include "net/chat/chat_settings.h"
#include "net/chat/network_manager.h"
#include "net/chat/requests.h"
#include "sdk/common/sdk_host.h"

static RAZid::SocketConnector &connector()
{
    return *WYGame::NetworkManager::Instance().Connector;
}

SocketManager::State SocketManager::socketState() const
{
    return _connectResult == CON_SUCCESS_LOGIN ? SOCKET_ONLINE
           : _connectResult == CON_CONNECTING  ? SOCKET_CONNECTING
                                               : SOCKET_OFFLINE;
}

void SocketManager::keepResult(Result result)
{
    MDebug::LogError("set connectResult >> " + std::to_string(result));
    _connectResult = result;
}

bool SocketManager::IsOnline()
{
    // The stored state can lag behind a socket that broke, so asking also cleans up: Disconnect
    // runs and its listeners are told.
    if (socketState() == SOCKET_ONLINE && !connector().IsConnected()) {
        MDebug::Log("un connected");
        WyLog::Info("net", "socket connection is broken");
        Disconnect();
    }
    return socketState() == SOCKET_ONLINE;
}

void SocketManager::SocketCollect()
{
    if (std::exchange(isCollect, true))
        return;
    MDebug::Log("SocketManager Start: qorId=" + std::to_string(ChatSettings::userId().value_or(0)));
    WyLog::Info("SocketManager -> Start First Connect ");
    MDebug::Log("SocketManager -> Start First Connect ");
    TrySendOnRegist();
}

void SocketManager::Connect()
{
    if (_connectResult != CON_FREE)
        return;
    WyLog::Info("net", "SocketManager To Connect");
    // Set before the connector starts, because SetConnectResult drops a result that comes while
    // the state is CON_FREE.
    keepResult(CON_CONNECTING);
    redirectsLeft = Outside::redirects;
    // One limit of ten seconds covers gateway and login together.
    timeOut = start(LoginTimeOut());

    connector().UnRegisterAllConnectCallback(); // first: making the connector settles the gateway
    const auto address = split(ChatSettings::gateway(), ":");
    connector().BindSocket(
        std::make_unique<RAZid::NetSocket>(address.front(), toInt(address.back()).value_or(-1)));
    connector().UsingAsync = true;
    connector().Connect([this](const std::string &failure) {
        SetConnectResult(CON_FAIL_GATE);
        logTrouble("Connection failed: " + failure);
    });
}

// Ends an attempt at whichever step it hangs.
Routine SocketManager::LoginTimeOut()
{
    co_await unscaledSeconds(loginTime);
    logTrouble("login redirect server timeout");
    SetConnectResult(CON_FAIL_LOGIN);
}

void SocketManager::SetConnectResult(Result result)
{
    if (_connectResult == CON_FREE) // of an attempt that was given up
        return connector().Disconnect();
    timeOut.stop();
    if (result == CON_SUCCESS_LOGIN) {
        MDebug::Log("SocketManager.SOCKET_ONLINE");
        // Forgotten on success, so that the same reason is logged as new when the connection fails
        // later.
        trouble.clear();
        return keepResult(result);
    }
    WyLog::Info("net", "SocketManager Connect: result=" + std::to_string(result));
    WyLog::Info("net", "socket connect to game logic server failed, result=" + std::to_string(result));
    // The failure code is just logged; the state goes back to CON_FREE, which lets the next try
    // connect.
    Disconnect();
}

bool SocketManager::mayRedirect()
{
    // Compares before it counts down: with 2 left, two redirects pass and the third ends the
    // attempt. Connect refills the count.
    if (redirectsLeft-- > 0)
        return true;
    logTrouble("the gateway sends us round in circles");
    SetConnectResult(CON_FAIL_GATE);
    return false;
}

void SocketManager::takeModule(uint32_t modId)
{
    using RAZid::RequestStless;
    // The login is complete once the server names the module id already in use. Another id is
    // stored and a new connection is made.
    if (modId == RequestStless::sModId) {
        MDebug::Log("modId is same");
        return SetConnectResult(CON_SUCCESS_LOGIN);
    }
    MDebug::Log(std::to_string(modId) + ":" + std::to_string(RequestStless::sModId));
    RequestStless::isChangeId = true;
    RequestStless::sModId = modId;
    Disconnect();
    // While this runs, keepAlive makes no tries of its own.
    reconnecting = start(FirstReConnect());
}

Routine SocketManager::FirstReConnect()
{
    co_await seconds(2);
    TrySendOnRegist();
}

void SocketManager::Disconnect()
{
    MDebug::Log("disconnect");
    EnterChatServer = false;
    // Freed before the socket closes and before OnDisconnect, so listeners find the chat offline
    // and a late result counts as given up.
    keepResult(CON_FREE);
    heartBeatCount = 0;
    timeOut.stop();
    connector().Disconnect();
    OnDisconnect();
}

void SocketManager::TrySendOnRegist(Ready call)
{
    // Refused at once, so that the attempt under way goes on undisturbed.
    if (socketState() == SOCKET_CONNECTING)
        return call("正在连接服务器，请稍等");
    trying.stop();
    trying = start(TryConnect(std::move(call)));
}

void SocketManager::logTrouble(const std::string &why)
{
    WyLog::Info("net", why);
    if (std::exchange(trouble, why) != why)
        Log::warning("chat: " + why);
}

Routine SocketManager::TryConnect(Ready call)
{
    if (!SdkHost::isOnline()) {
        logTrouble("there is no network");
        call("请打开网络后重试");
        co_return;
    }
    // Without an account nothing connects, the loop below is passed over and the caller gets the
    // failure text.
    if (!ChatSettings::userId())
        logTrouble("the player has no account");
    else if (!IsOnline())
        Connect();
    // Ends at login or when Disconnect frees the state, at the latest through LoginTimeOut.
    while (socketState() == SOCKET_CONNECTING)
        co_await nextFrame();
    call(IsOnline() ? "" : "连接服务器失败，请稍后重试");
}

void SocketManager::keepAlive(float seconds)
{
    if (Time::sinceStart < madeAt + startUpTime)
        return;
    if (IsOnline()) {
        if ((heartBeatTime -= seconds) <= 0)
            beat();
    } else if (!reconnecting && (trysendTime -= seconds) < 0) {
        MDebug::Log("tru send");
        trysendTime = 0.5f;
        TrySendOnRegist();
    }
}

void SocketManager::HeartBeatResp()
{
    heartBeatCount = 0;
    MDebug::Log("heartBeatCount:0");
}

void SocketManager::beat()
{
    heartBeatTime = HEART_BEAT_TIME;
    WYGame::FmRequest::Send(NetProtocols::C_HEART_BEAT);
    MDebug::Log("HeartBeat");
    // HeartBeatResp sets the count to 0. Without answers, the beats at 60, 120, 180 and 240
    // seconds bring it to 4, and the fourth closes and reconnects.
    if (++heartBeatCount > 3) {
        MDebug::Log("close");
        Disconnect();
        TrySendOnRegist();
    }
}

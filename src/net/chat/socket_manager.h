#pragma once
#include "engine/core/event.h"
#include "engine/core/outside.h"
#include "engine/core/time.h"
#include "framework/core/single_mono.h"

// The chat connection: gateway, login and module, then heartbeats. It is kept alive, and rebuilt when it
// breaks, only while somebody looks at the chat.
class SocketManager final : public SingleMono<SocketManager> {
public:
    enum Result {
        CON_FREE = -2,
        CON_CONNECTING,
        CON_SUCCESS,
        CON_FAIL_QUICK_REG,
        CON_FAIL_WEB_LOGIN,
        CON_FAIL_GATE,
        CON_FAIL_LOGIN,
        CON_SUCCESS_LOGIN,
    };
    enum State { SOCKET_OFFLINE, SOCKET_CONNECTING, SOCKET_ONLINE };
    static constexpr float HEART_BEAT_TIME = 60, loginTime = 10, startUpTime = 4;
    using Ready = std::function<void(const std::string &excuse)>; // "" when the caller may send

    static inline Event<> OnDisconnect;
    bool EnterChatServer = false; // the server has let us into the room
    bool isCollect = false;       // the first connect was started

    State socketState() const;
    Result ConnectResult() const { return _connectResult; }
    bool IsOnline(); // notices a broken socket

    void SocketCollect();
    void Connect();
    void Disconnect();
    void TrySendOnRegist(Ready call = [](const std::string &) {});
    void keepAlive(float seconds); // each frame of the chat window

    // The server's answers.
    void SetConnectResult(Result result);
    bool mayRedirect(); // ends an attempt that is redirected too often
    void takeModule(uint32_t modId);
    void HeartBeatResp();

    // Tells in the player's log why there is no talk. The window tries it twice a second, so only another
    // reason is told anew.
    void logTrouble(const std::string &why);

private:
    Routine TryConnect(Ready call);
    Routine LoginTimeOut();
    Routine FirstReConnect();
    void beat();
    void keepResult(Result result);

    const double madeAt = Time::sinceStart;
    Result _connectResult = CON_FREE;
    int heartBeatCount = 0; // since the last answer
    int redirectsLeft = Outside::redirects;
    std::string trouble; // that was logged last
    float heartBeatTime = HEART_BEAT_TIME, trysendTime = 1;
    RunningRoutine trying, timeOut, reconnecting;
};

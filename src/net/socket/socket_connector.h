#pragma once
#include "engine/core/component.h"
#include "net/socket/net_socket.h"
#include "net/wire/message.h"

namespace RAZid {
// Connects its socket, sends messages as frames, and dispatches one of those that came in each tick.
class SocketConnector final : public Component, public ISocketConnector {
public:
    enum LoopingMode { FIXED, TIME_INTERVAL }; // a tick is a physics step, or the looping interval
    using Failure = std::function<void(const std::string &)>;
    using ConnectCallback = std::function<void(SocketConnector &)>; // an attempt is over, for good or ill

    void BindSocket(std::unique_ptr<NetSocket> socket);
    void Connect(Failure call = {});
    void Disconnect();
    bool IsConnected() const { return mSocket && mSocket->Connected(); }
    bool SendNetMessage(const IMessageData &message) override;
    bool UsingAsync = false; // a connection that fails is told to whoever asked for it
    const NetSocket *Socket() const { return mSocket.get(); }

    void RegisterConnectCallback(ConnectCallback callback)
    {
        mConnCallbackList.push_back(std::move(callback));
    }
    void UnRegisterAllConnectCallback() { mConnCallbackList.clear(); }
    void SetLoopingMode(LoopingMode mode) { mLoopingMode = mode; }         // spare
    void SetLoopingInterval(float seconds) { mLoopingInterval = seconds; } // spare
    void EnableReceiving(bool on) { mStopReceiving = !on; }                // spare

private:
    Routine PollingConnResult(Failure connectCall);
    Routine StartReceiving();
    void receiveOne();
    until tick() const { return mLoopingMode == FIXED ? physicsStep() : seconds(mLoopingInterval); }

    std::unique_ptr<NetSocket> mSocket;
    DataHolder mDataHolder;
    std::vector<ConnectCallback> mConnCallbackList;
    LoopingMode mLoopingMode = FIXED;
    float mLoopingInterval = 0.1f;
    bool mStopReceiving = false;
};
} // namespace RAZid

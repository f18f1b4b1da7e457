#include "net/socket/socket_connector.h"
#include "engine/core/time.h"

namespace RAZid {
void SocketConnector::BindSocket(std::unique_ptr<NetSocket> socket)
{
    Disconnect();
    mSocket = std::move(socket);
}

void SocketConnector::Connect(Failure call)
{
    const Failure tellRefusal = call;
    if (!call || !UsingAsync)
        call = [](const std::string &) {};
    try {
        if (!mSocket)
            throw SocketConnectionException("no socket is bound");
        mSocket->Connect();
    } catch (const SocketConnectionException &error) {
        if (tellRefusal)
            tellRefusal(std::string("[SocketConnector connect] exception: ") + error.what());
        return;
    }
    stopRoutines();
    mDataHolder.Reset();
    start(PollingConnResult(call));
    start(StartReceiving());
}

void SocketConnector::Disconnect()
{
    stopRoutines();
    mDataHolder.Reset();
    if (mSocket)
        mSocket->Disconnect();
}

bool SocketConnector::SendNetMessage(const IMessageData &message)
{
    if (!IsConnected())
        return false;
    DataStream body(true);
    message.Serialize(body);
    return mSocket->Send(framed(body.ToByteArray()));
}

Routine SocketConnector::PollingConnResult(Failure connectCall)
{
    const double deadline = Time::sinceStart + 5;
    do {
        co_await tick();
        mSocket->advance();
    } while (mSocket->Connecting() && Time::sinceStart < deadline);

    if (mSocket->Connecting()) {
        mSocket->Disconnect();
        connectCall("connect to " + mSocket->Host() + ":" + std::to_string(mSocket->Port()) + " time out");
    } else if (!mSocket->Connected()) {
        connectCall("[NetSocket InternalAsyncDone] exception: " + mSocket->failure());
    }
    if (!UsingAsync && !mSocket->Connected()) // nobody is told
        co_return;
    const auto callbacks = mConnCallbackList;
    for (const ConnectCallback &callback : callbacks)
        callback(*this);
}

Routine SocketConnector::StartReceiving()
{
    while (!mStopReceiving) {
        co_await tick();
        if (IsConnected())
            receiveOne();
    }
}

// Reads only when it has no whole frame, so a flood waits with its sender and not in our memory.
void SocketConnector::receiveOne()
{
    mSocket->advance();
    if (!mDataHolder.hasFrame()) {
        const Bytes chunk = mSocket->Receive(2048);
        if (chunk.empty())
            return;
        mDataHolder.PushData(chunk);
    }
    const std::optional<Message> message = mDataHolder.PopMessage();
    if (message && message->GetMessageData())
        MessageDispatcher::Dispatch(*message);
    else if (!message && mDataHolder.isBroken())
        Disconnect();
}
} // namespace RAZid

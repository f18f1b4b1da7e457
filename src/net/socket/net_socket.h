#pragma once
#include "net/wire/data_stream.h"

#include <functional>
#include <memory>
#include <optional>

namespace RAZid {
struct NetSocketSetting {
    int mSendTimeOut = 0, mRecvTimeOut = 0; // in milliseconds
    bool mIsNoDelay = true;
    int mRecvBufSize = 0, mSendBufSize = 0;
};

struct SocketConnectionException : std::runtime_error {
    static constexpr auto ALREADY_CONNECTED = "Socket is already connected to remote";
    static constexpr auto CONNECTING = "Socket is currently trying to connect to remote";
    using runtime_error::runtime_error;
};

// One TCP connection. No operation waits: its owner calls advance() now and then.
class NetSocket {
public:
    NetSocket(std::string host, int port, std::optional<NetSocketSetting> setting = {})
        : mHost(std::move(host)), mPort(port), mSetting(setting)
    {
    }
    explicit NetSocket(int accepted); // a server's end
    NetSocket(const NetSocket &) = delete;
    ~NetSocket() { Disconnect(); }

    using Failure = std::function<void(const std::string &)>;

    void Connect();
    void ConnectAsync(Failure callback = {}); // the same; `callback` hears why it failed
    void ConnectAsync(std::string host, int port, Failure callback = {});
    void Bind(std::string host, int port);
    void advance(); // the attempt, and what waits to be sent
    void Disconnect();
    bool Send(std::string_view data);
    Bytes Receive(size_t most); // what has come; finds out when the other side is gone

    const std::string &Host() const { return mHost; }
    int Port() const { return mPort; }
    bool Connected() const { return state == Open; }
    bool DataAvailable() const; // spare: something has come
    bool Connecting() const { return state == Resolving || state == Calling; }
    const std::string &failure() const { return why; } // of the last attempt

private:
    enum State { Closed, Resolving, Calling, Open };
    struct Lookup;

    void call();
    void push();
    void ApplySetting(const NetSocketSetting &setting) const;
    void fail(std::string reason);

    std::string mHost, why;
    Failure mExternalAsyncCb;
    int mPort = -1, handle = -1;
    std::optional<NetSocketSetting> mSetting;
    State state = Closed;
    std::shared_ptr<Lookup> lookup;
    Bytes unsent;
};
} // namespace RAZid

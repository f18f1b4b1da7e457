#include "net/socket/net_socket.h"
#include "engine/device/device.h"
#include "net/socket/ipv6_util.h"

#include <atomic>
#include <cstring>
#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <thread>
#include <unistd.h>

namespace RAZid {
// A name is looked up on a thread that may outlive the socket.
struct NetSocket::Lookup {
    std::atomic<bool> isDone = false;
    addrinfo *found = nullptr;
    int error = 0;

    ~Lookup()
    {
        if (found)
            freeaddrinfo(found);
    }
    bool find(const std::string &host, int port, int flags, int family = AF_INET)
    {
        addrinfo wanted{};
        wanted.ai_flags = flags;
        wanted.ai_family = family;
        wanted.ai_socktype = SOCK_STREAM;
        error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found);
        return error == 0;
    }
};

static bool wouldWait()
{
    return errno == EAGAIN || errno == EINTR;
}

NetSocket::NetSocket(int accepted) : handle(accepted), state(Open)
{
    ApplySetting({});
}

void NetSocket::Connect()
{
    if (state != Closed)
        throw SocketConnectionException(Connected() ? SocketConnectionException::ALREADY_CONNECTED
                                                    : SocketConnectionException::CONNECTING);
    if (mPort < 1 || mPort > 65535)
        return fail("no such port");
    why.clear();
    state = Resolving;
    lookup = std::make_shared<Lookup>();
    if (lookup->find(mHost, mPort, AI_NUMERICHOST))
        return call();
    const bool fitsIpv6 = Device::platform == Device::IPhone && !GoogleSymble::isGoogle;
    std::thread([lookup = lookup, host = mHost, port = mPort, fitsIpv6] {
        if (fitsIpv6)
            lookup->find(Ipv6Util::GetIPAddress(host).ip, port, AI_NUMERICHOST, AF_UNSPEC);
        else
            lookup->find(host, port, 0);
        lookup->isDone = true;
    }).detach();
}

void NetSocket::Bind(std::string host, int port)
{
    mHost = std::move(host);
    mPort = port;
}

void NetSocket::ConnectAsync(Failure callback)
{
    Connect();
    mExternalAsyncCb = std::move(callback);
}

void NetSocket::ConnectAsync(std::string host, int port, Failure callback)
{
    Bind(std::move(host), port);
    ConnectAsync(std::move(callback));
}

void NetSocket::call()
{
    if (lookup->error)
        return fail(gai_strerror(lookup->error));
    state = Calling;
    handle = socket(lookup->found->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    ApplySetting(mSetting.value_or(NetSocketSetting()));
    if (connect(handle, lookup->found->ai_addr, lookup->found->ai_addrlen) != 0 && errno != EINPROGRESS)
        fail(std::strerror(errno));
}

void NetSocket::ApplySetting(const NetSocketSetting &setting) const
{
    const auto set = [&](int level, int option, auto value) {
        setsockopt(handle, level, option, &value, sizeof value);
    };
    const auto span = [](int milliseconds) {
        return timeval{milliseconds / 1000, milliseconds % 1000 * 1000};
    };
    set(IPPROTO_TCP, TCP_NODELAY, int(setting.mIsNoDelay));
    set(SOL_SOCKET, SO_RCVTIMEO, span(setting.mRecvTimeOut));
    set(SOL_SOCKET, SO_SNDTIMEO, span(setting.mSendTimeOut));
    if (setting.mRecvBufSize > 0)
        set(SOL_SOCKET, SO_RCVBUF, setting.mRecvBufSize);
    if (setting.mSendBufSize > 0)
        set(SOL_SOCKET, SO_SNDBUF, setting.mSendBufSize);
}

void NetSocket::advance()
{
    push();
    if (const Failure tell = Connecting() ? nullptr : std::exchange(mExternalAsyncCb, {});
        tell && !Connected())
        tell("[NetSocket InternalAsyncDone] exception: " + why);
}

void NetSocket::push()
{
    if (state == Resolving && lookup->isDone)
        call();
    if (pollfd asked{handle, POLLOUT, 0}; state == Calling && poll(&asked, 1, 0) > 0) {
        int error = 0;
        socklen_t size = sizeof error;
        getsockopt(handle, SOL_SOCKET, SO_ERROR, &error, &size);
        if (error)
            return fail(std::strerror(error));
        state = Open;
    }
    if (state != Open || unsent.empty())
        return;
    if (const ssize_t sent = send(handle, unsent.data(), unsent.size(), MSG_NOSIGNAL); sent >= 0)
        unsent.erase(0, size_t(sent));
    else if (!wouldWait())
        fail(std::strerror(errno));
}

bool NetSocket::Send(std::string_view data)
{
    constexpr size_t mostUnsent = 4 << 20;
    if (unsent.size() > mostUnsent)
        fail("the other side does not read");
    if (!Connected() || data.empty())
        return false;
    unsent += data;
    advance();
    return Connected();
}

bool NetSocket::DataAvailable() const
{
    pollfd asked{handle, POLLIN, 0};
    return Connected() && poll(&asked, 1, 0) > 0;
}

Bytes NetSocket::Receive(size_t most)
{
    if (!Connected())
        return {};
    Bytes bytes(most, 0);
    const ssize_t count = recv(handle, bytes.data(), most, 0);
    if (count == 0 || (count < 0 && !wouldWait()))
        fail("connection is probably closed");
    bytes.resize(count > 0 ? size_t(count) : 0);
    return bytes;
}

void NetSocket::fail(std::string reason)
{
    why = std::move(reason);
    Disconnect();
}

void NetSocket::Disconnect()
{
    if (handle >= 0)
        close(handle);
    handle = -1;
    state = Closed;
    unsent.clear();
}
} // namespace RAZid

/*
 * Tests two addresses in turn with TCP connections that never block the game. The routine opens a
 * Ping for each, looks at it once a frame for up to three seconds, and stops at the first that
 * fails, so the service is tried only after the name server has answered.
 */
#include "sdk/spare/kiln_ping.h"
#include "engine/core/log.h"
#include "engine/core/time.h"
#include "engine/text/numbers.h"
#include <arpa/inet.h>
#include <cerrno>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

COMPONENT(KilnPing)

// Ask for a connection and see whether anything comes back: a real ping is a matter for administrators.
class Ping {
public:
    // With a non-blocking socket, connect normally reports EINPROGRESS, which status() takes as
    // still waiting.
    Ping(const std::string &address, int port)
        : handle(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0))
    {
        sockaddr_in to{};
        to.sin_family = AF_INET;
        to.sin_port = htons(uint16_t(port));
        if (inet_pton(AF_INET, address.c_str(), &to.sin_addr) != 1)
            error = EINVAL;
        else if (connect(handle, reinterpret_cast<const sockaddr *>(&to), sizeof to) != 0)
            error = errno;
    }
    ~Ping() { close(handle); }
    Ping(const Ping &) = delete;

    KilnPing::Status status()
    {
        // A timeout of 0 makes poll return at once. When the socket is ready, SO_ERROR replaces
        // EINPROGRESS with the outcome, 0 if connected.
        pollfd wanted{handle, POLLOUT, 0};
        if (error == EINPROGRESS && poll(&wanted, 1, 0) == 1) {
            socklen_t size = sizeof error;
            getsockopt(handle, SOL_SOCKET, SO_ERROR, &error, &size);
        }
        if (error == EINPROGRESS)
            return KilnPing::STATUS_UNKOWN;
        const bool isThere = error == 0 || error == ECONNREFUSED; // a refusal is an answer too
        return isThere ? KilnPing::STATUS_SUCCESS : KilnPing::STATUS_ERROR;
    }

private:
    int handle, error = 0;
};

void KilnPing::StartPing(Answer answer)
{
    start(run(std::move(answer)));
}

Routine KilnPing::run(Answer answer)
{
    const struct {
        std::string address;
        int port;
        const char *code;
    } targets[] = {{nameServer, 53, "70001-"}, {service, 443, "70002-"}};

    for (const auto &target : targets) {
        Ping ping(target.address, target.port);
        Status status = STATUS_UNKOWN;
        for (float time = 0; status == STATUS_UNKOWN && time < 3; time += Time::delta) {
            co_await nextFrame();
            status = ping.status();
            Log::info(toText(time) + ", " + target.address + ", " + toText(status != STATUS_UNKOWN));
        }
        if (status != STATUS_SUCCESS) {
            // Still unknown after three seconds is reported as a timeout: a silent name server
            // gives "70001-1", a service with another error "70002-2".
            answer(target.code + std::to_string(status == STATUS_UNKOWN ? STATUS_TIMEOUT : status));
            co_return;
        }
    }
    answer("");
}

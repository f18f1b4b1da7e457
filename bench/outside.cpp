// Servers that answer as no honest one does, while the main menu is shown.
#include "bench.h"

#include "data/clock/time_data_manager.h"
#include "engine/core/log.h"
#include "engine/core/outside.h"
#include "engine/stage/stage.h"
#include "engine/web/http.h"
#include "engine/web/web_picture.h"
#include "features/pvp/replies.h"
#include "net/spare/account_center.h"

#include <fstream>
#include <netinet/in.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

namespace {
// Adds whole parts only, so the text may run past `bytes` by less than one part: "[]," up to 10
// gives 12.
std::string repeated(std::string_view part, size_t bytes)
{
    std::string text;
    while (text.size() < bytes)
        text += part;
    return text;
}

// Each name is another.
std::string members(size_t bytes)
{
    std::string text = "{";
    for (int i = 0; text.size() < bytes; ++i)
        text += '"' + std::to_string(i) + "\":1,";
    // The member with the empty name follows the last comma, which keeps the text valid JSON.
    return text + "\"\":1}";
}

// The 100 bytes leave room for what stands around the repeated part and for its overrun, so that
// each body stays below Outside::answer.
constexpr size_t most = Outside::answer - 100;
// Functions instead of texts, so that a body is built in the server's process and only when asked
// for. The names are also the paths of the addresses.
const std::pair<const char *, std::string (*)()> bodies[] = {
    {"deep", [] { return repeated("[", most); }},
    {"numbers", [] { return "{\"data\":[" + repeated("0,", most) + "0]}"; }},
    {"lists", [] { return "{\"data\":[" + repeated("[],", most) + "0]}"; }},
    {"objects", [] { return "{\"data\":[" + repeated("{\"a\":1},", most) + "0]}"; }},
    {"members", [] { return members(most); }},
    {"string", [] { return "{\"status\":1,\"msg\":\"" + repeated("mm ", most) + "\"}"; }},
    {"letters", [] { return repeated("m", most); }},
    {"digits", [] { return repeated("1111-11-1 ", most); }},
};

// A process of its own, whose work and memory do not count. The address tells what it answers.
class HostileServer {
public:
    std::string address;

    HostileServer()
    {
        const int listener = socket(AF_INET, SOCK_STREAM, 0);
        // Port 0 lets the system choose a free one; getsockname then tells which, for the address.
        sockaddr_in own{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof own;
        bind(listener, reinterpret_cast<sockaddr *>(&own), size);
        getsockname(listener, reinterpret_cast<sockaddr *>(&own), &size);
        // Listening starts before the fork, so the game may connect at once: requests queue until
        // the child accepts them.
        listen(listener, 100);
        address = "http://127.0.0.1:" + std::to_string(ntohs(own.sin_port)) + '/';
        process = fork();
        if (process == 0)
            serve(listener);
        close(listener);
    }
    ~HostileServer()
    {
        kill(process, SIGKILL);
        waitpid(process, nullptr, 0);
    }

private:
    // Never returns, or the child would go on running the game's code. The death signal ends it
    // even when the game exits without running the destructor.
    [[noreturn]] static void serve(int listener)
    {
        prctl(PR_SET_PDEATHSIG, SIGKILL);
        for (;;) {
            const int client = accept(listener, nullptr, nullptr);
            // A thread for each client, because an endless answer would otherwise hold up all the
            // others.
            std::thread(answer, client).detach();
        }
    }
    static void answer(int client)
    {
        char request[4096] = {};
        recv(client, request, sizeof request - 1, 0);
        const std::string_view asked = request;
        // False once the client has hung up, which is what ends the endless loops below. Without
        // MSG_NOSIGNAL such a send would raise a signal that kills the whole server.
        const auto say = [client](const std::string &text) {
            return send(client, text.data(), text.size(), MSG_NOSIGNAL) > 0;
        };
        say("HTTP/1.0 200 \r\n");
        // The empty line that closes the headers comes only after this loop, so for "/headers" the
        // client never sees their end.
        if (asked.find("/headers") != asked.npos)
            for (int i = 0; say("X-" + std::to_string(i) + ": " + std::string(9000, 'x') + "\r\n"); ++i)
                ;
        say("\r\n");
        if (asked.find("/endless") != asked.npos)
            while (say(std::string(1 << 16, ' ')))
                ;
        for (const auto &[kind, body] : bodies)
            if (asked.find('/' + std::string(kind)) != asked.npos)
                say(body());
        close(client);
    }

    pid_t process = 0;
};

// Of the game's own thread: the servers need the processor, too.
double ownMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

double residentMiB()
{
    std::ifstream pages("/proc/self/statm");
    double all = 0, resident = 0;
    // The second number of statm is the resident size in pages, hence the factor of the page size.
    pages >> all >> resident;
    return resident * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

// Who asks, and what is made of an answer.
void (*const askers[])(const std::string &address) = {
    [](const std::string &address) { getPicture(address, [](const auto &) {}); },
    [](const std::string &address) {
        Http::get(address, [](const Http::Answer &answer) { ServerRankData::Parse(answer.body); });
    },
    [](const std::string &address) {
        // The address is replaced before the call that uses it, and is not put back afterwards.
        WYKilnPlugin::AccountCenter::ACCOUNT_SERVER_ADDR = address;
        WYKilnPlugin::AccountCenter::Instance().QuickReg();
    },
    [](const std::string &address) {
        TimeDataManager::Instance().INTERNET_TIME_URL2 = address;
        TimeDataManager::Instance().GetTimeFromInternet(0);
    },
};

void hostileAnswers()
{
    const Log::Capture ignored([](Log::Level, std::string_view) {});
    // Made before the screen and the stage, so the fork does not copy them into the child.
    const HostileServer server;
    Screen screen;
    Stage stage{screen};
    // Keeps a proxy set on the machine from coming between the game and the local server.
    setenv("no_proxy", "*", 1);
    for (int frame = 0; frame < 200; ++frame)
        stage.frame();
    // These two have no entry among the bodies; the server makes them up in its own loops.
    std::vector<std::string> kinds{"endless", "headers"};
    for (const auto &[kind, body] : bodies)
        kinds.emplace_back(kind);
    double longest = 0, memory = 0;
    for (const std::string &kind : kinds)
        for (int frame = 0; frame < 120; ++frame) {
            // Read before the asking, so the first frame of each kind also bears the cost of
            // sending 100 requests, 25 from each of the four askers. The other 119 frames deal
            // with what comes back.
            const double start = ownMilliseconds();
            for (int i = 0; frame == 0 && i < 25; ++i)
                for (const auto ask : askers)
                    ask(server.address + kind);
            stage.frame();
            longest = std::max(longest, ownMilliseconds() - start);
            // Sampled once a frame, after the time is taken, so that reading the file is not
            // counted.
            memory = std::max(memory, residentMiB());
            usleep(5000); // the servers need time, too
        }
    report("hostile_answers_longest_frame_cpu", longest, "ms");
    report("hostile_answers_memory", memory, "MiB");
}
} // namespace

static const Workload hostile("hostile_answers", [] { playAsVeteran(hostileAnswers); });

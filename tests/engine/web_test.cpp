#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/web/http.h"

#include <gtest/gtest.h>

#include <netinet/in.h>
#include <thread>
#include <unistd.h>

namespace {
// Answers every request alike, and notes the method of each.
class LocalServer {
public:
    explicit LocalServer(const std::string &status, const std::string &location = "/")
    {
        sockaddr_in own{AF_INET, 0, {htonl(INADDR_LOOPBACK)}, {}};
        socklen_t size = sizeof own;
        EXPECT_EQ(bind(listener, reinterpret_cast<sockaddr *>(&own), size), 0);
        getsockname(listener, reinterpret_cast<sockaddr *>(&own), &size);
        listen(listener, 8);
        address = "http://127.0.0.1:" + std::to_string(ntohs(own.sin_port)) + '/';
        thread = std::thread(&LocalServer::serve, this,
                             "HTTP/1.0 " + status + " \r\nLocation: " + location + "\r\n\r\n");
    }

    std::string stopAndTellMethods()
    {
        shutdown(listener, SHUT_RDWR);
        thread.join();
        close(listener);
        return methods;
    }

    std::string address;

private:
    void serve(const std::string &answer)
    {
        for (int client; (client = accept(listener, nullptr, nullptr)) >= 0; close(client)) {
            char request[4096] = {};
            recv(client, request, sizeof request, 0);
            methods += request[0];
            send(client, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }

    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::string methods;
    std::thread thread;
};
} // namespace

TEST(Web, redirectsEndAndKeepTheFormWithItsHost)
{
    struct Case {
        const char *status;
        bool toOther;
        const char *askedOfFirst, *askedOfOther; // P: post, G: get
        int answer;
    };
    setenv("no_proxy", "*", 1);
    const Log::Capture quiet;
    for (const Case &each : {Case{"302", false, "PGGGGG", "", 302},
                             {"307", false, "PPPPPP", "", 307},
                             {"302", true, "P", "G", 200},
                             {"307", true, "P", "", 307}}) {
        LocalServer other("200"), first(each.status, each.toOther ? other.address : "/");
        int answer = -1;
        Http::post(first.address, {{"token", "1"}},
                   [&](const Http::Answer &heard) { answer = heard.status; });
        for (; answer == -1; usleep(1000))
            Loop::frame(0.01f);
        EXPECT_EQ(answer, each.answer);
        EXPECT_EQ(first.stopAndTellMethods(), each.askedOfFirst);
        EXPECT_EQ(other.stopAndTellMethods(), each.askedOfOther);
    }
}

TEST(Web, noRedirectLeavesHttps)
{
    EXPECT_FALSE(Http::mayRedirect("HTTPS://a.example/x", "http://a.example/x", false));
    EXPECT_TRUE(Http::mayRedirect("http://a.example/x", "https://a.example/y", true));
    EXPECT_FALSE(Http::mayRedirect("https://a.example", "https://a.example@b.example/", true));
}

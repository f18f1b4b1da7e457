/*
 * Sends requests to small servers on this machine and checks what the asker is told of redirects,
 * failures and refusals. Answers come through a callback while Loop::frame is turned, so the tests
 * turn it by hand until they hear one. The last test asks the redirect rule itself, without a
 * network.
 */
#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/core/outside.h"
#include "engine/web/http.h"
#include "support/local_server.h"

#include <gtest/gtest.h>

TEST(Web, redirectsEndAndKeepTheFormWithItsHost)
{
    struct Case {
        const char *status;
        bool toOther;
        // One letter per request, in order. A 302 turns the post into a get, a 307 posts again,
        // and after five hops the sixth redirect is itself the answer. A 307 to another host is
        // not followed, so the form stays at home.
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

// Whoever asks hears of a failure, and of nothing that came.
TEST(Web, anAnswerBeyondItsBoundsIsNone)
{
    setenv("no_proxy", "*", 1);
    const Log::Capture log;
    // The first body is one byte over the bound; the second brings 12 bytes where its header
    // promised 100.
    for (const auto &[header, body] :
         {std::pair("/", std::string(Outside::answer + 1, 'x')),
          std::pair("/\r\nContent-Length: 100", std::string("{\"status\":1}"))}) {
        LocalServer server("200", header, body);
        std::optional<Http::Answer> answer;
        Http::get(server.address, [&](const Http::Answer &heard) { answer = heard; });
        for (; !answer; usleep(1000))
            Loop::frame(0.01f);
        EXPECT_EQ(answer->status, 0) << header;
        EXPECT_EQ(answer->body, "");
        server.stopAndTellMethods();
    }
    EXPECT_NE(log.text.find("too large"), std::string::npos);

    size_t refused = 0;
    for (size_t i = 0; i < Outside::requests + 1; ++i)
        Http::get("http://127.0.0.1:1", [&](const Http::Answer &) { ++refused; });
    Loop::frame(0.01f);
    EXPECT_EQ(refused, 1u); // the others still knock
}

TEST(Web, noRedirectLeavesHttps)
{
    EXPECT_FALSE(Http::mayRedirect("HTTPS://a.example/x", "http://a.example/x", false));
    EXPECT_TRUE(Http::mayRedirect("http://a.example/x", "https://a.example/y", true));
    // What stands before the @ is a user name, so this leads to b.example.
    EXPECT_FALSE(Http::mayRedirect("https://a.example", "https://a.example@b.example/", true));
}

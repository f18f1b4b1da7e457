#include "engine/core/log.h"
#include "engine/core/loop.h"
#include "engine/web/http.h"
#include "support/local_server.h"

#include <gtest/gtest.h>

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

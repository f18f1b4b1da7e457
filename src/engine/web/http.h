#pragma once
#include "engine/core/outside.h"
#include <functional>
#include <string>
#include <utility>
#include <vector>

// Web requests that never hold the game up. The answer comes on a later frame, whatever became of the
// request.
struct Http {
    struct Answer {
        int status = 0;   // 0: there was none
        std::string body; // of a good one; what else a server says helps nobody
        bool isGood() const { return status >= 200 && status < 300; }
    };
    using Heard = std::function<void(const Answer &)>;
    using Form = std::vector<std::pair<std::string, std::string>>; // sent in this order

    static void get(const std::string &address, Heard heard, size_t mostBytes = Outside::answer);
    static void post(const std::string &address, const Form &form, Heard heard);

    // A few redirects are followed; but none from https to http, and none that takes a form to another host.
    static bool mayRedirect(const std::string &from, const std::string &to, bool withForm);

    // Tests put themselves in the network's place.
    static inline std::function<Answer(const std::string &address, const Form &form)> standIn;
};

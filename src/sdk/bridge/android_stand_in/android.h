#pragma once
#include "sdk/bridge/java_class.h"
#include <deque>
#include <functional>
#include <map>

// Stands in for the publisher's Android SDK and its servers: it knows the classes and methods that the game
// calls, and answers them as a device in normal use would.
class Android final : public JavaSide {
public:
    Android();
    ~Android() override; // the game is without an Android side again

    // The latest calls, oldest first, as in: getPvpRankT("50", "OnGetPvpRankResult")
    std::deque<std::string> calls;

    // Says how calls of a method go from now on, by one of
    //     answer METHOD TEXT    what it answers or returns
    //     refuse METHOD         a purchase fails, a request has status 0
    //     fail METHOD           the call itself ends with an error
    //     never METHOD          no answer comes
    //     twice METHOD          each answer comes two times
    //     late METHOD SECONDS
    //     normal METHOD         as if nothing had been said
    // or sends a message of its own accord:
    //     send OBJECT OPERATION TEXT
    // False when the command is none of these, or no class has the method.
    bool script(std::string_view command);
};

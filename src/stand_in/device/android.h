#pragma once
#include "sdk/bridge/java_class.h"
#include "stand_in/publisher/servers.h"
#include <deque>
#include <map>
#include <optional>

namespace stand_in {

struct AndroidMethod;

// Stands in for the publisher's Android SDK and for the servers behind it: knows the classes and methods that
// the game calls, and answers them as a device in normal use would.
class Android final : public JavaSide {
public:
    // The device that the game is played on. It keeps the servers' side beside the player's saves.
    static Android &ofThisRun();
    // The servers keep what they are told in this file.
    explicit Android(std::string serverFile);
    ~Android() override; // the game is without an Android side again

    Servers servers;
    // The latest calls, oldest first, as in: getPvpRankT("50", "OnGetPvpRankResult")
    std::deque<std::string> calls;

    // Says how the calls of a method go from now on, by one of
    //     answer METHOD TEXT    what it returns, or answers later
    //     refuse METHOD         the purchase fails, the request has status 0
    //     fail METHOD           the call itself ends with an error
    //     never METHOD          no answer comes
    //     twice METHOD          the answer comes two times
    //     late METHOD SECONDS   after so much real time
    //     normal METHOD         as if nothing had been said
    // where the METHOD * stands for all of which nothing else is said; or lets the device speak of its own
    // accord:
    //     send OBJECT OPERATION TEXT
    // False when the command is none of these, or the SDK has no such method.
    bool script(std::string_view command);

    bool asksPlayer = false; // shows the store's question and the ads; otherwise all is bought and watched
    float adSeconds = 3;
    static inline bool isToStartAgain = false; // the game, when it has ended

    // JavaSide
    bool hasClass(const std::string &name) const override;
    JavaValue call(const std::string &className, const std::string &method, JavaArguments arguments) override;

private:
    struct Script {
        std::optional<std::string> answer;
        bool refuses = false, fails = false;
        int times = 1;
        float late = 0;
    };
    void record(const std::string &method, const JavaArguments &arguments);
    void send(const Script &script, const std::string &object, const std::string &operation,
              const std::string &text);
    static void deliver(const Script &script, const std::function<void()> &answer);
    std::string answerOf(const AndroidMethod &method, const Script &script, const JavaArguments &arguments);
    void buy(const AndroidMethod &method, const Script &script, const JavaArguments &arguments);
    void showAd(const Script &script, const std::string &method, const JavaArguments &arguments);

    std::map<std::string, Script, std::less<>> scripts; // by method
    std::string adEvents;                               // the object that hears of ads
};

} // namespace stand_in

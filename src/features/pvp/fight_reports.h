#pragma once
#include "sdk/common/open_requests.h"

// What the service hears of an arena's fights. Each counts as lost from begin() on and is reported until the
// service has answered, also days later. A duel begins so at its start: to end the game is no way out of it.
// The service counts each team that it hands out once, for the day on which it did: so no report is too late,
// and none counts twice.
class FightReports {
public:
    using Answer = std::function<void(const std::string &reply)>;
    using Send = void (*)(const std::string &result, Answer);

    static inline Event<> counted;

    FightReports(const char *kind, Send send) : open(kind, false), send(send) {}

    void begin(const std::string &lost);
    void finish(const std::string &result, const Answer &heard = nullptr); // once for each begin()
    void sendAgain();                                                      // what is overdue
    void hasArrived(const std::string &id) { open.strikeOff(id); }
    std::vector<OpenRequests::Note> unsent() const { return open.all(); }

private:
    void report(const OpenRequests::Note &fight, bool isSecond, const Answer &heard);

    OpenRequests open;
    const Send send;
    std::string running; // the fight of this run that began last
};

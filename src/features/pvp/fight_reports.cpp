#include "features/pvp/fight_reports.h"
#include "framework/battle/game_manager.h"
#include "framework/core/state.h"
#include "sdk/common/lenient_json.h"

void FightReports::begin(const std::string &lost)
{
    running = OpenRequests::newId();
    open.note(running, lost);
}

void FightReports::finish(const std::string &result, const Answer &heard)
{
    open.note(running, result);
    report({running, result}, false, heard);
}

void FightReports::sendAgain()
{
    const bool isFighting = HubState::isInGame || GameManager::Instance().isLoading;
    for (const OpenRequests::Note &fight : open.overdue())
        if (fight.id != running || !isFighting)
            report(fight, true, nullptr);
}

// A service that is busy gets it a second time.
void FightReports::report(const OpenRequests::Note &fight, bool isSecond, const Answer &heard)
{
    open.ask({fight.id}, [=, this] {
        send(fight.what, [=, this](const std::string &reply) {
            constexpr int refused = 0, unheard = -1;
            const int status = statusOf(reply, unheard);
            const bool isSettled = status > refused || (status == refused && isSecond);
            if (open.strikeOff(fight.id) && !isSettled)
                open.note(fight.id, fight.what); // it need not wait for an answer, and can be sent again
            if (isSettled && heard)
                heard(reply);
            if (isSettled)
                counted();
        });
    });
}

// What must hold whatever the monkey does. The step fails when it does not.
#pragma once
#include "engine/core/log.h"

#include <map>
#include <string>

namespace workshop::monkey {

// Reads the log while it lives.
class Watch {
public:
    // All logs are on. When the game is talkative, so are the errors of its own log: that calls many an
    // ordinary thing an error, so only secrets are looked for.
    explicit Watch(bool isTalkative);
    void check();

private:
    void read(Log::Level level, std::string_view line);

    const bool isTalkative;
    std::string found;
    const Log::Capture capture;
};

// What the player owns and has reached, each kind as a text. A new run has to find the same.
using Holdings = std::map<std::string, std::string>;
Holdings holdingsNow();
void expectHoldings(const Holdings &before);

// Each record in use gives the same when it is saved and read again.
void expectFaithfulRecords();

}

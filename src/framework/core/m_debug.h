// The game's own log: three levels, each with a switch that stays off until the game hub
// turns it on. A call whose switch is off builds no text.
//
//   MDebug::Log("energy", energy, "of", limit);      one entry, a line for each value
#pragma once

#include "framework/core/value_text.h"

#include <initializer_list>

class MDebug {
public:
    static inline bool AllowLog = false;
    static inline bool AllowLogWarning = false;
    static inline bool AllowLogError = false;

    template<class... Values> static void Log(const Values &...messages)
    {
        if (AllowLog)
            info(LogMessage({ValueText(messages)...}));
    }
    template<class... Values> static void LogWarning(const Values &...messages)
    {
        if (AllowLogWarning)
            warning(LogMessage({ValueText(messages)...}));
    }
    template<class... Values> static void LogError(const Values &...messages)
    {
        if (AllowLogError)
            error(LogMessage({ValueText(messages)...}));
    }

    // An absent list of values leaves a mark, so that the log still shows who passed by.
    static void Log(std::nullptr_t);
    static void LogWarning(std::nullptr_t);
    static void LogError(std::nullptr_t);

    // The values line by line, without newlines at the end.
    static std::string LogMessage(std::initializer_list<ValueText> messages);

private:
    static void info(const std::string &text);
    static void warning(const std::string &text);
    static void error(const std::string &text);
};

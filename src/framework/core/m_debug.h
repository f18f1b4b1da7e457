// The game's own log: three levels, each with a switch that stays off until the game hub
// turns it on. A call whose switch is off builds no text.
//
//   MDebug::Log("energy", energy, "of", limit);               one entry, a line for each value
//   MDebug::Log(MDebugType::Normal, object(), "is lost");     begins with the object's name
#pragma once

#include "framework/core/value_text.h"

#include <initializer_list>

class Object;

enum class MDebugType { Normal = 0, Detail = 1 }; // makes no difference yet

class MDebug {
public:
    static inline bool AllowLog = false;
    static inline bool AllowLogWarning = false;
    static inline bool AllowLogError = false;

    template<class... Values> static void Log(const Values &...messages)
    {
        if (AllowLog)
            info(lines(messages...));
    }
    template<class... Values> static void LogWarning(const Values &...messages)
    {
        if (AllowLogWarning)
            warning(lines(messages...));
    }
    template<class... Values> static void LogError(const Values &...messages)
    {
        if (AllowLogError)
            error(lines(messages...));
    }

    // The values line by line, without newlines at the end.
    static std::string LogMessage(std::initializer_list<ValueText> messages);

    // An absent list of values leaves a mark, so that the log still shows who passed by.
    static void Log(std::nullptr_t);

private:
    template<class... Values> static std::string lines(const Values &...messages)
    {
        return LogMessage({ValueText(messages)...});
    }
    template<class... Values>
    static std::string lines(MDebugType, const Object &context, const Values &...messages)
    {
        return about(context) + lines(messages...);
    }
    static std::string lines(std::nullptr_t) { return "没有参数,仅做标记!"; }
    static std::string about(const Object &context);

    static void info(const std::string &text);
    static void warning(const std::string &text);
    static void error(const std::string &text);
};

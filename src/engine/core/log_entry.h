// How an entry of the log is written down.
#pragma once
#include "engine/core/log.h"
#include "engine/text/beginning.h"
#include <utility>

// The lines that a text brings along are set in, so that none from outside passes for an entry. Terminals
// obey control characters, also the second set of them, which UTF-8 writes as two bytes.
inline std::string logEntry(Log::Level level, std::string_view text)
{
    constexpr size_t longest = 16 << 10;
    static constexpr const char *marks[] = {
        "", "warning: ", "error: ", "sdk: ", "sdk warning: ", "sdk error: "};
    std::string entry = marks[level];
    const std::string_view shown = beginning(text, longest);
    for (size_t at = 0; at < shown.size(); ++at) {
        const auto byte = uint8_t(shown[at]);
        const bool isSecondSet = byte == 0xC2 && at + 1 < shown.size() && uint8_t(shown[at + 1]) < 0xA0;
        if (byte == '\n')
            entry += "\n    ";
        else if ((byte < ' ' && byte != '\t') || byte == 0x7F || isSecondSet)
            entry += '?';
        else
            entry += shown[at];
        at += isSecondSet;
    }
    if (shown.size() < text.size())
        entry += " ... and " + std::to_string(text.size() - shown.size()) + " bytes more";
    return entry + '\n';
}

// What is written of each entry in turn: one that comes again and again is only counted.
class LogFold {
public:
    std::string next(std::string entry)
    {
        if (entry == last) {
            ++again;
            return "";
        }
        last = std::move(entry);
        return rest() + last;
    }
    std::string rest() // what was counted and not yet told
    {
        const int told = std::exchange(again, 0);
        return told ? "    (" + std::to_string(told) + " times more)\n" : "";
    }

private:
    std::string last;
    int again = 0;
};

#pragma once
#include <functional>
#include <string>
#include <string_view>

// The engine's log: to standard error, or to whoever captures it.
struct Log {
    enum Level { Info, Warning, Error };
    static void info(std::string_view text) { write(Info, text); }
    static void warning(std::string_view text) { write(Warning, text); }
    static void error(std::string_view text) { write(Error, text); }
    static void write(Level level, std::string_view text); // from any thread

    // While it lives, lines go to `sink` instead. The innermost capture gets them.
    class Capture {
    public:
        using Sink = std::function<void(Level, std::string_view)>;
        explicit Capture(Sink sink);
        Capture() : Capture([this](Level, std::string_view line) { text += std::string(line) + '\n'; }) {}
        ~Capture();
        Capture(const Capture &) = delete;
        std::string text; // all lines, when no sink was given

    private:
        Sink before;
    };
};

#pragma once
#include <functional>
#include <source_location>
#include <string>
#include <string_view>

// The engine's log: to standard error, or to whoever captures it. What the publisher's library says has
// levels of its own, by the file that says it, since it calls much an error that is none.
struct Log {
    enum Level { Info, Warning, Error, SdkInfo, SdkWarning, SdkError };
    using Caller = std::source_location;
    static void info(std::string_view text, Caller by = Caller::current()) { write(of(by, Info), text); }
    static void warning(std::string_view text, Caller by = Caller::current())
    {
        write(of(by, Warning), text);
    }
    static void error(std::string_view text, Caller by = Caller::current()) { write(of(by, Error), text); }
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

private:
    static Level of(Caller by, Level level)
    {
        return std::string_view(by.file_name()).find("src/sdk/") == std::string_view::npos
                   ? level
                   : Level(level + SdkInfo);
    }
};

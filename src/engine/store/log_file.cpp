#include "engine/store/log_file.h"

#include "engine/store/places.h"

#include <csignal>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

static int logFile = -1;

static bool writeLog(int file, std::string_view text)
{
    return write(file, text.data(), text.size()) == ssize_t(text.size());
}

static void logCrash(int signal)
{
    void *calls[64];
    writeLog(logFile, "error: the game crashed here:\n");
    backtrace_symbols_fd(calls, backtrace(calls, std::size(calls)), logFile);
    raise(signal); // the handler is used up: this ends the game as usual
}

static void listenForCrashes()
{
    void *call;
    backtrace(&call, 1); // the first one allocates, which a handler must not
    struct sigaction action = {};
    action.sa_handler = logCrash;
    action.sa_flags = int(SA_RESETHAND);
    for (const int signal : {SIGSEGV, SIGBUS, SIGFPE, SIGILL, SIGABRT})
        sigaction(signal, &action, nullptr);
}

// What the disk does not take goes to the terminal.
static Log::Capture::Sink openLog()
{
    const std::string path = Places::dataFolder() + "/log.txt";
    logFile = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600);
    return [](Log::Level level, std::string_view text) {
        static constexpr const char *marks[] = {"", "warning: ", "error: "};
        const std::string line = marks[level] + std::string(text) + '\n';
        if (!writeLog(logFile, line))
            writeLog(STDERR_FILENO, line);
    };
}

LogFile::LogFile() : capture(openLog())
{
    listenForCrashes();
}

LogFile::~LogFile()
{
    close(logFile);
    logFile = -1;
}

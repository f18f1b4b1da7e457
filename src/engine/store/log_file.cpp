#include "engine/store/log_file.h"

#include "engine/core/log_entry.h"
#include "engine/store/files.h"
#include "engine/store/places.h"

#include <csignal>
#include <cstdio>
#include <execinfo.h>
#include <fcntl.h>
#include <unistd.h>

static int logFile = -1;
static size_t logSize = 0;
static LogFold repeats;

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

// What was there before, of the last run or a full file, is kept until the next one begins.
static void beginFile(const std::string &path)
{
    if (logFile >= 0)
        close(logFile);
    rename(path.c_str(), (path + ".old").c_str());
    logFile = openToWrite(path, O_WRONLY | O_TRUNC);
    logSize = 0;
}

// What the disk does not take goes to the terminal.
static Log::Capture::Sink openLog()
{
    constexpr size_t mostBytes = 8 << 20;
    const std::string path = Places::dataFolder() + "/log.txt";
    beginFile(path);
    return [path](Log::Level level, std::string_view text) {
        const std::string entry = repeats.next(logEntry(level, text));
        if (entry.empty())
            return;
        if (logSize + entry.size() > mostBytes)
            beginFile(path);
        logSize += entry.size();
        if (!writeLog(logFile, entry))
            writeLog(STDERR_FILENO, entry);
    };
}

LogFile::LogFile() : capture(openLog())
{
    listenForCrashes();
}

LogFile::~LogFile()
{
    writeLog(logFile, repeats.rest());
    close(logFile);
    logFile = -1;
}

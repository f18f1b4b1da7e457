/*
 * Writes log entries one at a time, from any thread, to the innermost capture or else, folded, to
 * standard error.
 */
#include "engine/core/log_entry.h"
#include <cstdio>
#include <mutex>
#include <utility>

// Recursive, since a sink runs with the lock held and may itself write to the log.
static std::recursive_mutex writing;
static Log::Capture::Sink sink;

void Log::write(Level level, std::string_view text)
{
    const std::lock_guard lock(writing);
    if (sink)
        return sink(level, text);
    static LogFold fold;
    const std::string entry = fold.next(logEntry(level, text));
    std::fwrite(entry.data(), 1, entry.size(), stderr);
}

Log::Capture::Capture(Sink next)
{
    const std::lock_guard lock(writing);
    before = std::exchange(sink, std::move(next));
}

Log::Capture::~Capture()
{
    const std::lock_guard lock(writing);
    sink = std::move(before);
}

/*
 * Maps the log levels onto the engine's three: DEBUG joins INFO, EXCEPTION and CRITICAL join
 * ERROR.
 */
#include "framework/core/log_writer.h"

#include "engine/core/log.h"

void LogWriter::Write(const std::string &msg, E_LogLevel level, bool writeEditorLog)
{
    if (!writeEditorLog)
        return;
    // Levels don't combine here: 3, DEBUG with INFO, matches no case.
    switch (level) {
    case E_LogLevel::DEBUG:
    case E_LogLevel::INFO:
        return Log::info(msg);
    case E_LogLevel::WARNING:
        return Log::warning(msg);
    case E_LogLevel::ERROR:
    case E_LogLevel::EXCEPTION:
    case E_LogLevel::CRITICAL:
        return Log::error(msg);
    case E_LogLevel::NONE:
        return;
    }
}

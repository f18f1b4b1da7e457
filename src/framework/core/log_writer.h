// Log entries with a level as one bit each. The engine's log takes one entry at a time, so
// writers on several threads never mix their lines.
#pragma once

#include <string>

enum class E_LogLevel {
    NONE = 0,
    DEBUG = 1,
    INFO = 2,
    WARNING = 4,
    ERROR = 8,
    EXCEPTION = 16,
    CRITICAL = 32
};

class LogWriter {
public:
    void WriteLog(const std::string &msg, E_LogLevel level, bool writeEditorLog)
    {
        Write(msg, level, writeEditorLog);
    }
    void Write(const std::string &msg, E_LogLevel level, bool writeEditorLog);
    void Release() {}
};

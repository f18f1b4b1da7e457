#pragma once
#include <string>

struct PrintLogLevel {
    enum { NONE = 0, Debug = 1, Warining = 2, Error = 4, ALL = 7 };
};

// The SDK's own log lines, with a switch for each level.
class LLog {
public:
    static inline bool isShownDebug = true;
    static inline bool isShownWarning = true;
    static inline bool isShowError = true;

    static void SetPrintLogTypes(int levels); // bits of PrintLogLevel
    static void d(const std::string &message);
    static void w(const std::string &message);
    static void e(const std::string &message);
};

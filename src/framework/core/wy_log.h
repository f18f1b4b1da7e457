// The chat connection's log: one line an event, with its tag and the local time, for the
// tags that are switched on.
#pragma once

#include "engine/text/dates.h"

#include <string>
#include <vector>

class WyLog {
public:
    static inline bool showLog = true;
    static inline std::vector<std::string> tags{"net", ""};

    static void Info(const std::string &str) { Info("", str); }
    static void Info(const std::string &tag, const std::string &str);

    static inline const DateTime Epoch = DateTime::fromUnix(0);
    // Whole seconds since then, in universal time.
    static std::int64_t CurrentUnix();
    static DateTime ToLocalDateTime(std::int64_t unixTimestamp);
};

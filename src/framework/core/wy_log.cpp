#include "framework/core/wy_log.h"

#include "engine/core/log.h"
#include "engine/core/time.h"

#include <algorithm>
#include <ctime>

// Seconds by which the local time is ahead at that moment.
static std::int64_t zoneOffset(std::time_t universal)
{
    std::tm local{};
    localtime_r(&universal, &local);
    return local.tm_gmtoff;
}

void WyLog::Info(const std::string &tag, const std::string &str)
{
    if (showLog && std::find(tags.begin(), tags.end(), tag) != tags.end())
        Log::info("[" + tag + "][" + ToLocalDateTime(CurrentUnix()).text() + "] " + str);
}

std::int64_t WyLog::CurrentUnix()
{
    const std::int64_t local = Clock::seconds();
    // The offset belongs to the universal time, which is not known yet: the local one is close enough to ask.
    return local - zoneOffset(local - zoneOffset(local));
}

DateTime WyLog::ToLocalDateTime(std::int64_t unixTimestamp)
{
    return Epoch.addSeconds(unixTimestamp + zoneOffset(unixTimestamp));
}

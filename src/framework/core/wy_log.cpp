#include "framework/core/wy_log.h"

#include "engine/core/log.h"
#include "engine/core/time.h"

#include <algorithm>
#include <ctime>

namespace {
std::int64_t zoneOffset(std::time_t universal)
{
    std::tm local{};
    localtime_r(&universal, &local);
    return local.tm_gmtoff;
}
} // namespace

void WyLog::Info(const std::string &tag, const std::string &str)
{
    if (showLog && std::find(tags.begin(), tags.end(), tag) != tags.end())
        Log::info("[" + tag + "][" + ToLocalDateTime(CurrentUnix()).text() + "] " + str);
}

std::int64_t WyLog::CurrentUnix()
{
    const std::int64_t local = Clock::seconds();
    return local - zoneOffset(local - zoneOffset(local));
}

DateTime WyLog::ToLocalDateTime(std::int64_t unixTimestamp)
{
    return DateTime::fromUnix(unixTimestamp + zoneOffset(unixTimestamp));
}

/*
 * Gives the local wall time, either from the device or from a value that was set and runs on with
 * Time::sinceStart.
 */
#include "engine/core/time.h"
#include <ctime>
#include <optional>

constexpr int64_t SecondsFromYearOneTo1970 = 62'135'596'800;

static std::optional<double> setTo; // minus Time::sinceStart at that moment

static double localSeconds()
{
    if (setTo)
        return *setTo + Time::sinceStart;
    timespec now{};
    clock_gettime(CLOCK_REALTIME, &now);
    tm local{};
    localtime_r(&now.tv_sec, &local);
    // tm_gmtoff counts seconds east of UTC, so adding it gives local time.
    return double(now.tv_sec + local.tm_gmtoff) + double(now.tv_nsec) / 1e9;
}

int64_t Clock::seconds()
{
    return int64_t(localSeconds());
}
int64_t Clock::ticks()
{
    return SecondsFromYearOneTo1970 * 10'000'000 + int64_t(localSeconds() * 1e7);
}
void Clock::set(int64_t seconds)
{
    // set(1000) when sinceStart is 5 stores 995; at 8 the clock says 1003.
    setTo = double(seconds) - Time::sinceStart;
}
void Clock::release()
{
    setTo.reset();
}

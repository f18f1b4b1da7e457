/*
 * Writes the device clock as text and turns spans into seconds and back. The functions keep no
 * state. getDifftime reads both of its ends through ConvertToSceond, where a part that is no whole
 * number throws.
 */
#include "framework/spare/time_manager.h"

#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "framework/text/my_extend_script.h"

#include <cstdlib>
#include <fmt/format.h>

std::string TimeManager::getCurrentTime(CurrentTime ct)
{
    const DateTime now = DateTime::fromUnix(Clock::seconds());
    // Midnight and noon both read 12: hour 0 gives 11 % 12 + 1 = 12, hour 13 gives 24 % 12 + 1 =
    // 1.
    const int year = now.year() % 100, hour = (now.hour() + 11) % 12 + 1;
    switch (ct) {
    case CurrentTime::Year:
        return fmt::format("{:02}", year);
    case CurrentTime::Month:
        return fmt::format("{:02}", now.month());
    case CurrentTime::Day:
        return fmt::format("{:02}", now.day());
    case CurrentTime::Hour:
        return fmt::format("{:02}", hour);
    case CurrentTime::Minute:
        return fmt::format("{:02}", now.minute());
    case CurrentTime::Second:
        return fmt::format("{:02}", now.second());
    case CurrentTime::Millisecond: // hundredths
        return fmt::format("{:02}", Clock::ticks() / 100'000 % 100);
    case CurrentTime::Date:
        return fmt::format("{:02}.{:02}.{:02}", year, now.month(), now.day());
    case CurrentTime::Time:
        return fmt::format("{:02}.{:02}.{:02}", hour, now.minute(), now.second());
    }
    return {};
}

int TimeManager::getTodayOfYear()
{
    return DateTime::fromUnix(Clock::seconds()).dayOfYear();
}

int TimeManager::ConvertToSceond(std::string_view time)
{
    const std::vector<int> parts = MyExtendScript::StringToArray(time, MyExtendScript::AStringToInt, ".");
    int seconds = 0;
    // Each further part moves the earlier ones up by 60: "1.02.05" runs 1, 62, 3725.
    for (const int part : parts)
        seconds = seconds * 60 + part;
    // More than three parts are no span and count as 0.
    return parts.size() > 3 ? 0 : seconds;
}

std::string TimeManager::ConvertToString(int seconds)
{
    // Hours do not wrap at a day: 90000 is "25.00.00".
    return fmt::format("{:02}.{:02}.{:02}", seconds / 3600, seconds % 3600 / 60, seconds % 60);
}

int TimeManager::getDifftime(std::string_view startTime, std::string_view endTime)
{
    // The order of the ends does not matter: "1.30" and "2.00" are 30 apart either way.
    return std::abs(ConvertToSceond(endTime) - ConvertToSceond(startTime));
}

/*
 * Writes dates with zeros filled up to fixed widths, so day texts with four-digit years also sort
 * by date.
 */
#include "sdk/common/service_dates.h"
#include "engine/text/dates.h"
#include <fmt/format.h>

std::string serviceTime(const DateTime &time)
{
    return fmt::format("{:04}-{:02}-{:02} {}", time.year(), time.month(), time.day(),
                       time.timeOfDay().text());
}

std::string serviceDay(const DateTime &day)
{
    return fmt::format("{:04}{:02}{:02}", day.year(), day.month(), day.day());
}

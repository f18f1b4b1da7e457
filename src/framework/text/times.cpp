/*
 * Writes spans and dates for the player, partly from translated patterns.
 */
#include "framework/text/times.h"
#include "engine/text/delimited.h"
#include "framework/text/text.h"
#include <fmt/format.h>

std::string timeText(int64_t seconds)
{
    const TimeSpan span(seconds);
    // The largest unit above zero picks the form: 3599 is "59:59", 3600 is "01:00:00".
    if (span.days() > 0)
        return text("kit_days", span.days(), span.hours(), span.minutes());
    if (span.hours() > 0)
        return fmt::format("{:02}:{:02}:{:02}", span.hours(), span.minutes(), span.seconds());
    return fmt::format("{:02}:{:02}", span.minutes(), span.seconds());
}

std::string dayText(DateTime day)
{
    // Needs the months in calendar order, parted by single spaces; a missing one throws.
    const std::vector<std::string> months = split(text("kit_months"), " ");
    return text("kit_date", day.day(), months.at(size_t(day.month() - 1)));
}

/*
 * Joins the current year, month and day, in this order, with the given separator.
 */
#include "sdk/common/today.h"
#include "engine/core/time.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"

std::string todaysName(const char *separator)
{
    const DateTime now = DateTime::fromUnix(Clock::seconds());
    return join(std::vector{now.year(), now.month(), now.day()}, separator);
}

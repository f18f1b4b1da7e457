#include "engine/text/dates.h"

#include "engine/text/delimited.h"

#include <cstdio>
#include <cstdlib>

namespace {
struct Date {
    int year, month, day;
};
} // namespace

static bool isLeapYear(int year)
{
    return (year % 4 == 0 && year % 100 != 0) || year % 400 == 0;
}

static int daysInMonth(int year, int month)
{
    constexpr int days[] = {31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31};
    return days[month - 1] + (month == 2 && isLeapYear(year));
}

// Days since 01/01/0001.
static std::int64_t daysBeforeYear(int year)
{
    const std::int64_t past = year - 1;
    return past * 365 + past / 4 - past / 100 + past / 400;
}

static std::int64_t daysBefore(Date date)
{
    std::int64_t days = daysBeforeYear(date.year) + date.day - 1;
    for (int month = 1; month < date.month; ++month)
        days += daysInMonth(date.year, month);
    return days;
}

static int yearOf(std::int64_t days)
{
    int year = int(days / 366) + 1; // never too late, a few years too early
    while (daysBeforeYear(year + 1) <= days)
        ++year;
    return year;
}

static Date dateOf(std::int64_t days)
{
    Date date{yearOf(days), 1, 1};
    int left = int(days - daysBeforeYear(date.year));
    while (left >= daysInMonth(date.year, date.month))
        left -= daysInMonth(date.year, date.month++);
    date.day += left;
    return date;
}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second)
    : total(daysBefore({year, month, day}) * TimeSpan::day + TimeSpan(0, hour, minute, second).total)
{
}

int DateTime::year() const
{
    return yearOf(total / TimeSpan::day);
}
int DateTime::month() const
{
    return dateOf(total / TimeSpan::day).month;
}
int DateTime::day() const
{
    return dateOf(total / TimeSpan::day).day;
}

int DateTime::dayOfYear() const
{
    const std::int64_t days = total / TimeSpan::day;
    return int(days - daysBeforeYear(yearOf(days))) + 1;
}

int DateTime::weekOfYear() const
{
    const DateTime newYear = addDays(1 - dayOfYear());
    const int daysSinceMonday = (newYear.dayOfWeek() + 6) % 7;
    return (dayOfYear() - 1 + daysSinceMonday) / 7 + 1;
}

std::string DateTime::shortText() const
{
    const Date date = dateOf(total / TimeSpan::day);
    char text[32];
    std::snprintf(text, sizeof text, "%02d/%02d/%04d", date.month, date.day, date.year);
    return text;
}

std::string DateTime::text() const
{
    return shortText() + ' ' + timeOfDay().text();
}

// The whole numbers of "8:30:00" or "2024-1-5"; nothing when a piece is no plain number.
static std::vector<int> numbersIn(std::string_view text, std::string_view separator)
{
    std::vector<int> numbers;
    for (const std::string &piece : split(text, separator)) {
        const std::optional<int> number = toInt(piece);
        if (!number || *number < 0 || *number > 9999)
            return {};
        numbers.push_back(*number);
    }
    return numbers;
}

static std::optional<Date> parseDate(std::string_view text)
{
    const std::vector<int> parts = numbersIn(text, text.find('-') != std::string_view::npos ? "-" : "/");
    if (parts.size() != 3)
        return {};
    const bool yearFirst = parts[0] > 12;
    const Date date = yearFirst ? Date{parts[0], parts[1], parts[2]} : Date{parts[2], parts[0], parts[1]};
    if (date.year < 1 || date.month < 1 || date.month > 12 || date.day < 1 ||
        date.day > daysInMonth(date.year, date.month))
        return {};
    return date;
}

static std::optional<TimeSpan> parseTime(std::string_view text)
{
    std::vector<int> parts = numbersIn(text, ":");
    if (parts.size() == 2)
        parts.push_back(0);
    if (parts.size() != 3 || parts[0] > 23 || parts[1] > 59 || parts[2] > 59)
        return {};
    return TimeSpan(0, parts[0], parts[1], parts[2]);
}

static std::string_view withoutBlanks(std::string_view text)
{
    while (text.starts_with(' '))
        text.remove_prefix(1);
    while (text.ends_with(' '))
        text.remove_suffix(1);
    return text;
}

// "8:30:00", and as devices with a 12-hour clock write it: "8:30:00 PM", "下午 8:30:00".
static std::optional<TimeSpan> parseTimeOfDay(std::string_view text)
{
    constexpr struct {
        std::string_view mark;
        int hours;
    } halves[] = {{"AM", 0}, {"PM", 12}, {"上午", 0}, {"下午", 12}};
    for (const auto &[mark, hours] : halves) {
        const size_t at = text.find(mark);
        if (at == text.npos)
            continue;
        const bool isFirst = at == 0;
        const auto time = parseTime(withoutBlanks(isFirst ? text.substr(mark.size()) : text.substr(0, at)));
        const bool isWhole = isFirst || at + mark.size() == text.size();
        if (!time || !isWhole || time->hours() < 1 || time->hours() > 12)
            return {};
        return TimeSpan(0, time->hours() % 12 + hours, time->minutes(), time->seconds());
    }
    return parseTime(text);
}

std::optional<DateTime> DateTime::parse(std::string_view text)
{
    text = withoutBlanks(text);
    const size_t blank = text.find(' ');
    const std::optional<Date> date = parseDate(text.substr(0, blank));
    const std::optional<TimeSpan> time =
        blank == std::string_view::npos ? TimeSpan() : parseTimeOfDay(text.substr(blank + 1));
    if (!date || !time)
        return {};
    return DateTime(daysBefore(*date) * TimeSpan::day) + *time;
}

std::string TimeSpan::text() const
{
    const TimeSpan size(std::abs(total));
    char text[48];
    std::snprintf(text, sizeof text, "%02d:%02d:%02d", size.hours(), size.minutes(), size.seconds());
    const std::string days = size.days() > 0 ? std::to_string(size.days()) + '.' : "";
    return (total < 0 ? "-" : "") + days + text;
}

std::optional<TimeSpan> TimeSpan::parse(std::string_view text)
{
    const bool negative = text.starts_with('-');
    text.remove_prefix(negative);
    const size_t point = text.find('.');
    const std::optional<int> days = point == std::string_view::npos ? 0 : toInt(text.substr(0, point));
    const std::optional<TimeSpan> time =
        parseTime(point == std::string_view::npos ? text : text.substr(point + 1));
    if (!days || *days < 0 || !time)
        return {};
    const TimeSpan span(*days * day + time->total);
    return negative ? -span : span;
}

bool isSameDay(DateTime a, DateTime b)
{
    return a.isSet() && b.isSet() && a.date() == b.date();
}

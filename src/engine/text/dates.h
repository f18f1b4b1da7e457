#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// A length of time in whole seconds; may be negative.
struct TimeSpan {
    static constexpr std::int64_t day = 24 * 60 * 60;

    std::int64_t total = 0;

    constexpr TimeSpan() = default;
    constexpr explicit TimeSpan(std::int64_t seconds) : total(seconds) {}
    constexpr TimeSpan(std::int64_t days, int hours, int minutes, int seconds)
        : total(days * day + hours * 3600 + minutes * 60 + seconds)
    {
    }

    // The parts as they are written: 90 minutes are 1 hour and 30 minutes.
    constexpr int days() const { return int(total / day); }
    constexpr int hours() const { return int(total / 3600 % 24); }
    constexpr int minutes() const { return int(total / 60 % 60); }
    constexpr int seconds() const { return int(total % 60); }

    constexpr double totalDays() const { return double(total) / day; }

    // "08:30:00", with days "29.23:59:59".
    std::string text() const;
    static std::optional<TimeSpan> parse(std::string_view text);

    constexpr auto operator<=>(const TimeSpan &) const = default;
    constexpr TimeSpan operator-() const { return TimeSpan(-total); }
};

constexpr TimeSpan operator+(TimeSpan a, TimeSpan b)
{
    return TimeSpan(a.total + b.total);
}
constexpr TimeSpan operator-(TimeSpan a, TimeSpan b)
{
    return TimeSpan(a.total - b.total);
}

// A date and time as the calendar and the clock on the wall show it, in whole seconds.
class DateTime {
public:
    constexpr DateTime() = default; // unset: 01/01/0001 00:00:00, which is never today
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    // Seconds since 1970 began, as servers count. The zone is the caller's matter.
    static constexpr DateTime fromUnix(std::int64_t seconds) { return DateTime(seconds + unixStart); }
    constexpr std::int64_t toUnix() const { return total - unixStart; }

    constexpr bool isSet() const { return total != 0; }

    int year() const;
    int month() const;
    int day() const;
    int dayOfYear() const; // from 1
    // Week 1 holds January 1, weeks begin on Monday.
    int weekOfYear() const;
    constexpr int dayOfWeek() const { return int((total / TimeSpan::day + 1) % 7); } // Sunday is 0
    constexpr int hour() const { return timeOfDay().hours(); }
    constexpr int minute() const { return timeOfDay().minutes(); }
    constexpr int second() const { return timeOfDay().seconds(); }

    constexpr TimeSpan timeOfDay() const { return TimeSpan(total % TimeSpan::day); }
    constexpr DateTime date() const { return DateTime(total - total % TimeSpan::day); } // midnight

    constexpr DateTime addDays(int days) const { return *this + TimeSpan(days * TimeSpan::day); }
    constexpr DateTime addSeconds(std::int64_t seconds) const { return *this + TimeSpan(seconds); }

    // As saves hold it: "MM/dd/yyyy HH:mm:ss" and "MM/dd/yyyy" have none of the records' separators.
    std::string text() const;
    std::string shortText() const;
    // Takes both, with or without leading zeros, and dates that begin with the year, as in
    // "2024-1-5 8:30:00" and "2024/01/05 08:30".
    static std::optional<DateTime> parse(std::string_view text);

    constexpr auto operator<=>(const DateTime &) const = default;

    friend constexpr DateTime operator+(DateTime time, TimeSpan span)
    {
        const std::int64_t sum = time.total + span.total;
        return DateTime(sum < 0 ? 0 : sum);
    }
    friend constexpr DateTime operator-(DateTime time, TimeSpan span) { return time + -span; }
    friend constexpr TimeSpan operator-(DateTime a, DateTime b) { return TimeSpan(a.total - b.total); }

private:
    static constexpr std::int64_t unixStart = 719162 * TimeSpan::day;

    constexpr explicit DateTime(std::int64_t seconds) : total(seconds) {}

    std::int64_t total = 0; // seconds since 01/01/0001
};

// The same date of the calendar; an unset date is on no day.
bool isSameDay(DateTime a, DateTime b);

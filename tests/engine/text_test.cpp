#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "engine/text/encodings.h"
#include "engine/text/ordered_map.h"
#include "engine/text/utf8.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>

using Texts = std::vector<std::string>;

TEST(Delimited, splitKeepsEmptyPieces)
{
    EXPECT_EQ(split("1__3", "_"), (Texts{"1", "", "3"}));
    EXPECT_EQ(split("", "_"), (Texts{""}));
    EXPECT_EQ(split("a|||b|", "|||"), (Texts{"a", "b|"}));
    EXPECT_EQ(join(std::vector<float>{1, 2.5f}, ","), "1,2.5");
    EXPECT_EQ(join(Texts{}, ","), "");
}

TEST(Delimited, outsideTextSeparatesNothing)
{
    EXPECT_EQ(plain("a;b=c\n|小明"), "a；b＝c ｜小明");
    EXPECT_EQ(plain("a:b_c", ":"), "a：b_c");
}

TEST(Numbers, readLeniently)
{
    EXPECT_EQ(toInt(" +12 "), 12);
    EXPECT_EQ(toLong("-9000000000"), -9000000000);
    EXPECT_EQ(toFloat("1,234.5"), 1234.5f);
    EXPECT_EQ(toBool("True"), true);
    for (const char *text : {"", " ", "1x", "1.5", "99999999999", "+-1"})
        EXPECT_EQ(toInt(text), std::nullopt) << text;
    for (const char *text : {"", "nan", "1.5.2", "1e99"})
        EXPECT_EQ(toFloat(text), std::nullopt) << text;
}

TEST(Numbers, savedDecimalsReadBack)
{
    EXPECT_EQ(toText(0.1f), "0.1");
    EXPECT_EQ(toText(7.0f), "7");
    EXPECT_EQ(toText(1e-7f), "0.0000001");
    EXPECT_EQ(toText(1e20), "100000000000000000000");
    for (float value : {3.4e38f, 1.17549435e-38f, 16777217.f, 0.333333343f, -2.5f})
        EXPECT_EQ(toFloat(toText(value)), value);
}

TEST(Numbers, shownDecimalsRoundAsPeopleDo)
{
    const struct {
        float value;
        int decimals;
        const char *text;
    } cases[] = {{2.5f, 0, "3"},     {-2.5f, 0, "-3"}, {0.35f, 1, "0.4"}, {9.996f, 2, "10.00"},
                 {-0.04f, 1, "0.0"}, {12, 2, "12.00"}, {0.5f, 0, "1"},    {99.95f, 1, "100.0"}};
    for (const auto &[value, decimals, text] : cases)
        EXPECT_EQ(fixedText(value, decimals), text);
    EXPECT_EQ(generalText(2.5f), "2.5");
    EXPECT_EQ(generalText(12), "12");
    EXPECT_EQ(generalText(100.f / 3), "33.33333");
    EXPECT_EQ(generalText(0), "0");
    EXPECT_EQ(generalText(1200000000), "1200000000");
}

TEST(Dates, readAllWrittenForms)
{
    const DateTime time(2024, 1, 5, 8, 30, 0);
    EXPECT_EQ(time.text(), "01/05/2024 08:30:00");
    EXPECT_EQ(time.shortText(), "01/05/2024");
    for (const char *text : {"01/05/2024 08:30:00", "2024-1-5 8:30:00", "2024/01/05 08:30",
                             " 1/5/2024 8:30:00 ", "1/5/2024 8:30:00 AM", "2024/1/5 上午 08:30:00"})
        EXPECT_EQ(DateTime::parse(text), time) << text;
    EXPECT_EQ(DateTime::parse("1/5/2024 8:30:00 PM")->hour(), 20);
    EXPECT_EQ(DateTime::parse("1/5/2024 12:30:00 AM")->hour(), 0);
    EXPECT_EQ(DateTime::parse("1/5/2024 12:30:00 PM")->hour(), 12);
    EXPECT_EQ(DateTime::parse("2024-01-05"), time.date());
    for (const char *text : {"", "soon", "02/30/2024", "01/05/2024 24:00:00", "01/05/2024 x", "0/0/0",
                             "1/5/2024 13:00:00 PM", "1/5/2024 8:30 AM x"})
        EXPECT_EQ(DateTime::parse(text), std::nullopt) << text;
}

TEST(Dates, unsetIsNeverToday)
{
    const DateTime unset;
    EXPECT_EQ(unset.text(), "01/01/0001 00:00:00");
    EXPECT_EQ(DateTime::parse(unset.text()), unset);
    EXPECT_FALSE(isSameDay(unset, unset));
    EXPECT_TRUE(isSameDay(DateTime(2024, 2, 29), DateTime(2024, 2, 29, 23, 59, 59)));
}

TEST(Dates, followTheCalendar)
{
    const DateTime leapDay = DateTime(2024, 2, 28, 23, 59, 59).addSeconds(1);
    EXPECT_EQ(leapDay, DateTime(2024, 2, 29));
    EXPECT_EQ(DateTime(2024, 12, 31).dayOfYear(), 366);
    EXPECT_EQ(DateTime::fromUnix(0), DateTime(1970, 1, 1));
    EXPECT_EQ(DateTime(2024, 2, 29).toUnix(), 1709164800);
    EXPECT_EQ(DateTime(2024, 2, 29).dayOfWeek(), 4);
    // January 1 of 2023 is a Sunday: week 1 has that day alone.
    EXPECT_EQ(DateTime(2023, 1, 1).weekOfYear(), 1);
    EXPECT_EQ(DateTime(2023, 1, 2).weekOfYear(), 2);
    for (DateTime day(1999, 12, 30); day < DateTime(2005, 1, 3); day = day.addDays(1))
        EXPECT_EQ(DateTime(day.year(), day.month(), day.day()), day);
}

TEST(Dates, spansHaveDaysAndParts)
{
    const TimeSpan month = *TimeSpan::parse("29.23:59:59");
    EXPECT_EQ(month, TimeSpan(30, 0, 0, -1));
    EXPECT_EQ(month.text(), "29.23:59:59");
    EXPECT_EQ(DateTime(2024, 1, 1) + month, DateTime(2024, 1, 30, 23, 59, 59));
    EXPECT_EQ((DateTime(2024, 1, 1) - DateTime(2024, 1, 1, 1, 30)).text(), "-01:30:00");
    EXPECT_EQ(TimeSpan::parse("1.x"), std::nullopt);
}

TEST(OrderedMap, keepsTheOrderOfInsertion)
{
    OrderedMap<int, std::string> rows{{3, "c"}, {1, "a"}};
    const std::string *first = rows.find(3);
    rows[2] = "b";
    EXPECT_FALSE(rows.insert(1, "again"));
    rows.erase(1);
    rows.insert(1, "late");

    OrderedMap<int, std::string> copy = rows;
    rows.clear();
    copy.at(3) = "C";
    std::string seen;
    for (const auto &[key, value] : copy)
        seen += std::to_string(key) + value;
    EXPECT_EQ(seen, "3C2b1late");
    EXPECT_EQ(copy.nth(1).second, "b");
    EXPECT_THROW(copy.at(9), std::out_of_range);
    EXPECT_NE(first, copy.find(3));
}

TEST(Encodings, base64AndHexReadBack)
{
    const std::pair<const char *, const char *> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"\xff\xfe?", "//4/"}};
    for (const auto &[bytes, text] : cases) {
        EXPECT_EQ(toBase64(bytes), text);
        EXPECT_EQ(fromBase64(text), bytes);
    }
    EXPECT_EQ(fromBase64("Zm\n9v"), "foo");
    for (const char *text : {"Zg", "Z===", "Zg==Zg==", "Zm9*"})
        EXPECT_EQ(fromBase64(text), std::nullopt) << text;
    EXPECT_EQ(toHex("\x0f\xa0"), "0fa0");
    EXPECT_EQ(fromHex("0FA0"), "\x0f\xa0");
    EXPECT_EQ(fromHex("0fa"), std::nullopt);
}

TEST(Utf8, damagedBytesAreSeen)
{
    EXPECT_EQ(countCodePoints("a小🙂"), 3u);
    EXPECT_EQ(toUtf8(toCodePoints("aé小🙂")), "aé小🙂");
    // A lone follower, a cut character, an overlong one and a surrogate.
    for (const char *text : {"\x80", "\xe5\xb0", "\xc0\xaf", "\xed\xa0\x80"})
        EXPECT_EQ(toCodePoints(text)[0], U'\uFFFD') << text;
}

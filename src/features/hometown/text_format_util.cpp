/*
 * Turns numbers, times and colours into the text the hometown shows, and reads the game's clock
 * for TimeUtility. The formatters keep no state and return new strings, so one's result can be fed
 * to the next.
 */
#include "features/hometown/text_format_util.h"
#include "data/clock/time_data_manager.h"
#include "engine/text/delimited.h"

#include <cmath>
#include <cstdio>

std::string TextFormatUtil::SetTimeText(int64_t seconds)
{
    char rest[32];
    // Only minutes and seconds wrap; hours run on past 24.
    std::snprintf(rest, sizeof rest, ":%02d:%02d", int(seconds / 60 % 60), int(seconds % 60));
    return std::to_string(seconds / 3600) + rest;
}

std::string TextFormatUtil::SetPercentText(float num)
{
    std::string digits = std::to_string(std::llround(std::abs(num) * 100));
    // Commas go in from the right: 12.5 gives 1250, then 1,250%. The sign is added afterwards, so
    // it isn't counted as a digit.
    for (int at = int(digits.size()) - 3; at > 0; at -= 3)
        digits.insert(size_t(at), ",");
    return (num < 0 ? "-" : "") + digits + "%";
}

std::string TextFormatUtil::SetTextWithColor(const std::string &words, unsigned colour)
{
    char tag[32];
    std::snprintf(tag, sizeof tag, "<color=#%06X>", colour);
    return tag + words + "</color>";
}

std::string TextFormatUtil::SetTextsWithColor(std::vector<std::string> texts, unsigned colour, size_t place)
{
    // Throws when the place is outside the list.
    texts.at(place) = SetTextWithColor(texts.at(place), colour);
    return SetTexts(texts);
}

std::string TextFormatUtil::SetTexts(const std::vector<std::string> &texts)
{
    return join(texts, "");
}

std::string TextFormatUtil::SetLikeGoldText(int have, int need)
{
    return (have < need ? SetTextWithColor(toText(have), 0xFF0000) : toText(have)) + "/" + toText(need);
}

DateTime TimeUtility::TimeNow()
{
    return TimeDataManager::NowTime();
}

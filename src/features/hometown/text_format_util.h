#pragma once
#include "engine/text/dates.h"
#include "framework/core/value_text.h"
#include <vector>

// Numbers and times as the hometown writes them. Colours are 0xRRGGBB.
struct TextFormatUtil {
    std::string preText{}, endText{};

    // Spare, like the next one.
    std::string TextSalshFormat(const ValueText &value) const { return preText + "/" + value.text + endText; }
    std::string TextColonFormat(const ValueText &value) const { return preText + ":" + value.text + endText; }

    static std::string SetTimeText(int64_t seconds); // "25:01:01"
    static std::string SetPercentText(float num);
    static std::string SetTextWithColor(const std::string &words, unsigned colour);
    static std::string SetTextsWithColor(std::vector<std::string> texts, unsigned colour, size_t place);
    static std::string SetTexts(const std::vector<std::string> &texts);
    static std::string SetLikeGoldText(int have, int need); // red while it is too little
};

struct TimeUtility {
    static DateTime TimeNow();
    static int64_t TimeStamp() { return TimeNow().toUnix(); }
    static int64_t TimePassUntilNow(int64_t start) { return TimeStamp() - start; }
};

// What the records of the shops share: their day, and the readers of their pieces.
#pragma once
#include "data/clock/periods.h"
#include "engine/text/numbers.h"

namespace shop {

using periods::isToday;

inline std::optional<int> parseNumber(const std::string &text)
{
    const std::optional<int> number = toInt(text);
    return number >= 0 && number < INT32_MAX ? number : std::nullopt;
}

}

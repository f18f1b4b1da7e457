/*
 * Drops every comma before reading, so "1,234.5" is 1234.5 and "1,5" is 15; the error quotes the
 * uncut text.
 */
#include "framework/text/float_until.h"

#include "engine/text/numbers.h"

#include <stdexcept>

float FloatUntil::Parse(std::string_view text)
{
    std::string digits(text);
    std::erase(digits, ','); // they may group thousands
    if (const auto number = toFloat(digits))
        return *number;
    throw std::invalid_argument("not a number: \"" + std::string(text) + '"');
}

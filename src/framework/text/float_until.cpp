#include "framework/text/float_until.h"

#include "engine/text/numbers.h"

#include <stdexcept>
#include <string>

float FloatUntil::Parse(std::string_view text)
{
    if (const auto number = toFloat(text))
        return *number;
    throw std::invalid_argument("not a number: \"" + std::string(text) + '"');
}

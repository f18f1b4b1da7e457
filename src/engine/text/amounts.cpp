#include "engine/text/amounts.h"

std::string amountText(std::int64_t amount)
{
    return amount < 0 ? "-" + amountText(-amount) : withCommas(std::to_string(amount));
}

std::string withCommas(std::string digits)
{
    constexpr size_t plain = 4;
    if (digits.size() > plain)
        for (size_t at = digits.size(); at > 3;)
            digits.insert(at -= 3, ",");
    return digits;
}

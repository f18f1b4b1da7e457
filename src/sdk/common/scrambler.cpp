#include "sdk/common/scrambler.h"
#include "engine/text/numbers.h"
#include <algorithm>

// Reads the units of `source` as one string of bits and cuts it anew. Bits that do not fill
// a last unit are either padded with zeros or dropped.
template<int From, int To>
static std::string regroup(std::string_view source, int subtract, int add, bool padded)
{
    std::string regrouped;
    regrouped.reserve(source.size() * From / To + 1);
    unsigned bits = 0;
    int held = 0;
    for (char unit : source) {
        bits = bits << From | ((unit - subtract) & ((1 << From) - 1));
        for (held += From; held >= To; held -= To)
            regrouped += static_cast<char>((bits >> (held - To) & ((1 << To) - 1)) + add);
    }
    if (padded && held > 0)
        regrouped += static_cast<char>((bits << (To - held) & ((1 << To) - 1)) + add);
    return regrouped;
}

std::string LMD5Code::Encode(std::string_view source)
{
    return regroup<8, 6>(source, 0, alphabetOrigin, true);
}

std::string LMD5Code::Decode(std::string_view source)
{
    return regroup<6, 8>(source, alphabetOrigin, 0, false);
}

ScrambledInt &ScrambledInt::operator+=(int change)
{
    const std::int64_t sum = std::int64_t(*this) + change;
    return *this = int(std::clamp<std::int64_t>(sum, INT32_MIN, INT32_MAX));
}

ScrambledInt::operator int() const
{
    return toInt(LMD5Code::Decode(scrambled)).value_or(0);
}

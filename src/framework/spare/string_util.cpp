/*
 * Tests text for digits or a pattern and measures its width, keeping no state between calls.
 */
#include "framework/spare/string_util.h"

#include "engine/text/utf8.h"

#include <algorithm>
#include <regex>

bool StringUtil::IsNumberId(std::string_view value)
{
    return !value.empty() &&
           std::all_of(value.begin(), value.end(), [](char c) { return c >= '0' && c <= '9'; });
}

bool StringUtil::QuickValidate(const std::string &_express, const std::string &_value)
{
    // The pattern is compiled at each call, and a malformed one throws std::regex_error.
    return !_value.empty() && std::regex_search(_value, std::regex(_express));
}

int StringUtil::StrLength(std::string_view inputString)
{
    int width = 0;
    for (size_t at = 0; at < inputString.size();) {
        const char32_t sign = nextCodePoint(inputString, at);
        // A question mark counts two like the wide signs, so "a?b" is 1 + 2 + 1 = 4.
        width += sign > 127 || sign == '?' ? 2 : 1;
    }
    return width;
}

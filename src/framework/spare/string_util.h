// Checks of names and ids that players type.
#pragma once

#include <string>
#include <string_view>

class StringUtil {
public:
    static bool IsNumberId(std::string_view value);
    // Whether the regular expression matches somewhere in the value; never in an empty one.
    static bool QuickValidate(const std::string &_express, const std::string &_value);
    // Width of a name: letters count one, Chinese and all other signs beyond ASCII two.
    static int StrLength(std::string_view inputString);
    static bool IsNullOrEmpty(std::string_view str) { return str.empty(); }
};

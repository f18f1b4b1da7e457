#pragma once

#include <string_view>

class FloatUntil {
public:
    // Reads a float with "." as its decimal point on every device; throws when it is none.
    static float Parse(std::string_view text);
};

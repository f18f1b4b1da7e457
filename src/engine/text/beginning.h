#pragma once
#include <string_view>

// As much of a text as fits into so many bytes, without half a character at the end.
inline std::string_view beginning(std::string_view text, size_t most)
{
    if (text.size() <= most)
        return text;
    while (most > 0 && (text[most] & 0xC0) == 0x80)
        --most;
    return text.substr(0, most);
}

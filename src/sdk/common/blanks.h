/*
 * Cuts the given characters off both ends of a text.
 */
#pragma once
#include <string>
#include <string_view>

// At its ends.
inline std::string withoutBlanks(std::string_view text, std::string_view blanks = " \t\r\n")
{
    const size_t first = text.find_first_not_of(blanks);
    // For "  ab " first is 2 and the last letter is at 3, so 3 + 1 - 2 = 2 characters stay.
    return first == text.npos ? ""
                              : std::string(text.substr(first, text.find_last_not_of(blanks) + 1 - first));
}

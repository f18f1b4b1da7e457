#pragma once

#include "engine/text/numbers.h"

#include <string>
#include <string_view>
#include <vector>

// Save records and many table cells are texts cut by separators, without escaping.

// Keeps empty pieces, so that "1__3" has three and "" has one.
std::vector<std::string> split(std::string_view text, std::string_view separator);

// Takes any range of texts, numbers or truth values.
template<class Range> std::string join(const Range &pieces, std::string_view separator)
{
    std::string text;
    bool first = true;
    for (const auto &piece : pieces) {
        if (!first)
            text += separator;
        first = false;
        text += toText(piece);
    }
    return text;
}

// Text from outside (nicknames, service answers) as it may enter a record: each separator becomes its
// full-width twin, which looks alike and separates nothing, and control characters become blanks.
std::string plain(std::string_view text, std::string_view separators = "-_,;|+=>#");

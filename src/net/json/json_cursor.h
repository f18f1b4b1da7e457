#pragma once
#include <algorithm>
#include <string_view>

namespace WYKilnPlugin {
// What is left to read of a document or a path.
struct ScanObj {
    std::string_view rest;

    void skip(std::string_view these)
    {
        rest.remove_prefix(std::min(rest.find_first_not_of(these), rest.size()));
    }
    std::string_view upTo(std::string_view ends)
    {
        const std::string_view piece = rest.substr(0, rest.find_first_of(ends));
        rest.remove_prefix(piece.size());
        return piece;
    }
    bool take(char wanted)
    {
        const bool isNext = rest.starts_with(wanted);
        rest.remove_prefix(isNext);
        return isNext;
    }
};
} // namespace WYKilnPlugin

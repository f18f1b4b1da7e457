#include "engine/text/delimited.h"

#include "engine/text/utf8.h"

static size_t count(std::string_view text, std::string_view separator)
{
    size_t found = 0;
    for (size_t at = 0; (at = text.find(separator, at)) != text.npos; at += separator.size())
        ++found;
    return found;
}

std::vector<std::string> split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    if (!separator.empty()) {
        pieces.reserve(count(text, separator) + 1);
        for (size_t end; (end = text.find(separator)) != text.npos;) {
            pieces.emplace_back(text.substr(0, end));
            text.remove_prefix(end + separator.size());
        }
    }
    pieces.emplace_back(text);
    return pieces;
}

std::string plain(std::string_view text, std::string_view separators)
{
    std::string result;
    for (char letter : text) {
        if (separators.find(letter) != std::string_view::npos)
            appendUtf8(result, U'\uFF01' + (letter - '!'));
        else
            result += letter >= 0 && letter < ' ' ? ' ' : letter;
    }
    return result;
}

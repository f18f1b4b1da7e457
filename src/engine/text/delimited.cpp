#include "engine/text/delimited.h"

#include "engine/text/utf8.h"

std::vector<std::string> split(std::string_view text, std::string_view separator)
{
    std::vector<std::string> pieces;
    if (!separator.empty())
        for (size_t end; (end = text.find(separator)) != std::string_view::npos;) {
            pieces.emplace_back(text.substr(0, end));
            text.remove_prefix(end + separator.size());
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

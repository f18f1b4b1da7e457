/*
 * Reads JSON text into a tree by recursive descent. The Scanner's methods share one view, `rest`,
 * and each cuts off what it has read, so their order of calls follows the text. Scan looks at the
 * next character and picks the method, and arrays and objects call Scan again one level deeper.
 * Errors rise as exceptions to Parse, which wraps them together with the text.
 */
#include "net/json/simple_my_json.h"
#include "engine/text/utf8.h"
#include "net/json/json_cursor.h"

#include <charconv>
#include <cmath>
#include <unordered_set>

namespace WYKilnPlugin {
namespace {
constexpr std::string_view jsonBlanks = " \t\r\n";

struct Scanner : ScanObj {
    IJsonNode Scan(int depth)
    {
        // Bounds the recursion, and so the stack, whatever the text holds. The root is at depth 0,
        // so a value may lie inside up to 100 arrays or objects.
        if (depth > deepestJson)
            throw std::runtime_error("nested too deeply");
        // take() swallows the opening character, so the methods start behind it. Whatever opens
        // none of the three, including true and null, goes to number().
        return take('"')   ? IJsonNode(string())
               : take('[') ? array(depth)
               : take('{') ? object(depth)
                           : number();
    }

    std::string string()
    {
        // Copies plain runs whole and stops at a backslash or the closing quote. The end of the
        // input closes the text too.
        std::string text(upTo("\"\\"));
        for (; take('\\'); text += upTo("\"\\"))
            escape(text);
        take('"');
        return text;
    }

    void escape(std::string &text)
    {
        if (rest.empty())
            throw std::runtime_error("a backslash ends the text");
        if (auto unit = codeUnit()) {
            // Looks ahead on a copy, so that an escape which is no low surrogate stays unread.
            Scanner ahead = *this;
            if (const auto low = ahead.take('\\') ? ahead.codeUnit() : std::nullopt;
                *unit >> 10 == 0x36 && low && *low >> 10 == 0x37) {
                unit = 0x10000 + ((*unit & 0x3FF) << 10) + (*low & 0x3FF);
                *this = ahead;
            }
            // 0x1B matches D800 to DFFF, a half without its partner. That has no UTF-8 form, so
            // the replacement character stands in.
            return appendUtf8(text, *unit >> 11 == 0x1B ? 0xFFFD : *unit);
        }
        const size_t named = std::string_view("bfnrt").find(rest[0]);
        if (rest[0] == 'u')
            text += '\\';
        text += named == rest.npos ? rest[0] : "\b\f\n\r\t"[named];
        rest.remove_prefix(1);
    }

    std::optional<uint32_t> codeUnit()
    {
        if (rest.size() < 5 || rest[0] != 'u' ||
            !std::all_of(rest.data() + 1, rest.data() + 5, [](uint8_t c) { return std::isalnum(c); }))
            return {};
        uint32_t unit = 0;
        if (std::from_chars(rest.data() + 1, rest.data() + 5, unit, 16).ptr != rest.data() + 5)
            throw std::runtime_error("no hexadecimal number");
        rest.remove_prefix(5);
        return unit;
    }

    IJsonNode number()
    {
        std::string token;
        for (const uint8_t character : upTo(" ,]}"))
            if (character != '\n')
                token += char(std::tolower(character));
        token.erase(token.find_last_not_of(jsonBlanks) + 1);
        if (token == "null")
            return {};
        if (token == "true" || token == "false")
            return token == "true";
        double read = 0;
        const char *last = token.data() + token.size();
        // from_chars takes no leading plus, so it is stepped over; "+-1" keeps its plus and fails.
        const auto [end, error] =
            std::from_chars(token.data() + (token.starts_with('+') && !token.starts_with("+-")), last, read);
        // The whole token must be used up, which refuses "12x". from_chars also accepts "inf" and
        // "nan", which the last test refuses.
        if (error != std::errc() || end != last || !std::isfinite(read))
            throw std::runtime_error("no number");
        return read;
    }

    IJsonNode array(int depth)
    {
        JsonNodeArray list;
        // Commas count as blanks, so [1,,2,] gives two elements.
        while (skip(" \t\r\n,"), !rest.empty() && !take(']'))
            list.push_back(Scan(depth + 1));
        return list;
    }

    IJsonNode object(int depth)
    {
        JsonNodeObject entries;
        std::unordered_set<std::string> keys; // a server may send thousands
        while (upTo("\"}"), take('"')) {
            const std::string key(upTo("\"}"));
            take('"');
            skip(" \t\r\n,:");
            // A key without a value ends the object and is dropped.
            if (rest.empty() || rest[0] == '}')
                break;
            if (!keys.insert(key).second)
                throw std::runtime_error("a key comes twice");
            entries.push_back({key, Scan(depth + 1)});
        }
        take('}');
        return entries;
    }
};
} // namespace

std::optional<IJsonNode> SimpleMyJson::Parse(std::string_view json)
try {
    Scanner scan{{json}};
    scan.skip(jsonBlanks);
    if (scan.rest.empty())
        return {};
    // What follows the first complete value is not looked at.
    return scan.Scan(0);
} catch (const std::runtime_error &) {
    std::throw_with_nested(std::runtime_error("parse err:" + std::string(json)));
}
} // namespace WYKilnPlugin

#include "net/json/simple_my_json.h"
#include "engine/text/utf8.h"

#include <charconv>
#include <fmt/format.h>
#include <nlohmann/json.hpp>

namespace WYKilnPlugin {
namespace {
constexpr std::string_view jsonBlanks = " \t\r\n";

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
    bool take(char wanted) { return rest.starts_with(wanted) && (rest.remove_prefix(1), true); }

    Json value(int depth)
    {
        if (depth > deepestJson)
            throw std::runtime_error("nested too deeply");
        return take('"') ? Json(string()) : take('[') ? array(depth) : take('{') ? object(depth) : number();
    }

    std::string string()
    {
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
            ScanObj ahead = *this;
            if (const auto low = ahead.take('\\') ? ahead.codeUnit() : std::nullopt;
                *unit >> 10 == 0x36 && low && *low >> 10 == 0x37) {
                unit = 0x10000 + ((*unit & 0x3FF) << 10) + (*low & 0x3FF);
                *this = ahead;
            }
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

    Json number()
    {
        std::string token;
        for (const uint8_t character : upTo(" ,]}"))
            if (character != '\n')
                token += char(std::tolower(character));
        token.erase(token.find_last_not_of(jsonBlanks) + 1);
        if (token == "true" || token == "false" || token == "null")
            return Json::parse(token);
        double read = 0;
        const char *last = token.data() + token.size();
        const auto [end, error] = std::from_chars(token.data() + token.starts_with('+'), last, read);
        if (error != std::errc() || end != last || !std::isfinite(read))
            throw std::runtime_error("no number");
        return read;
    }

    Json array(int depth)
    {
        Json list = Json::array();
        while (skip(" \t\r\n,"), !rest.empty() && !take(']'))
            list.push_back(value(depth + 1));
        return list;
    }

    Json object(int depth)
    {
        Json entries = Json::object();
        while (upTo("\"}"), take('"')) {
            const std::string key(upTo("\"}"));
            take('"');
            skip(" \t\r\n,:");
            if (rest.empty() || rest[0] == '}')
                break;
            if (entries.contains(key))
                throw std::runtime_error("a key comes twice");
            entries[key] = value(depth + 1);
        }
        take('}');
        return entries;
    }
};

std::string printed(const Json &node, bool asPhp, std::optional<size_t> indent)
{
    if (node.is_number())
        return fmt::format("{:.15G}", node.get<double>());
    if (node.is_string()) {
        std::string text = "\"";
        for (const char character : node.get<std::string>())
            text.append(character == '"' || character == '\\', '\\') += character;
        return text + '"';
    }
    if (!node.is_structured())
        return node.dump();
    const std::string newLine = indent ? '\n' + std::string(*indent, ' ') : "";
    std::string text = asPhp ? "Array(" : node.is_array() ? "[" : "{";
    for (auto entry = node.begin(); entry != node.end(); ++entry) {
        text += (entry == node.begin() ? "" : ",") + newLine;
        if (node.is_object())
            text += '"' + entry.key() + (asPhp ? "\"=>" : "\":");
        text += printed(*entry, asPhp, indent ? std::optional(*indent + 4) : std::nullopt);
    }
    return text + newLine + (asPhp ? ')' : node.is_array() ? ']' : '}');
}
} // namespace

std::optional<Json> SimpleMyJson::Parse(std::string_view json)
try {
    ScanObj scan{json};
    scan.skip(jsonBlanks);
    if (scan.rest.empty())
        return {};
    return scan.value(0);
} catch (const std::runtime_error &) {
    std::throw_with_nested(std::runtime_error("parse err:" + std::string(json)));
}

const Json *SimpleMyJson::Get(const Json &node, std::string_view path)
{
    if (path.empty() || !node.is_structured())
        return path.empty() ? &node : nullptr;
    ScanObj scan{path};
    if (node.is_array())
        scan.upTo("[");
    scan.skip(". ");
    const bool isBracketed = scan.take('[');
    scan.skip("[");
    const std::string key(scan.upTo(scan.take('"') ? "\"" : isBracketed ? "]" : "[."));
    scan.take('"');
    scan.skip("]");
    if (node.is_object())
        return node.contains(key) ? Get(node[key], scan.rest) : nullptr;
    const size_t index = isBracketed ? size_t(std::stoi(key)) : node.size();
    return index < node.size() ? Get(node[index], scan.rest) : nullptr;
}

std::string SimpleMyJson::ConvertToString(const Json &node, std::optional<size_t> spacesub)
{
    return printed(node, false, spacesub);
}

std::string SimpleMyJson::ConvertToStringPhp(const Json &node, std::optional<size_t> spacesub)
{
    return printed(node, true, spacesub);
}
} // namespace WYKilnPlugin

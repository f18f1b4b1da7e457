#include "engine/ui/readable.h"
#include <algorithm>
#include <vector>

static bool isUpper(char c)
{
    return c >= 'A' && c <= 'Z';
}
static bool isLower(char c)
{
    return c >= 'a' && c <= 'z';
}
static bool isDigit(char c)
{
    return c >= '0' && c <= '9';
}

static std::string lower(std::string text)
{
    for (char &c : text)
        c = isUpper(c) ? char(c - 'A' + 'a') : c;
    return text;
}

// "VIPGiftNum12" has the words VIP, Gift, Num and 12.
static std::vector<std::string> wordsOf(std::string_view name)
{
    std::vector<std::string> words(1);
    for (size_t i = 0; i < name.size(); ++i) {
        const char c = name[i], before = i ? name[i - 1] : '_',
                   next = i + 1 < name.size() ? name[i + 1] : '_';
        const bool starts = c == '_' || c == ' ' || isDigit(c) != isDigit(before) ||
                            (isUpper(c) && (isLower(before) || (isUpper(before) && isLower(next))));
        if (starts && !words.back().empty())
            words.emplace_back();
        if (c != '_' && c != ' ')
            words.back() += c;
    }
    if (words.back().empty())
        words.pop_back();
    return words;
}

// They tell the programmer what a thing is, and the player nothing.
static bool isKind(const std::string &word)
{
    static constexpr std::string_view kinds[] = {
        "btn",    "button",    "text",   "txt",   "label", "lbl",    "image",   "img",    "pic",     "obj",
        "object", "go",        "tf",     "trans", "panel", "window", "toggle",  "slider", "ui",      "m",
        "page",   "transform", "parent", "root",  "mgr",   "view",   "manager", "manger", "control", "prefab",
        "num",    "icon",      "sprite", "item",  "info",  "show",   "base",    "self"};
    return std::find(std::begin(kinds), std::end(kinds), lower(word)) != std::end(kinds);
}

std::string readable(std::string_view identifier)
{
    const std::vector<std::string> all = wordsOf(identifier);
    std::vector<std::string> words;
    std::copy_if(all.begin(), all.end(), std::back_inserter(words),
                 [](const auto &word) { return !isKind(word); });
    for (const char *said : {"on", "click", "get", "of"})
        if (words.size() > 1 && lower(words[0]) == said)
            words.erase(words.begin());
    if (words.empty() || (words.size() == 1 && isDigit(words[0][0])))
        words = all;
    std::string text;
    for (const std::string &word : words) {
        const bool isShort = word.size() > 1 && isUpper(word[0]) && isUpper(word[1]); // VIP
        text += text.empty() ? word : isShort ? " " + word : " " + lower(word);
    }
    if (!text.empty() && isLower(text[0]))
        text[0] = char(text[0] - 'a' + 'A');
    return text;
}

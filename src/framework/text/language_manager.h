// Texts by key in the player's language. A key without a text shows itself, so a missing
// translation is seen and breaks nothing.
#pragma once

#include "framework/core/value_text.h"

#include <memory>
#include <string>
#include <vector>

struct Translate;

// Which table holds a key: the one that the static tables name, or the one of the windows.
enum class LanguageConfigType { 林岚的表 = 0, UI显示的文字 = 1 };

class LanguageManager {
public:
    using Rows = std::vector<std::shared_ptr<const Translate>>;

    // The text of a key, or of several keys joined by commas.
    static std::string GetText(const std::string &text,
                               LanguageConfigType type = LanguageConfigType::UI显示的文字);

    // The text of one key with "{0}", "{1}" ... replaced by the values.
    template<class First, class... Rest> static std::string
    GetText(const std::string &text, LanguageConfigType type, const First &first, const Rest &...rest)
    {
        return formatted(GetLanguageText(text, type), {ValueText(first), ValueText(rest)...});
    }

    static std::string GetLanguageText(const std::string &key, LanguageConfigType type);
    static std::string GetXmlLanguageText(const std::string &key);
    static std::string GetCommonLanguageText(const std::string &key);

    // Names the rows of a table. They stay with their owner.
    static void useRows(LanguageConfigType type, const Rows *rows);
};

// Tables write line breaks as a backslash and an "n".
std::string withLineBreaks(std::string text);

/*
 * Finds texts by key in one of two tables and picks the column of the current language. useRows
 * gives a table its rows; GetText cuts its argument at commas and sends each piece through
 * GetLanguageText to the table that the type names. A key that is not found comes back unchanged,
 * as all keys do before a table has rows.
 */
#include "framework/text/language_manager.h"

#include "engine/core/log.h"
#include "engine/core/mistakes.h"
#include "framework/core/state.h"
#include "framework/text/translate.h"

#include <array>
#include <string_view>
#include <unordered_map>

namespace {
// The index holds views of the rows' own keys and bare pointers to the rows, so the rows must stay
// alive and their keys unchanged while they are in use.
struct Table {
    const LanguageManager::Rows *rows = nullptr;
    std::unordered_map<std::string_view, const Translate *> byKey;

    void use(const LanguageManager::Rows *next)
    {
        // Rows changed in place behind the same pointer are not indexed again; naming nullptr in
        // between forces it.
        if (next == rows)
            return;
        rows = next;
        byKey.clear();
        if (rows)
            for (const auto &row : *rows)
                byKey[row->Info] = row.get(); // a later row replaces an earlier one
    }

    const Translate *find(const std::string &key) const
    {
        const auto found = byKey.find(key);
        if (found != byKey.end())
            return found->second;
        // Lists of keys may have numbers and gaps among them.
        if (!byKey.empty() && key.find_first_not_of("0123456789 ") != key.npos)
            Mistakes::note("no text has the key " + key);
        return nullptr;
    }
};

Table &tableOf(LanguageConfigType type)
{
    static std::array<Table, 2> tables;
    return tables.at(static_cast<size_t>(type));
}

// In the order of LanguageType, which is not the order of the table's columns.
constexpr std::string Translate::*columns[] = {
    &Translate::Chinese,    &Translate::English,       &Translate::Chinese2,
    &Translate::Thai,       &Translate::MalayLanguage, &Translate::Korean,
    &Translate::Indonesian, &Translate::Arabic,        &Translate::Vietnamese,
};
// A language put in before the last one without a column stops the build. Two columns in the wrong
// order do not.
static_assert(std::size(columns) == size_t(LanguageType::越南语) + 1);

std::string inCurrentLanguage(const Translate &row)
{
    const auto language = static_cast<size_t>(HubState::languageType);
    // A language without a column shows the key.
    return language < std::size(columns) ? row.*columns[language] : row.Info;
}
} // namespace

std::string LanguageManager::GetText(const std::string &text, LanguageConfigType type)
{
    if (HubState::closeLangueSet || text.empty())
        return text;

    std::string result;
    size_t start = 0;
    // The commas stay: "a,b" becomes the text of a, a comma and the text of b. So a key that
    // itself holds a comma is not found this way; the overload with values does not cut.
    for (size_t comma; (comma = text.find(',', start)) != std::string::npos; start = comma + 1)
        result += GetLanguageText(text.substr(start, comma - start), type) + ',';
    return result + GetLanguageText(text.substr(start), type);
}

std::string LanguageManager::GetLanguageText(const std::string &key, LanguageConfigType type)
{
    switch (type) {
    case LanguageConfigType::林岚的表:
        return GetXmlLanguageText(key);
    case LanguageConfigType::UI显示的文字:
        return GetCommonLanguageText(key);
    }
    return key;
}

std::string LanguageManager::GetXmlLanguageText(const std::string &key)
{
    const Translate *row = tableOf(LanguageConfigType::林岚的表).find(key);
    return row ? inCurrentLanguage(*row) : key;
}

std::string LanguageManager::GetCommonLanguageText(const std::string &key)
{
    if (const Translate *row = tableOf(LanguageConfigType::UI显示的文字).find(key))
        return inCurrentLanguage(*row);
    Log::info(key);
    return key;
}

void LanguageManager::useRows(LanguageConfigType type, const Rows *rows)
{
    tableOf(type).use(rows);
}

std::string withLineBreaks(std::string text)
{
    // `at` stays on the new line break, which cannot match again, so the search moves on by
    // itself.
    for (size_t at = 0; (at = text.find("\\n", at)) != std::string::npos;)
        text.replace(at, 2, "\n");
    return text;
}

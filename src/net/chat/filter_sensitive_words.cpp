/*
 * Finds forbidden words in chat text, to mask or to report them. Loading groups the words by first
 * character; both checks then walk the text by code points and ask one lookup whether a word
 * begins at each place. The list is static state shared by all callers, and each load replaces it.
 */
#include "net/chat/filter_sensitive_words.h"
#include "engine/core/resources.h"
#include "engine/text/delimited.h"
#include "engine/text/utf8.h"

void FilterSensitiveWords::Initialize()
{
    load(Resources::text("chat/disallow").value_or(""));
}

void FilterSensitiveWords::load(std::string_view list)
{
    keyDict.clear();
    for (std::string line : split(list, "\n")) {
        // A '\r' left at the end would count as part of the word, which would then miss ordinary
        // text.
        std::erase(line, '\r');
        // Blank lines are dropped, as the first character is needed for the key.
        if (const std::u32string word = toCodePoints(line); !word.empty())
            keyDict[word[0]].push_back(word);
    }
}

// `rest` must not be empty, since its first character is the key.
size_t FilterSensitiveWords::wordAt(std::u32string_view rest)
{
    if (const auto words = keyDict.find(rest[0]); words != keyDict.end())
        for (const std::u32string &word : words->second)
            if (rest.starts_with(word))
                return word.size();
    return 0;
}

std::string FilterSensitiveWords::CheckSensitiveWords(const std::string &text)
{
    std::u32string characters = toCodePoints(text);
    bool anyMasked = false;
    for (size_t at = 0; at < characters.size();) {
        const size_t length = wordAt(std::u32string_view(characters).substr(at));
        // The mask is as long as the word, so positions further on stay valid; a length of 0
        // changes nothing.
        characters.replace(at, length, length, ReplaceValue);
        anyMasked |= length > 0;
        // With the word "ab", "xabc" becomes "x**c": `at` runs 0, 1, 3, 4.
        at += std::max<size_t>(length, 1);
    }
    return anyMasked ? toUtf8(characters) : text;
}

bool FilterSensitiveWords::isSensitiveWords(const std::string &text)
{
    const std::u32string characters = toCodePoints(text);
    for (std::u32string_view rest = characters; !rest.empty(); rest.remove_prefix(1))
        if (wordAt(rest) > 0)
            return true;
    return false;
}

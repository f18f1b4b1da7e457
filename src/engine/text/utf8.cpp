/*
 * Converts between UTF-8 and code points. One decoder serves the functions that read, and each
 * call moves on by at least one byte, so their loops end on any input. After a damaged sequence
 * only its first byte is passed, and the bytes behind it are read afresh.
 */
#include "engine/text/utf8.h"

static constexpr char32_t damaged = U'\uFFFD';

char32_t nextCodePoint(std::string_view text, size_t &at)
{
    // Needs `at` to be below the size of the text.
    const auto lead = static_cast<unsigned char>(text[at++]);
    if (lead < 0x80)
        return lead;
    const int followers = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : 1;
    if (lead < 0xC2 || lead > 0xF4)
        return damaged;
    // The mask keeps the payload of the lead byte: E2 82 AC gives 2, then 0x82, then 0x20AC.
    char32_t codePoint = lead & (0x3F >> followers);
    size_t end = at;
    for (int i = 0; i < followers; ++i, ++end) {
        if (end >= text.size() || (text[end] & 0xC0) != 0x80)
            return damaged;
        codePoint = codePoint << 6 | (text[end] & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool surrogate = codePoint >= 0xD800 && codePoint <= 0xDFFF;
    // Refuses values written longer than needed, such as E0 80 80 for 0, as well as surrogates.
    if (codePoint < smallest[followers] || codePoint > 0x10FFFF || surrogate)
        return damaged;
    at = end;
    return codePoint;
}

void appendUtf8(std::string &text, char32_t codePoint)
{
    if (codePoint < 0x80) {
        text += char(codePoint);
        return;
    }
    const int followers = codePoint >= 0x10000 ? 3 : codePoint >= 0x800 ? 2 : 1;
    // The cast keeps the low byte, so 0xFF00 >> 3 leaves the mark E0; with 0x20AC >> 12 = 2 that
    // makes E2.
    text += char(0xFF00 >> (followers + 1) | codePoint >> 6 * followers);
    for (int i = followers - 1; i >= 0; --i)
        text += char(0x80 | (codePoint >> 6 * i & 0x3F));
}

std::u32string toCodePoints(std::string_view text)
{
    std::u32string codePoints;
    for (size_t at = 0; at < text.size();)
        codePoints += nextCodePoint(text, at);
    return codePoints;
}

std::string toUtf8(std::u32string_view codePoints)
{
    std::string text;
    for (char32_t codePoint : codePoints)
        appendUtf8(text, codePoint);
    return text;
}

size_t countCodePoints(std::string_view text)
{
    size_t count = 0;
    for (size_t at = 0; at < text.size(); ++count)
        nextCodePoint(text, at);
    return count;
}

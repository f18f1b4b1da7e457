/*
 * Turns bytes into base64, hex and percent-escaped text and back. Tables built while compiling map
 * each byte to its value or to a negative mark, and both the decoders and the URL escaper look
 * letters up there. The base64 and hex decoders refuse wrong input as a whole, whereas the URL
 * decoder hands two letters at a time to the hex one and keeps what it refuses.
 */
#include "engine/text/encodings.h"

#include <array>

static constexpr std::string_view base64Letters =
    "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
static constexpr std::string_view hexLetters = "0123456789abcdef";

// Both marks are negative, so that a test for >= 0 finds the letters of the alphabet alone.
enum : signed char { foreign = -1, blank = -2 };
using LetterValues = std::array<signed char, 256>;

static constexpr LetterValues valuesOf(std::string_view letters)
{
    LetterValues values{};
    values.fill(foreign);
    for (unsigned char letter : std::string_view(" \t\r\n"))
        values[letter] = blank;
    for (size_t i = 0; i < letters.size(); ++i)
        values[static_cast<unsigned char>(letters[i])] = static_cast<signed char>(i);
    return values;
}

std::string toBase64(std::string_view bytes)
{
    std::string text;
    text.reserve((bytes.size() + 2) / 3 * 4);
    for (size_t at = 0; at < bytes.size(); at += 3) {
        const std::string_view group = bytes.substr(at, 3);
        unsigned bits = 0;
        for (size_t i = 0; i < 3; ++i)
            bits = bits << 8 | (i < group.size() ? static_cast<unsigned char>(group[i]) : 0);
        // A group of n bytes needs n + 1 letters and "=" fills the rest: "M" is 0x4D0000 in bits
        // and becomes "TQ==".
        for (size_t i = 0; i < 4; ++i)
            text += i <= group.size() ? base64Letters[bits >> (18 - 6 * i) & 63] : '=';
    }
    return text;
}

// Each four letters make room for the three bytes that they mean.
std::optional<std::string> fromBase64(std::string text)
{
    static constexpr LetterValues values = valuesOf(base64Letters);
    // The bytes overwrite the text itself. Three are written only after four letters were read, so
    // writing never overtakes reading.
    char *end = text.data(); // of the bytes
    unsigned bits = 0;
    int letters = 0, padding = 0;
    for (unsigned char letter : text) {
        const int value = letter == '=' ? 0 : values[letter];
        if (value == blank)
            continue;
        // After the first "=" only further ones may follow, apart from blanks.
        if (value == foreign || (padding > 0 && letter != '='))
            return {};
        padding += letter == '=';
        // "=" adds six zero bits to keep the group at 24. Bits of earlier groups remain higher up,
        // where the cast to char drops them.
        bits = bits << 6 | value;
        if (++letters % 4 == 0)
            for (int shift = 16; shift >= 0; shift -= 8)
                *end++ = char(bits >> shift);
    }
    if (letters % 4 != 0 || padding > 2)
        return {};
    // Each "=" made one zero byte too many: "TQ==" writes 4D 00 00 and keeps 4D.
    text.resize(size_t(end - text.data()) - size_t(padding));
    return text;
}

std::string toHex(std::string_view bytes)
{
    std::string text;
    text.reserve(bytes.size() * 2);
    for (unsigned char byte : bytes) {
        text += hexLetters[byte >> 4];
        text += hexLetters[byte & 15];
    }
    return text;
}

std::optional<std::string> fromHex(std::string_view text)
{
    static constexpr LetterValues values = [] {
        LetterValues both = valuesOf(hexLetters);
        for (int i = 0; i < 6; ++i)
            both['A' + i] = static_cast<signed char>(10 + i);
        return both;
    }();
    std::string bytes;
    // The first digit of a pair waits here; -1 means that none does. "4a" stores 4, then appends 4
    // << 4 | 10 = 0x4A. A digit still waiting at the end gives nothing.
    int half = -1;
    for (unsigned char letter : text) {
        const int value = values[letter];
        if (value == blank)
            continue;
        if (value == foreign)
            return {};
        if (half >= 0)
            bytes += char(half << 4 | value);
        half = half >= 0 ? -1 : value;
    }
    return half < 0 ? std::optional(bytes) : std::nullopt;
}

std::string toUrlText(std::string_view text)
{
    static constexpr LetterValues harmless =
        valuesOf("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_.~");
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    escaped.reserve(text.size());
    for (size_t at = 0; at < text.size(); ++at) {
        const size_t start = at;
        while (at < text.size() && harmless[static_cast<unsigned char>(text[at])] >= 0)
            ++at;
        escaped.append(text, start, at - start);
        if (at < text.size()) {
            const auto letter = static_cast<unsigned char>(text[at]);
            (escaped += '%') += {digits[letter >> 4], digits[letter & 15]};
        }
    }
    return escaped;
}

std::string fromUrlText(std::string_view text)
{
    std::string plain;
    plain.reserve(text.size());
    for (size_t at = 0; at < text.size(); ++at) {
        const std::optional<std::string> byte =
            text[at] == '%' && at + 2 < text.size() ? fromHex(text.substr(at + 1, 2)) : std::nullopt;
        // fromHex() skips blanks, so "%" with two spaces gives an empty text rather than nothing.
        // The size test leaves such a "%" as it is.
        if (byte && byte->size() == 1)
            at += 2;
        plain += byte && byte->size() == 1 ? (*byte)[0] : text[at];
    }
    return plain;
}

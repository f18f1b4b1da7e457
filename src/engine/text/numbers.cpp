/*
 * Reads numbers and truth values strictly from texts and writes numbers back as plain decimals.
 * Reading trims the text, then accepts a number only if the standard parser uses it up to the last
 * letter. Writing starts from the shortest fixed decimal of the value's own type, and the forms
 * for the screen round that string digit by digit.
 */
#include "engine/text/numbers.h"

#include <algorithm>
#include <charconv>
#include <cmath>

static std::string_view trimmed(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n";
    const size_t first = text.find_first_not_of(blanks);
    if (first == std::string_view::npos)
        return {};
    return text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

template<class T> static std::optional<T> read(std::string_view text)
{
    text = trimmed(text);
    // std::from_chars takes "-" but no "+", hence the removal. "+-5" keeps its plus and so fails,
    // where it would otherwise read as -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // Text left over, as in "12px", fails just like an overflow or an empty text.
    if (error != std::errc() || end != text.data() + text.size())
        return {};
    return value;
}

template<class T> static std::optional<T> readDecimal(std::string_view text)
{
    std::optional<T> value;
    if (text.find(',') == std::string_view::npos) {
        value = read<T>(text);
    } else {
        std::string withoutCommas(text);
        std::erase(withoutCommas, ',');
        value = read<T>(withoutCommas);
    }
    // std::from_chars also reads "inf" and "nan", which are turned away here.
    return value && std::isfinite(*value) ? value : std::nullopt;
}

std::optional<int> toInt(std::string_view text)
{
    return read<int>(text);
}
std::optional<std::int64_t> toLong(std::string_view text)
{
    return read<std::int64_t>(text);
}
std::optional<float> toFloat(std::string_view text)
{
    return readDecimal<float>(text);
}
std::optional<double> toDouble(std::string_view text)
{
    return readDecimal<double>(text);
}

std::optional<bool> toBool(std::string_view text)
{
    std::string word(trimmed(text));
    std::transform(word.begin(), word.end(), word.begin(),
                   [](char letter) { return letter >= 'A' && letter <= 'Z' ? char(letter + 32) : letter; });
    if (word == "1" || word == "true")
        return true;
    if (word == "0" || word == "false")
        return false;
    return {};
}

template<class T> static std::string shortest(T value)
{
    char text[400]; // the smallest double has 324 decimals
    const auto written = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed);
    return {text, written.ptr};
}

std::string shortestText(float value)
{
    return shortest(value);
}
std::string shortestText(double value)
{
    return shortest(value);
}

// Rounds the written decimal, not the binary value behind it: that is the number which people see.
static std::string rounded(std::string text, int decimals)
{
    size_t point = text.find('.');
    if (point == std::string::npos) {
        point = text.size();
        text += '.';
    }
    const size_t end = point + 1 + decimals;
    // Zeros make sure that text[end], the first digit to be dropped, exists: "2." with one decimal
    // becomes "2.00".
    text.resize(std::max(text.size(), end + 1), '0');
    bool carry = text[end] >= '5';
    text.resize(end);
    // The carry walks left while it meets nines: "9.96" with one decimal is cut to "9.9", turns
    // into "0.0", and the carry left over puts a 1 in front, giving "10.0".
    for (size_t i = end; carry && i-- > 0;) {
        if (text[i] < '0')
            continue; // the point, or the sign
        carry = text[i] == '9';
        text[i] = carry ? '0' : char(text[i] + 1);
    }
    if (carry)
        text.insert(text.starts_with('-') ? 1 : 0, "1");
    if (decimals == 0)
        text.pop_back();
    // "-0.04" with one decimal is "-0.0" by now; zero is shown without its sign.
    if (text.find_first_not_of("-0.") == std::string::npos && text.starts_with('-'))
        text.erase(0, 1);
    return text;
}

std::string fixedText(float value, int decimals)
{
    // Infinity and NaN are written as words, which have no digits to round.
    return std::isfinite(value) ? rounded(shortest(value), decimals) : shortest(value);
}

std::string fixedText(double value, int decimals)
{
    return std::isfinite(value) ? rounded(shortest(value), decimals) : shortest(value);
}

std::string generalText(float value)
{
    const float size = std::fabs(value);
    const int wholeDigits = size < 1 ? 0 : int(std::log10(size)) + 1;
    // Decimals fill up to seven digits: 12.5f has two whole ones, so it gets five decimals,
    // "12.50000", cut below to "12.5". Beyond seven whole digits all of them stay.
    std::string text = fixedText(value, std::max(0, 7 - wholeDigits));
    if (text.find('.') != std::string::npos) {
        text.erase(text.find_last_not_of('0') + 1);
        if (text.ends_with('.'))
            text.pop_back();
    }
    return text;
}

#include "framework/core/value_text.h"

#include "engine/text/numbers.h"

#include <charconv>
#include <fmt/format.h>

// As many digits as the type can hold truly.
ValueText::ValueText(float value) : text(generalText(value)) {}
ValueText::ValueText(double value) : text(fmt::format("{:.15g}", value)) {}

// The value for the "{0}" at the beginning of the text, which then begins behind it; none when something else
// stands there.
static const ValueText *takeValue(std::string_view &text, std::initializer_list<ValueText> values)
{
    size_t index = 0;
    const char *const end = text.data() + text.size();
    const auto [after, error] = std::from_chars(text.data() + 1, end, index);
    if (text.front() != '{' || error != std::errc() || after == end || *after != '}' ||
        index >= values.size())
        return nullptr;
    text.remove_prefix(size_t(after + 1 - text.data()));
    return values.begin() + index;
}

std::string formatted(std::string_view pattern, std::initializer_list<ValueText> values)
{
    std::string result;
    while (!pattern.empty())
        if (const ValueText *value = takeValue(pattern, values)) {
            result += value->text;
        } else {
            const bool isDouble = pattern.starts_with("{{") || pattern.starts_with("}}");
            result += pattern.front();
            pattern.remove_prefix(isDouble ? 2 : 1);
        }
    return result;
}

#include "framework/core/value_text.h"

#include "engine/text/numbers.h"

#include <charconv>
#include <fmt/format.h>

// As many digits as the type can hold truly.
ValueText::ValueText(float value) : text(generalText(value)) {}
ValueText::ValueText(double value) : text(fmt::format("{:.15g}", value)) {}

std::string formatted(std::string_view pattern, std::initializer_list<ValueText> values)
{
    std::string result;
    while (!pattern.empty()) {
        const char first = pattern.front();
        const bool isBrace = first == '{' || first == '}';
        if (isBrace && pattern.size() > 1 && pattern[1] == first) {
            result += first;
            pattern.remove_prefix(2);
            continue;
        }
        size_t index = 0;
        const char *end = pattern.data() + pattern.size();
        const auto [after, error] = std::from_chars(pattern.data() + 1, end, index);
        if (first == '{' && error == std::errc() && after != end && *after == '}' && index < values.size()) {
            result += values.begin()[index].text;
            pattern.remove_prefix(after + 1 - pattern.data());
            continue;
        }
        result += first;
        pattern.remove_prefix(1);
    }
    return result;
}

// Any plain value as the text that logs and labels show.
#pragma once

#include <concepts>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>

template<class T>
concept Enumeration = std::is_enum_v<T>;

// Converts by itself where a function takes "some value": MDebug::Log(3, "left", true).
class ValueText {
public:
    ValueText(std::nullptr_t) : text("Null") {}
    ValueText(const char *value) : text(value ? value : "Null") {}
    ValueText(std::string_view value) : text(value) {}
    ValueText(std::string value) : text(std::move(value)) {}
    ValueText(float value);
    ValueText(double value);
    template<std::integral T> // pointers don't turn into truth values here
    ValueText(T value)
    {
        if constexpr (std::is_same_v<T, bool>)
            text = value ? "True" : "False";
        else
            text = std::to_string(value);
    }
    template<Enumeration T> ValueText(T value) : text(std::to_string(static_cast<int>(value))) {}

    std::string text;
};

// The pattern with "{0}", "{1}" ... replaced by the values; "{{" and "}}" stand for one brace.
// A number without a value stays as it is, so a wrong translation shows and breaks nothing.
std::string formatted(std::string_view pattern, std::initializer_list<ValueText> values);

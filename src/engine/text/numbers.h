#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

// Numbers read from texts. Blanks around them and a leading "+" are fine; anything else that is not a
// number as a whole, or does not fit, gives nothing. Decimals may have "," between thousands.
std::optional<int> toInt(std::string_view text);
std::optional<std::int64_t> toLong(std::string_view text);
std::optional<float> toFloat(std::string_view text);
std::optional<double> toDouble(std::string_view text);
// "1" and "0", "True" and "False" in any case.
std::optional<bool> toBool(std::string_view text);

// The shortest decimal that reads back as the same number: "." whatever the locale, never an exponent.
std::string shortestText(float value);
std::string shortestText(double value);

// A value as saves hold it; truth values are "1" and "0".
template<class T> std::string toText(const T &value)
{
    if constexpr (std::is_same_v<T, bool>)
        return value ? "1" : "0";
    else if constexpr (std::is_integral_v<T>)
        return std::to_string(value);
    else if constexpr (std::is_floating_point_v<T>)
        return shortestText(value);
    else
        return std::string(value);
}

// For the screen: always this many decimals, halves rounded away from zero as the player would: 0.35f with
// one decimal is "0.4", although the float lies just below.
std::string fixedText(float value, int decimals);
std::string fixedText(double value, int decimals);

// For the screen: as many decimals as there are, seven digits at most.
std::string generalText(float value);

#pragma once
#include "engine/text/delimited.h"
#include <algorithm>
#include <array>

// Rows in saves are their fields in order, joined by "_". Damaged pieces read as 0.
template<size_t size> std::array<int, size> savedNumbers(std::string_view text)
{
    const auto pieces = split(text, "_");
    std::array<int, size> numbers{};
    for (size_t i = 0; i < std::min(size, pieces.size()); ++i)
        numbers[i] = toInt(pieces[i]).value_or(0);
    return numbers;
}

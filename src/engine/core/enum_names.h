#pragma once
#include "engine/core/fields.h"
#include <algorithm>

// An enumerator in a template: its name, or its number.
template<class Enum, size_t count>
bool parseName(const std::string_view (&names)[count], std::string_view text, Enum &value)
{
    int number = int(std::find(std::begin(names), std::end(names), text) - std::begin(names));
    if (number == int(count) && (!parseField(text, number) || number < 0 || number >= int(count)))
        return false;
    value = Enum(number);
    return true;
}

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

// In the .cpp of an enumeration whose header declares the two functions: templates write it by these names.
#define ENUM_FIELD(Enum, names)                                                                              \
    bool parseField(std::string_view text, Enum &value)                                                      \
    {                                                                                                        \
        return parseName(names, text, value);                                                                \
    }                                                                                                        \
    void formatField(Enum value, std::string &out)                                                           \
    {                                                                                                        \
        out += names[size_t(value)];                                                                         \
    }

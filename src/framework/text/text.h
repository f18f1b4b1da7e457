#pragma once
#include "framework/core/value_text.h"

// The windows' text of a key, in the player's language and with its lines broken.
std::string text(const std::string &key);

// The same with "{0}", "{1}" ... replaced by the values.
template<class First, class... Rest>
std::string text(const std::string &key, const First &first, const Rest &...rest)
{
    return formatted(text(key), {ValueText(first), ValueText(rest)...});
}

#pragma once
#include "engine/core/enum_names.h"

enum class TextAlign;
bool parseField(std::string_view text, TextAlign &value); // "MiddleCenter", or its number
void formatField(TextAlign value, std::string &out);

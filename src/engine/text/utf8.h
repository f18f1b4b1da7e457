#pragma once

#include <string>
#include <string_view>

// All texts are UTF-8. Where a rule counts or cuts characters, it does so over code points; a byte that is
// no UTF-8 reads as U+FFFD.

char32_t nextCodePoint(std::string_view text, size_t &at); // moves `at` behind it
void appendUtf8(std::string &text, char32_t codePoint);

std::u32string toCodePoints(std::string_view text);
std::string toUtf8(std::u32string_view codePoints);
size_t countCodePoints(std::string_view text);

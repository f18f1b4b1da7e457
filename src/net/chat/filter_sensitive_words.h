#pragma once
#include <map>
#include <string>
#include <vector>

// Masks forbidden words. Where several begin at one place, the first of the list wins. Without a list all
// passes.
struct FilterSensitiveWords {
    static constexpr char ReplaceValue = '*';

    static void Initialize();                // from the resource "disallow"
    static void load(std::string_view list); // a word a line
    static std::string CheckSensitiveWords(const std::string &text);
    static bool isSensitiveWords(const std::string &text);

private:
    static size_t wordAt(std::u32string_view rest);                        // its length; 0 for none
    static inline std::map<char32_t, std::vector<std::u32string>> keyDict; // by their first character
};

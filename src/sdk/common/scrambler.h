#pragma once

#include <string>
#include <string_view>

// Makes stored keys and values unreadable at a glance. It is no digest and no protection:
// the bytes are regrouped by six bits, as in Base64 without padding, and written with 64
// consecutive characters. The same scrambler serves every record and every entry name.
struct LMD5Code {
    // The cleaner of preference files undoes names by subtracting this; the characters from
    // here on need no escape in XML, and hold no digit that its escapes use.
    static constexpr char alphabetOrigin = '?';

    static std::string Encode(std::string_view source);
    static std::string Decode(std::string_view source);
};

// A number that nobody finds by searching the game's memory for it.
struct ScrambledInt {
    std::string scrambled;

    ScrambledInt(int value) : scrambled(LMD5Code::Encode(std::to_string(value))) {}
    operator int() const;
    ScrambledInt &operator+=(int change); // stops at the largest and the smallest int
};

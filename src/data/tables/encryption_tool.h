#pragma once
#include <string>
#include <string_view>

// The cipher of the table files and of the values in old saves: DES over UTF-16 text, whose key of four
// characters is also the start value. It keeps curious players out of the files, no more.
struct EncryptionTool {
    // A text of the game and its enciphered form in Base64. Decrypt throws for anything else.
    static std::string Encrypt(std::string_view str);
    static std::string Decrypt(std::string_view str);

    // The same without Base64 and with the text still in UTF-16, for long texts.
    static std::string encipher(std::string_view utf16);
    static std::string decipher(std::string bytes);
};

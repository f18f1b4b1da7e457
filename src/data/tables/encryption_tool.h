#pragma once
#include <string>
#include <string_view>

// The cipher of the table files and of the values in old saves: DES over UTF-16 text, whose key of four
// characters is also the start value. It keeps curious players out of the files, no more.
struct EncryptionTool {
    static const std::string tableKey; // a setting of the build
    static std::string encryptKey;     // of the player's save; the tables' until the save has told its own

    // A text of the game and its enciphered form in Base64. Decrypt throws for anything else.
    static std::string Encrypt(std::string_view str, std::string_view key = encryptKey);
    static std::string Decrypt(std::string_view str);

    // Without Base64 and with the text still in UTF-16, for long texts.
    static std::string decipher(std::string bytes, std::string_view key = tableKey);
};

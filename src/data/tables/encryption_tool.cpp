/*
 * Enciphers text with DES in CBC mode into Base64, and turns it back. Encrypt goes from UTF-8 to
 * UTF-16 with the low byte first, pads to whole blocks, runs the cipher and encodes the result.
 * Decrypt takes these steps backwards and leaves cipher and padding to decipher, which works on
 * raw bytes and returns them without changing their encoding.
 */
#define OPENSSL_SUPPRESS_DEPRECATED // single DES is only left in the low-level calls
#include "data/tables/encryption_tool.h"
#include "engine/build_settings.h"
#include "engine/text/encodings.h"
#include "engine/text/utf8.h"
#include <openssl/des.h>
#include <stdexcept>

static constexpr size_t blockSize = 8;

static std::string toUtf16(std::string_view text)
{
    std::string bytes;
    bytes.reserve(text.size() * 2);
    const auto add = [&](unsigned unit) {
        bytes += char(unit & 255);
        bytes += char(unit >> 8);
    };
    for (size_t at = 0; at < text.size();) {
        const char32_t character = nextCodePoint(text, at);
        if (character < 0x10000) {
            add(character);
        } else {
            // Characters above 0xFFFF become two units: 0x1F600 less 0x10000 is 0xF600, whose
            // upper bits 0x3D give 0xD83D, and the low ten bits 0x200 give 0xDE00. Subtracting
            // 0x10000 does not touch the low ten bits, so the second line can do without it.
            add(0xD800 + ((character - 0x10000) >> 10));
            add(0xDC00 + (character & 0x3FF));
        }
    }
    return bytes;
}

static std::string fromUtf16(std::string_view bytes)
{
    const auto unit = [&](size_t at) {
        return char32_t(static_cast<unsigned char>(bytes[at]) | static_cast<unsigned char>(bytes[at + 1])
                                                                    << 8);
    };
    std::string text;
    for (size_t at = 0; at + 1 < bytes.size(); at += 2) {
        char32_t character = unit(at);
        // A first half counts only when a second half follows within the bytes; a lone half is
        // passed on as a character of its own.
        const bool isPair =
            character >> 10 == 0xD800 >> 10 && at + 3 < bytes.size() && unit(at + 2) >> 10 == 0xDC00 >> 10;
        if (isPair) {
            character = 0x10000 + ((character & 0x3FF) << 10) + (unit(at + 2) & 0x3FF);
            at += 2;
        }
        appendUtf8(text, character);
    }
    return text;
}

const std::string EncryptionTool::tableKey = [] {
    std::string key;
    for (const char16_t character : std::u16string_view(BuildSettings::tableKey))
        appendUtf8(key, character);
    return key;
}();
// Has to stand below tableKey, since statics of one file are initialised in the order of their
// definitions.
std::string EncryptionTool::encryptKey = tableKey;

static void runCipher(std::string &bytes, std::string_view keyText, int direction)
{
    DES_cblock key = {};
    // Copies at most eight bytes, the first four UTF-16 units of the key text; a shorter text
    // leaves the rest zero.
    toUtf16(keyText).copy(reinterpret_cast<char *>(key), sizeof key);
    DES_key_schedule schedule;
    DES_set_key_unchecked(&key, &schedule);
    auto *data = reinterpret_cast<unsigned char *>(bytes.data());
    // Works in place and in whole blocks, so the length must be a multiple of eight: Encrypt pads
    // for that, and decipher checks it.
    DES_ncbc_encrypt(data, data, long(bytes.size()), &schedule, &key, direction);
}

std::string EncryptionTool::Encrypt(std::string_view str, std::string_view key)
{
    std::string bytes = toUtf16(str);
    // Three plain letters are 6 bytes and get two bytes of value 2; four are 8 bytes and get a
    // full block of eights, so there is always padding to take off.
    const size_t padding = blockSize - bytes.size() % blockSize; // each padding byte tells their number
    bytes.append(padding, char(padding));
    runCipher(bytes, key, DES_ENCRYPT);
    return toBase64(bytes);
}

std::string EncryptionTool::decipher(std::string bytes, std::string_view key)
{
    if (bytes.empty() || bytes.size() % blockSize != 0)
        throw std::runtime_error("cut off, or not enciphered");
    runCipher(bytes, key, DES_DECRYPT);
    const size_t padding = static_cast<unsigned char>(bytes.back()); // even, after UTF-16
    // A wrong key shows itself here, and Decrypt relies on this exception to go on to its second
    // key.
    if (padding == 0 || padding % 2 != 0 || padding > blockSize ||
        !bytes.ends_with(std::string(padding, char(padding))))
        throw std::runtime_error("damaged, or enciphered with another key");
    bytes.resize(bytes.size() - padding);
    return bytes;
}

std::string EncryptionTool::Decrypt(std::string_view str)
{
    const auto bytes = fromBase64(std::string(str));
    if (!bytes)
        throw std::runtime_error("not Base64");
    try {
        return fromUtf16(decipher(*bytes, encryptKey));
    } catch (const std::runtime_error &) {
        // An error of this second try is not caught and reaches the caller.
        return fromUtf16(decipher(*bytes, tableKey)); // older than the key that the save tells
    }
}

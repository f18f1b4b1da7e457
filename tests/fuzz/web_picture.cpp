// A banner, as some server sends it. The checksums are put right first: nothing behind a wrong one is
// reached.
#include "engine/core/log.h"
#include "engine/core/outside.h"
#include "engine/draw/picture.h"

#include <lzma.h>

// Writes the highest byte first, as PNG stores its numbers: 13 becomes 0, 0, 0, 13. Four bytes
// must exist from that place on.
static void putBytes(std::string &text, size_t at, uint32_t value)
{
    for (size_t i = 0; i < 4; ++i)
        text[at + i] = char(value >> (24 - 8 * i));
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    static const Log::Capture quiet([](Log::Level, std::string_view) {});
    std::string png(reinterpret_cast<const char *>(data), size);
    // Chunks follow the eight bytes of the signature. Each has 12 bytes besides its content:
    // length, type and checksum.
    for (size_t at = 8; at + 12 <= png.size();) {
        size_t length = 0;
        for (size_t i = 0; i < 4; ++i)
            length = length << 8 | uint8_t(png[at + i]);
        // A length beyond the end is cut to what is left: in 40 bytes, a first chunk claiming 100
        // gets 40 - 8 - 12 = 20.
        length = std::min(length, png.size() - at - 12);
        putBytes(png, at, uint32_t(length));
        // The checksum covers type and content, but not the length.
        putBytes(png, at + 8 + length,
                 lzma_crc32(reinterpret_cast<uint8_t *>(png.data()) + at + 4, length + 4, 0));
        at += length + 12;
    }
    if (const auto picture = Picture::decode(png))
        if (size_t(picture->width()) * size_t(picture->height()) > Outside::picture)
            std::abort();
    return 0;
}

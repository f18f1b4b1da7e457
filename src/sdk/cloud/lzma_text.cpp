/*
 * Packs bytes with liblzma behind a short header and unpacks them again. Both directions set up a
 * stream and hand it to run, which moves the data through a fixed buffer and frees the coder.
 * Since no end mark is written, the length in the header is what tells the unpacking where to
 * stop. Failures leave as std::runtime_error.
 */
#include "sdk/cloud/lzma_text.h"
#include <lzma.h>
#include <stdexcept>
#include <vector>

static constexpr size_t headerSize = 13;

// Runs the coder over the whole input. Stops early at `limit` bytes of output.
static std::string run(lzma_stream &stream, std::string_view input, size_t limit)
{
    std::string output;
    std::vector<char> piece(1 << 16);
    stream.next_in = reinterpret_cast<const uint8_t *>(input.data());
    stream.avail_in = input.size();
    lzma_ret result = LZMA_OK;
    while (result == LZMA_OK && output.size() < limit) {
        stream.next_out = reinterpret_cast<uint8_t *>(piece.data());
        // Offers no more room than is left to the limit, so the output cannot pass it: with 65536
        // of 70000 bytes done, the next round gets 4464.
        stream.avail_out = std::min(piece.size(), limit - output.size());
        const size_t room = stream.avail_out;
        result = lzma_code(&stream, LZMA_FINISH);
        output.append(piece.data(), room - stream.avail_out);
    }
    // Comes before the check, since the throw below would otherwise leave the coder's memory
    // allocated.
    lzma_end(&stream);
    if (result != LZMA_OK && result != LZMA_STREAM_END)
        throw std::runtime_error("the packed bytes are damaged");
    return output;
}

std::string CompressFileLZMA(std::string_view bytes)
{
    lzma_options_lzma options;
    lzma_lzma_preset(&options, 6);
    options.dict_size = 1 << 22;
    options.nice_len = 32;
    options.ext_flags = 0; // no end mark
    lzma_set_ext_size(options, bytes.size());
    const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};

    std::string header(headerSize, 0);
    // Lowest byte first, behind the five bytes that lzma_properties_encode fills: a length of 300
    // becomes 0x2C, 0x01 and six zeros.
    for (size_t i = 0; i < 8; ++i)
        header[5 + i] = char(uint64_t(bytes.size()) >> 8 * i);
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_properties_encode(filters, reinterpret_cast<uint8_t *>(header.data())) != LZMA_OK ||
        lzma_raw_encoder(&stream, filters) != LZMA_OK)
        throw std::runtime_error("nothing can be packed here");
    return header + run(stream, bytes, std::string::npos);
}

std::string DecompressFileLZMA(std::string_view packed)
{
    if (packed.size() < headerSize)
        throw std::runtime_error("the packed bytes are too short");
    uint64_t size = 0;
    for (size_t i = 0; i < 8; ++i)
        size |= uint64_t(uint8_t(packed[5 + i])) << 8 * i;
    constexpr uint64_t memory = 80 << 20; // room for the largest dictionary that packers use
    if (size > Outside::save)
        throw std::runtime_error("the packed bytes tell a length that no save has");
    // With the length left open, the decoder takes copies that hold more than they tell.
    std::string open(packed);
    // Eight bytes of 0xFF mean an unknown length to this decoder, so the limit given to run ends
    // the work: if 1000 bytes are told and 1200 packed, the first 1000 come out.
    open.replace(5, 8, 8, '\xff');
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_decoder(&stream, memory) != LZMA_OK)
        throw std::runtime_error("nothing can be unpacked here");
    std::string bytes = run(stream, open, size);
    // Catches an end mark that comes before the told length; input that merely runs out already
    // throws in run.
    if (bytes.size() < size)
        throw std::runtime_error("the packed bytes end too early");
    return bytes;
}

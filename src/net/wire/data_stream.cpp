/*
 * Writes and reads numbers and texts at one shared position in a byte buffer. Numbers pass through
 * a pair of integer routines that apply the byte order, and a text is its byte count followed by
 * its bytes.
 */
#include "net/wire/data_stream.h"
#include "engine/text/utf8.h"

#include <algorithm>
#include <bit>

namespace RAZid {
void DataStream::WriteRaw(std::string_view bytes, size_t offset, size_t count)
{
    bytes = bytes.substr(offset, count);
    if (isFixed && position + bytes.size() > Length())
        throw StreamError("writing past the end");
    // Overwrites what lies at the position and appends the rest: 4 bytes written at 2 in a growing
    // buffer of 4 make it 6 long.
    mMemStream.replace(position, bytes.size(), bytes);
    position += bytes.size();
}

void DataStream::WriteInteger(uint64_t value, size_t width)
{
    Bytes bytes;
    // 0x0102 in two bytes becomes 01 02 in big-endian mode and 02 01 otherwise. Bits above the
    // width are dropped, which suits sign-extended negative numbers.
    for (size_t i = 0; i < width; ++i)
        bytes += char(value >> 8 * (mBEMode ? width - 1 - i : i));
    WriteRaw(bytes);
}

uint64_t DataStream::readInteger(size_t width)
{
    if (position + width > Length())
        throw StreamError("reading past the end");
    uint64_t value = 0;
    // The cast to uint8_t keeps a negative char from spreading its sign over the higher bytes.
    for (size_t i = 0; i < width; ++i)
        value |= uint64_t(uint8_t(mMemStream[position++])) << 8 * (mBEMode ? width - 1 - i : i);
    return value;
}

void DataStream::WriteFloat(float value)
{
    WriteUInt32(std::bit_cast<uint32_t>(value));
}

float DataStream::ReadFloat()
{
    return std::bit_cast<float>(ReadUInt32());
}

void DataStream::writeText(std::string_view text, size_t countWidth)
{
    // With a count of one byte, 255 >> 8 is 0 and passes, while 256 >> 8 is 1 and throws.
    if (text.size() >> 8 * countWidth)
        throw StreamError("a text is too long for its count");
    WriteInteger(text.size(), countWidth);
    WriteRaw(text);
}

void DataStream::WriteString16ASCIIEncoding(std::string_view text)
{
    std::string ascii;
    for (const char32_t character : toCodePoints(text)) // a byte for each UTF-16 unit
        ascii.append(character > 0xFFFF ? 2 : 1, character < 0x80 ? char(character) : '?');
    WriteString16(ascii);
}

std::string DataStream::readText(size_t count)
{
    const std::string_view bytes = std::string_view(mMemStream).substr(position, count);
    // Moves by the bytes found, not by the count asked for, so the position never passes the end.
    position += bytes.size();
    return toUtf8(toCodePoints(bytes));
}

void DataStream::Seek(int64_t offset, Origin origin)
{
    const int64_t to = offset + int64_t(origin == Begin ? 0 : origin == Current ? position : Length());
    if (to < 0 || size_t(to) > Length())
        throw StreamError("seeking past the end");
    position = size_t(to);
}
} // namespace RAZid

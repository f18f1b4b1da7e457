// The byte layout of the chat protocol: numbers of fixed width, and UTF-8 texts behind their byte count.
#pragma once
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

namespace RAZid {
using Bytes = std::string;

// Reading past the end, writing past that of a fixed buffer, or a text too long for its count.
struct StreamError : std::runtime_error {
    using runtime_error::runtime_error;
};

class DataStream {
public:
    enum Origin { Begin, Current, End };

    explicit DataStream(bool isBigEndian) : mBEMode(isBigEndian) {} // grows as it is written
    DataStream(std::string_view buffer, bool isBigEndian)
        : mMemStream(buffer), mBEMode(isBigEndian), isFixed(true)
    {
    }
    DataStream(std::string_view buffer, size_t index, size_t count, bool isBigEndian)
        : DataStream(buffer.substr(index, count), isBigEndian)
    {
    }

    void WriteByte(uint8_t value) { WriteInteger(value, 1); }
    void WriteSByte(int8_t value) { WriteInteger(uint64_t(value), 1); } // spare
    void WriteInt16(int16_t value) { WriteInteger(uint64_t(value), 2); }
    void WriteUInt16(uint16_t value) { WriteInteger(value, 2); }
    void WriteInt32(int32_t value) { WriteInteger(uint64_t(value), 4); }
    void WriteUInt32(uint32_t value) { WriteInteger(value, 4); }
    void WriteInt64(int64_t value) { WriteInteger(uint64_t(value), 8); }
    void WriteUInt64(uint64_t value) { WriteInteger(value, 8); }
    void WriteFloat(float value);
    void WriteString8(std::string_view text) { writeText(text, 1); }
    void WriteString16(std::string_view text) { writeText(text, 2); }
    void WriteString16ASCIIEncoding(std::string_view text); // spare
    void WriteRaw(std::string_view bytes, size_t offset = 0, size_t count = Bytes::npos);

    uint8_t ReadByte() { return uint8_t(readInteger(1)); }
    int8_t ReadSByte() { return int8_t(readInteger(1)); } // spare
    int16_t ReadInt16() { return int16_t(readInteger(2)); }
    uint16_t ReadUInt16() { return uint16_t(readInteger(2)); }
    int32_t ReadInt32() { return int32_t(readInteger(4)); }
    uint32_t ReadUInt32() { return uint32_t(readInteger(4)); }
    int64_t ReadInt64() { return int64_t(readInteger(8)); }
    uint64_t ReadUInt64() { return readInteger(8); }
    float ReadFloat(); // spare
    // A text that the buffer cuts short is what there is of it; broken UTF-8 becomes U+FFFD.
    std::string ReadString8() { return readText(ReadByte()); }
    std::string ReadString16() { return readText(ReadUInt16()); }

    // The same, for those who like to spell the sign out.
    void WriteUByte(uint8_t value) { WriteByte(value); }   // spare
    void WriteSInt16(int16_t value) { WriteInt16(value); } // spare
    void WriteSInt32(int32_t value) { WriteInt32(value); } // spare
    void WriteSInt64(int64_t value) { WriteInt64(value); } // spare
    uint8_t ReadUByte() { return ReadByte(); }             // spare
    int16_t ReadSInt16() { return ReadInt16(); }           // spare
    int32_t ReadSInt32() { return ReadInt32(); }           // spare
    int64_t ReadSInt64() { return ReadInt64(); }           // spare

    size_t Position() const { return position; }
    size_t Length() const { return mMemStream.size(); }
    void Seek(int64_t offset, Origin origin = Begin);
    const Bytes &ToByteArray() const { return mMemStream; }
    void Close() { *this = DataStream("", mBEMode); }
    void SetBigEndian(bool on) { mBEMode = on; } // spare
    bool IsBigEndian() const { return mBEMode; } // spare

private:
    void WriteInteger(uint64_t value, size_t width);
    uint64_t readInteger(size_t width);
    void writeText(std::string_view text, size_t countWidth);
    std::string readText(size_t count);

    Bytes mMemStream;
    size_t position = 0;
    bool mBEMode, isFixed = false;
};
} // namespace RAZid

/*
 * Packs a JSON tree into bytes and reads it back. Packer walks the tree, appending tags and data
 * to `out` while it gathers texts in a dictionary; Write then puts the dictionary in front.
 * Unpacker goes through the bytes once from front to back, dictionary first, cutting what it has
 * read from `rest`. The two mirror each other, so a change to a tag, a byte order or the order of
 * parts has to be made on both sides.
 */
#include "engine/text/utf8.h"
#include "net/json/simple_my_json.h"

#include <bit>
#include <cmath>
#include <stdexcept>

namespace WYKilnPlugin {
namespace {
using Dictionary = SimpleMyJsonBinary::Dictionary;

// The upper two bits of a tag are the kind; what the others mean depends on it.
constexpr uint32_t arrayTag = 0x00, objectTag = 0x40, numberTag = 0x80, stringTag = 0xC0;
// For arrays and objects: the count itself is in the low five bits, so an array of 3 starts with
// 0x23.
constexpr uint32_t shortBit = 0x20;
// For numbers: the low two bits hold the byte count less one. 300 is 81 2C 01, and -300 is 85 2C
// 01.
constexpr uint32_t floatBit = 0x20, boolBit = 0x10, nullOrTrueBit = 0x08, negativeBit = 0x04;
// For texts: the low four bits hold the length, either of the text itself or of its index in a
// dictionary.
constexpr uint32_t referenceBit = 0x20, publicBit = 0x10;

char MakeStringTag(bool inDict, bool isPubDict, size_t keylength)
{
    // The length must stay below 16, or it would run into publicBit. Texts written directly have
    // at most 3 bytes.
    return char(stringTag | inDict * referenceBit | isPubDict * publicBit | keylength);
}

// One to four bytes fit the two bits. Null and truths have no data, and the default leaves those
// bits 0.
char MakeNumberTag(uint32_t flags, size_t datalength = 1)
{
    return char(numberTag | flags | (datalength - 1));
}

void requireDepth(int depth)
{
    if (depth > deepestJson)
        throw std::runtime_error("nested too deeply");
}

// The low byte first, and no more of them than it takes.
std::string fewestBytes(size_t value, size_t atLeast = 1)
{
    std::string bytes;
    // At least one byte comes out even for 0. Floats ask for four, so that their upper zero bytes
    // are kept.
    for (; value > 0 || bytes.size() < atLeast; value >>= 8)
        bytes += char(value);
    return bytes;
}

// Here the high byte comes first, unlike in fewestBytes. The first byte shows the width: up to
// 0x7F one byte, up to 0x1EFF two, up to 0xEFFFF three. 300 is 81 2C, and 0x2000 is C0 20 00.
std::string WriteUIntSingle(size_t count)
{
    if (count > 0xEFFFF)
        throw std::runtime_error("too much for a dictionary");
    if (count > 0x1EFF)
        return {char(0xC0 + (count >> 16)), char(count >> 8), char(count)};
    return count > 0x7F ? std::string{char(0x80 + (count >> 8)), char(count)} : std::string(1, char(count));
}

// The number of texts, then each as its length in bytes and its content.
std::string WriteStrDict(const Dictionary &texts)
{
    std::string bytes = WriteUIntSingle(texts.size());
    for (const std::string &text : texts)
        bytes += WriteUIntSingle(text.size()) + text;
    return bytes;
}

struct Packer {
    Dictionary *pubdict;
    bool riseDictByKey, riseDictByString;
    Dictionary localdict{};
    std::string out{};

    void WriteStringDataDirect(const std::string &text)
    {
        out += MakeStringTag(false, false, text.size()) + text;
    }

    void WriteStringDataDict(bool isPublic, size_t index)
    {
        const std::string bytes = fewestBytes(index);
        out += MakeStringTag(true, isPublic, bytes.size()) + bytes;
    }

    void WriteIntData(int value)
    {
        // The sign goes into the tag and the magnitude into the bytes. The caller keeps to
        // INT32_MAX either way, so abs can't overflow.
        const std::string bytes = fewestBytes(size_t(std::abs(value)));
        out += MakeNumberTag(value < 0 ? negativeBit : 0, bytes.size()) + bytes;
    }

    void WriteFloatData(float value)
    {
        // The bits of the float as they are: 1.5 is A3 00 00 C0 3F.
        out += MakeNumberTag(floatBit, 4) + fewestBytes(std::bit_cast<uint32_t>(value), 4);
    }

    void WriteCountHead(uint32_t kind, size_t count)
    {
        // From 32 on the tag holds the width of the count and the bytes follow: an array of 40
        // starts with 00 28.
        if (count < 32) {
            out += char(kind | shortBit | count);
        } else {
            const std::string bytes = fewestBytes(count);
            out += char(kind | (bytes.size() - 1)) + bytes;
        }
    }

    void PackJsonString(const std::string &text, bool rises)
    {
        if (text.size() < 4 && countCodePoints(text) < 2) // one UTF-16 unit at most
            return WriteStringDataDirect(text);
        // With `rises`, a new text is added to the caller's public dictionary, which the reader
        // then needs in its grown form. Otherwise that one is used just for texts it already has,
        // and the rest go to the local one.
        const bool isPublic = pubdict && (rises || std::ranges::count(*pubdict, text));
        Dictionary &texts = isPublic ? *pubdict : localdict;
        // Equal texts share one entry, and repeats cost just a tag and an index. The order of
        // entries is part of the format, since the index is all that is written.
        const size_t index = size_t(std::ranges::find(texts, text) - texts.begin());
        if (index == texts.size())
            texts.push_back(text);
        WriteStringDataDict(isPublic, index);
    }

    void PackJsonNumber(const IJsonNode &node)
    {
        // Null and truths are sorted out first, because AsDouble throws for them. Past the limit a
        // number becomes a float, as 3000000000 does, and so does -2147483648, which a float holds
        // exactly.
        if (node.IsNull())
            out += MakeNumberTag(nullOrTrueBit);
        else if (node.IsBool())
            out += MakeNumberTag(boolBit | node.AsBool() * nullOrTrueBit);
        else if (std::abs(node.AsDouble()) <= INT32_MAX && node.AsString().find_first_of(".E") == out.npos)
            WriteIntData(int(std::round(node.AsDouble()))); // as its text reads: 2.9999999999999996 is "3"
        else
            WriteFloatData(float(node.AsDouble()));
    }

    void PackJsonArray(const JsonNodeArray &elements, int depth)
    {
        WriteCountHead(arrayTag, elements.size());
        for (const IJsonNode &element : elements)
            PackJson(element, depth + 1);
    }

    void PackJsonObject(const JsonNodeObject &entries, int depth)
    {
        WriteCountHead(objectTag, entries.size());
        // All keys come before the first value, and the values follow in the same order, which is
        // how the reader matches them.
        for (const JsonEntry &entry : entries)
            PackJsonString(entry.key, riseDictByKey);
        for (const JsonEntry &entry : entries)
            PackJson(entry.value, depth + 1);
    }

    void PackJson(const IJsonNode &node, int depth)
    {
        requireDepth(depth); // or it could not be read again
        switch (node.type()) {
        case jsontype::Value_String:
            return PackJsonString(node.AsString(), riseDictByString);
        case jsontype::Value_Number:
            return PackJsonNumber(node);
        case jsontype::Array:
            return PackJsonArray(node.AsList(), depth);
        case jsontype::Object:
            return PackJsonObject(node.asDict(), depth);
        }
    }
};

struct Unpacker {
    std::string_view rest;
    // Refers to the dictionary passed to Read, so an Unpacker must not outlive that call.
    const Dictionary &pubdict;
    Dictionary localdict{};

    std::string bytes(size_t count)
    {
        // Checked here because substr would throw out_of_range, which is no runtime_error.
        if (count > rest.size())
            throw std::runtime_error("reading past the end");
        // exchange moves `rest` past the piece and returns the old view, from which the piece is
        // copied.
        return std::string(std::exchange(rest, rest.substr(count)).substr(0, count));
    }

    // The low byte first. Of a wider number only 32 bits count.
    uint32_t word(size_t width, size_t widest = 4)
    {
        if (width > widest)
            throw std::runtime_error("a number is too wide");
        const std::string read = bytes(width);
        uint32_t value = 0;
        // Goes from the last byte back: 2C 01 gives 1, then 1 * 256 + 44 = 300. A width of 0 gives
        // 0.
        for (auto byte = read.rbegin(); byte != read.rend(); ++byte)
            value = value << 8 | uint8_t(*byte);
        return value;
    }

    uint32_t ReadIntSingle()
    {
        const uint32_t first = word(1);
        if (first >= 0xE0)
            throw std::runtime_error("a count is too large");
        // The two top bits tell how many bytes follow. For 81 2C the first byte leaves 1 and one
        // more follows: 1 * 256 + 44 = 300.
        uint32_t count = first < 0x80 ? first : first & 0x3F;
        for (int more = (first >= 0x80) + (first >= 0xC0); more > 0; --more)
            count = count << 8 | word(1);
        return count;
    }

    void ReadStrDict()
    {
        // Texts are added one by one with nothing reserved, so a count beyond the data ends in the
        // throw of bytes().
        for (uint32_t left = ReadIntSingle(); left > 0; --left)
            localdict.push_back(bytes(ReadIntSingle()));
    }

    // Up to 31 the count is in the tag itself; otherwise the low bits give a width, refused above
    // 8 bytes.
    uint32_t ReadCountHead(uint32_t tag) { return tag & shortBit ? tag & 31 : word((tag & 31) + 1, 8); }

    std::string ReadString(uint32_t tag)
    {
        if (!(tag & referenceBit))
            return bytes(tag & 15);
        const Dictionary &texts = tag & publicBit ? pubdict : localdict;
        const uint32_t index = word(tag & 15);
        // Also catches a public reference when Read was given no dictionary or a shorter one than
        // the writer had.
        if (index >= texts.size())
            throw std::runtime_error("no such entry of the dictionary");
        return texts[index];
    }

    IJsonNode UnPackJsonNumber(uint32_t tag)
    {
        // Tested before null, since both use nullOrTrueBit: 0x98 is true, 0x90 false and 0x88
        // null.
        if (tag & boolBit)
            return (tag & nullOrTrueBit) != 0;
        if (tag & nullOrTrueBit)
            return {};
        const uint32_t bits = word((tag & 3) + 1);
        return tag & floatBit ? double(std::bit_cast<float>(bits))
                              : int32_t(bits) * (tag & negativeBit ? -1.0 : 1.0);
    }

    IJsonNode UnPackJsonArray(uint32_t tag, int depth)
    {
        JsonNodeArray elements;
        for (uint32_t left = ReadCountHead(tag); left > 0; --left)
            elements.push_back(UnPackJson(depth + 1));
        return elements;
    }

    IJsonNode UnPackJsonObject(uint32_t tag, int depth)
    {
        std::vector<std::string> keys;
        for (uint32_t left = ReadCountHead(tag); left > 0; --left)
            keys.push_back(ReadString(word(1)));
        IJsonNode object = JsonNodeObject();
        for (const std::string &key : keys) {
            // SetDictValue alone would quietly replace the earlier value.
            if (object.HaveDictItem(key))
                throw std::runtime_error("a key comes twice");
            object.SetDictValue(key, UnPackJson(depth + 1));
        }
        return object;
    }

    IJsonNode UnPackJson(int depth)
    {
        // The same limit as in the Packer, and it keeps nested bytes from using up the stack.
        requireDepth(depth);
        switch (const uint32_t tag = word(1); tag & 0xC0) {
        case numberTag:
            return UnPackJsonNumber(tag);
        case stringTag:
            return ReadString(tag);
        case objectTag:
            return UnPackJsonObject(tag, depth);
        // Two bits allow four kinds, so what remains is arrayTag.
        default:
            return UnPackJsonArray(tag, depth);
        }
    }
};
} // namespace

std::string SimpleMyJsonBinary::Write(const IJsonNode &root, Dictionary *pubdict, bool riseDictByKey,
                                      bool riseDictByString)
{
    Packer packer{pubdict, riseDictByKey, riseDictByString};
    packer.PackJson(root, 0);
    // The local dictionary is complete only after the walk, so it is put in front here. The text
    // "ab" alone becomes 01 02 61 62 E1 00: one entry of two bytes, then a reference to entry 0.
    return WriteStrDict(packer.localdict) + packer.out;
}

IJsonNode SimpleMyJsonBinary::Read(std::string_view bytes, const Dictionary &pubdict)
{
    Unpacker unpacker{bytes, pubdict};
    // Must come first: it moves `rest` up to the tree and fills the entries that the tree refers
    // to. Bytes after the tree are ignored.
    unpacker.ReadStrDict();
    return unpacker.UnPackJson(0);
}
} // namespace WYKilnPlugin

#include "engine/text/utf8.h"
#include "net/json/simple_my_json.h"
#include "net/wire/data_stream.h"

#include <bit>
#include <nlohmann/json.hpp>

namespace WYKilnPlugin {
namespace {
using Dictionary = SimpleMyJsonBinary::Dictionary;
using RAZid::StreamError;

// The upper two bits of a tag are the kind; what the others mean depends on it.
constexpr uint32_t arrayTag = 0x00, objectTag = 0x40, numberTag = 0x80, stringTag = 0xC0;
constexpr uint32_t shortBit = 0x20, floatBit = 0x20, boolBit = 0x10, nullOrTrueBit = 0x08, negativeBit = 0x04,
                   referenceBit = 0x20, publicBit = 0x10;

struct Packer {
    Dictionary *pubdict;
    bool riseDictByKey, riseDictByString;
    Dictionary localdict{};
    std::string out{};

    // The tag grows by the count of the bytes that follow it.
    void word(uint32_t tag, uint32_t value, uint32_t width = 1)
    {
        while (width < 4 && value >> 8 * width)
            ++width;
        out += char(tag + width);
        for (uint32_t i = 0; i < width; ++i)
            out += char(value >> 8 * i);
    }

    void PackJsonString(const std::string &text, bool rises)
    {
        if (text.size() < 4 && countCodePoints(text) < 2) {
            out += char(stringTag + text.size()) + text;
            return;
        }
        const bool isPublic = pubdict && (rises || std::ranges::count(*pubdict, text));
        Dictionary &texts = isPublic ? *pubdict : localdict;
        const size_t index = size_t(std::ranges::find(texts, text) - texts.begin());
        if (index == texts.size())
            texts.push_back(text);
        word(stringTag | referenceBit | (isPublic ? publicBit : 0), uint32_t(index));
    }

    void PackJsonNumber(double value)
    {
        if (std::abs(value) > INT32_MAX ||
            SimpleMyJson::ConvertToString(value).find_first_of(".EN") != out.npos)
            word((numberTag | floatBit) - 1, std::bit_cast<uint32_t>(float(value)), 4);
        else
            word((numberTag | (value < 0 ? negativeBit : 0)) - 1, uint32_t(std::abs(value)));
    }

    void PackJson(const Json &node)
    {
        if (node.is_string())
            return PackJsonString(node.get<std::string>(), riseDictByString);
        if (node.is_number())
            return PackJsonNumber(node.get<double>());
        if (!node.is_structured()) {
            out += char(numberTag | (node.is_null() ? 0 : boolBit) |
                        (node.is_null() || node.get<bool>() ? nullOrTrueBit : 0));
            return;
        }
        const uint32_t kind = node.is_array() ? arrayTag : objectTag;
        if (node.size() < 32)
            out += char(kind | shortBit | node.size());
        else
            word(kind - 1, uint32_t(node.size()));
        for (auto entry = node.begin(); node.is_object() && entry != node.end(); ++entry)
            PackJsonString(entry.key(), riseDictByKey);
        for (const Json &element : node)
            PackJson(element);
    }
};

std::string WriteUIntSingle(size_t count)
{
    if (count > 0xEFFFF)
        throw StreamError("too much for a dictionary");
    if (count > 0x1EFF)
        return {char(0xC0 + (count >> 16)), char(count >> 8), char(count)};
    return count > 0x7F ? std::string{char(0x80 + (count >> 8)), char(count)} : std::string(1, char(count));
}

struct Unpacker {
    std::string_view rest;
    const Dictionary &pubdict;
    Dictionary localdict{};

    std::string bytes(size_t count)
    {
        if (count > rest.size())
            throw StreamError("reading past the end");
        return std::string(std::exchange(rest, rest.substr(count)).substr(0, count));
    }
    uint32_t word(size_t width)
    {
        if (width > 4)
            throw StreamError("a number is too wide");
        return RAZid::DataStream(bytes(width) + std::string(4, 0), false).ReadUInt32();
    }

    uint32_t ReadIntSingle()
    {
        const uint32_t first = word(1);
        if (first >= 0xE0)
            throw StreamError("a count is too large");
        uint32_t count = first < 0x80 ? first : first & 0x3F;
        for (int more = (first >= 0x80) + (first >= 0xC0); more > 0; --more)
            count = count << 8 | word(1);
        return count;
    }

    std::string ReadString(uint32_t tag)
    {
        if (!(tag & referenceBit))
            return bytes(tag & 15);
        const Dictionary &texts = tag & publicBit ? pubdict : localdict;
        const uint32_t index = word(tag & 15);
        if (index >= texts.size())
            throw StreamError("no such entry of the dictionary");
        return texts[index];
    }

    Json UnPackJsonNumber(uint32_t tag)
    {
        if (tag & (boolBit | nullOrTrueBit))
            return tag & boolBit ? Json(bool(tag & nullOrTrueBit)) : Json();
        const uint32_t bits = word((tag & 3) + 1);
        return tag & floatBit ? double(std::bit_cast<float>(bits))
                              : int32_t(bits) * (tag & negativeBit ? -1.0 : 1.0);
    }

    Json UnPackJson(int depth)
    {
        const uint32_t tag = word(1), kind = tag & 0xC0;
        if (kind == stringTag || kind == numberTag)
            return kind == stringTag ? Json(ReadString(tag)) : UnPackJsonNumber(tag);
        if (depth > deepestJson)
            throw StreamError("nested too deeply");
        Json node = kind == arrayTag ? Json::array() : Json::object();
        for (uint32_t left = tag & shortBit ? tag & 31 : word((tag & 31) + 1); left > 0; --left)
            if (kind == arrayTag)
                node.push_back(UnPackJson(depth + 1));
            else if (!node.emplace(ReadString(word(1)), nullptr).second)
                throw StreamError("a key comes twice");
        if (kind == objectTag)
            for (Json &value : node)
                value = UnPackJson(depth + 1);
        return node;
    }
};
} // namespace

std::string SimpleMyJsonBinary::Write(const Json &root, Dictionary *pubdict, bool riseDictByKey,
                                      bool riseDictByString)
{
    Packer packer{pubdict, riseDictByKey, riseDictByString};
    packer.PackJson(root);
    std::string bytes = WriteUIntSingle(packer.localdict.size());
    for (const std::string &text : packer.localdict)
        bytes += WriteUIntSingle(text.size()) + text;
    return bytes + packer.out;
}

Json SimpleMyJsonBinary::Read(std::string_view bytes, const Dictionary &pubdict)
{
    Unpacker unpacker{bytes, pubdict};
    for (uint32_t left = unpacker.ReadIntSingle(); left > 0; --left)
        unpacker.localdict.push_back(unpacker.bytes(unpacker.ReadIntSingle()));
    return unpacker.UnPackJson(0);
}
} // namespace WYKilnPlugin

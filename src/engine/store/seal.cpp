#include "engine/store/seal.h"

#include <charconv>
#include <fmt/format.h>
#include <lzma.h>
#include <pugixml.hpp>

static constexpr std::string_view generationMark = " generation=\"", checksumMark = " checksum=\"";
static constexpr size_t checksumDigits = 16;

// Where the value of an attribute begins.
static std::optional<size_t> valueAfter(std::string_view mark, std::string_view xml)
{
    const size_t at = xml.find(mark);
    return at != xml.npos && xml.size() - at >= mark.size() + checksumDigits ? std::optional(at + mark.size())
                                                                             : std::nullopt;
}

// Of everything but the digits themselves.
static std::string checksumAround(size_t digits, std::string_view xml)
{
    uint64_t sum = 0;
    for (const std::string_view part : {xml.substr(0, digits), xml.substr(digits + checksumDigits)})
        sum = lzma_crc64(reinterpret_cast<const uint8_t *>(part.data()), part.size(), sum);
    return fmt::format("{:016x}", sum);
}

std::string openSeal(uint64_t generation)
{
    return fmt::format("{}{}\"{}{:016x}\"", generationMark, generation, checksumMark, 0);
}

void closeSeal(std::string &xml)
{
    if (const auto digits = valueAfter(checksumMark, xml))
        xml.replace(*digits, checksumDigits, checksumAround(*digits, xml));
}

std::optional<uint64_t> generationOf(std::string_view xml)
{
    const auto number = valueAfter(generationMark, xml), digits = valueAfter(checksumMark, xml);
    if (!number && !digits) {
        pugi::xml_document document;
        return document.load_buffer(xml.data(), xml.size()) ? std::optional(uint64_t(0)) : std::nullopt;
    }
    if (!number || !digits || xml.substr(*digits, checksumDigits) != checksumAround(*digits, xml))
        return {};
    uint64_t generation = 0;
    std::from_chars(xml.data() + *number, xml.data() + xml.size(), generation);
    return generation;
}

#include "data/tables/table_file.h"
#include "data/tables/encryption_tool.h"
#include "engine/text/encodings.h"
#include <stdexcept>

using namespace std::literals;

// Before the text: the stream's header (root object 1, version 1.0), then the start of text object 1. Its
// length follows in groups of seven bits, the lowest first; a set eighth bit announces another group.
static constexpr std::string_view start = "\0\1\0\0\0\xff\xff\xff\xff\1\0\0\0\0\0\0\0\6\1\0\0\0"sv;
static constexpr std::string_view end = "\x0b"sv;

std::string packTable(std::string_view xml)
{
    const std::string text = EncryptionTool::Encrypt(xml, EncryptionTool::tableKey);
    std::string file(start);
    size_t length = text.size();
    for (; length > 127; length >>= 7)
        file += char(128 | (length & 127));
    file += char(length);
    file += text;
    file += end;
    return file;
}

std::string unpackTable(std::string file)
{
    if (!file.starts_with(start))
        throw std::runtime_error("not a table file");
    size_t at = start.size(), length = 0;
    for (int shift = 0;; shift += 7) {
        if (at == file.size() || shift > 28)
            throw std::runtime_error("cut off");
        const size_t group = static_cast<unsigned char>(file[at++]);
        length |= (group & 127) << shift;
        if (group < 128)
            break;
    }
    if (file.size() - at < length + end.size())
        throw std::runtime_error("cut off");
    file.resize(at + length);
    file.erase(0, at);
    auto bytes = fromBase64(std::move(file));
    if (!bytes)
        throw std::runtime_error("not Base64");
    return EncryptionTool::decipher(std::move(*bytes));
}

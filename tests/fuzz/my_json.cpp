#include "net/json/simple_my_json.h"

using namespace WYKilnPlugin;

// Both forms are read or refused. What was read is packed, and packs the same once it was read back.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t *data, size_t size)
{
    const std::string_view bytes(reinterpret_cast<const char *>(data), size);
    for (const bool asText : {true, false}) {
        IJsonNode tree;
        try {
            tree =
                asText ? SimpleMyJson::Parse(bytes).value_or(IJsonNode()) : SimpleMyJsonBinary::Read(bytes);
            tree.Get(bytes.substr(size / 2));
        } catch (const std::runtime_error &) {
        }
        tree.ConvertToStringWithFormat(0);
        const auto readBack = [](const IJsonNode &node) {
            return SimpleMyJsonBinary::Read(SimpleMyJsonBinary::Write(node));
        };
        const IJsonNode narrowed = readBack(tree);
        if (readBack(narrowed).ConvertToString() != narrowed.ConvertToString())
            __builtin_trap();
    }
    return 0;
}

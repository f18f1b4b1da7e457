// Trees of the framework's own JSON, from texts and to and from bytes.
#pragma once
#include "net/json/json_node.h"

#include <optional>

namespace WYKilnPlugin {
constexpr int deepestJson = 100;

struct SimpleMyJson {
    // Forgives missing ends and separators. None for blanks alone. What makes no sense is a runtime_error
    // that quotes the whole text: keep it out of the log when that may hold a secret.
    static std::optional<IJsonNode> Parse(std::string_view json);
};

// A dictionary of the longer texts, then the tree with a tag byte before each node. Texts of `pubdict`, which
// writer and reader must share, are not stored at all. Numbers other than 32-bit integers are narrowed to
// floats. Both throw a runtime_error at what they can't handle.
struct SimpleMyJsonBinary {
    using Dictionary = std::vector<std::string>;
    static std::string Write(const IJsonNode &root, Dictionary *pubdict = nullptr, bool riseDictByKey = false,
                             bool riseDictByString = false);
    static IJsonNode Read(std::string_view bytes, const Dictionary &pubdict = {});
};
} // namespace WYKilnPlugin

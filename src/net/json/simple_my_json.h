// The framework's own ways to read and write a JSON tree. All numbers of such a tree are doubles.
#pragma once
#include "sdk/common/lenient_json.h"

#include <optional>
#include <vector>

namespace WYKilnPlugin {
constexpr int deepestJson = 100;

struct SimpleMyJson {
    // Forgives missing ends and separators. None for blanks alone; what makes no sense is a runtime_error.
    static std::optional<Json> Parse(std::string_view json);
    static const Json *Get(const Json &node, std::string_view path); // list[0].id, list[0]["id"]

    // With `spacesub`, an element a line.
    static std::string ConvertToString(const Json &node, std::optional<size_t> spacesub = {});
    static std::string ConvertToStringPhp(const Json &node, std::optional<size_t> spacesub = {});
};

// A dictionary of the longer texts, then the tree with a tag byte before each node. Texts of `pubdict`, which
// writer and reader must share, are not stored at all. Both throw a runtime_error at what they can't handle.
struct SimpleMyJsonBinary {
    using Dictionary = std::vector<std::string>;
    static std::string Write(const Json &root, Dictionary *pubdict = nullptr, bool riseDictByKey = false,
                             bool riseDictByString = false);
    static Json Read(std::string_view bytes, const Dictionary &pubdict = {});
};
} // namespace WYKilnPlugin

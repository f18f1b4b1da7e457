// The framework's own JSON tree, in which the account centre keeps its list.
#pragma once
#include <string>
#include <string_view>
#include <variant>
#include <vector>

namespace WYKilnPlugin {
class IJsonNode;
struct JsonEntry;

enum class jsontype { Value_Number, Value_String, Array, Object };

// Also true, false and null.
struct JsonNodeValueNumber {
    double value = 0;
    bool isBool = false, isNull = false;

    void SetNull() { *this = {0, false, true}; }
    void SetBool(bool truth) { *this = {double(truth), true, false}; }
};
using JsonNodeValueString = std::string;
using JsonNodeArray = std::vector<IJsonNode>;
using JsonNodeObject = std::vector<JsonEntry>; // in the order in which the keys came

// A node owns its children. Asked for what its kind does not have, it throws a runtime_error and stays as it
// was.
class IJsonNode {
public:
    IJsonNode(); // null
    IJsonNode(double number);
    IJsonNode(int number);
    IJsonNode(bool truth);
    IJsonNode(const char *text);
    IJsonNode(JsonNodeValueString text);
    IJsonNode(JsonNodeArray elements);
    IJsonNode(JsonNodeObject entries);

    jsontype type() const { return jsontype(content.index()); }

    // Numbers and texts
    bool IsNull() const;
    bool IsBool() const;
    double AsDouble() const;
    int AsInt() const; // also of a text
    bool AsBool() const;
    std::string AsString() const;   // also of a number
    void SetValue(IJsonNode value); // spare: of the same kind

    // Arrays
    const JsonNodeArray &AsList() const;
    size_t GetListCount() const;
    const IJsonNode &GetArrayItem(size_t index) const; // spare
    void AddArrayValue(IJsonNode value);               // spare
    void SetArrayValue(size_t index, IJsonNode value); // spare

    // Objects
    const JsonNodeObject &asDict() const;
    bool HaveDictItem(std::string_view key) const;
    const IJsonNode &GetDictItem(std::string_view key) const;
    void SetDictValue(std::string key, IJsonNode value); // a key that is there keeps its place

    // By a path such as list[0].id or list[0]["id"]. None, or the default, when it leads nowhere.
    const IJsonNode *Get(std::string_view path) const;
    template<class M> M Get(std::string_view path, M defaultV) const
    {
        const IJsonNode *found = Get(path);
        if (!found)
            return defaultV;
        if constexpr (std::is_same_v<M, bool>)
            return found->AsBool();
        else if constexpr (std::is_same_v<M, int>)
            return found->AsInt();
        else if constexpr (std::is_same_v<M, double>)
            return found->AsDouble();
        else
            return found->AsString();
    }

    // The forms with a format have an element a line, indented by `spacesub`.
    std::string ToString() const; // a text without its quotes
    std::string ConvertToString() const;
    std::string ConvertToStringPhp() const;                          // spare
    std::string ConvertToStringWithFormat(size_t spacesub) const;    // spare
    std::string ConvertToStringPhpWithFormat(size_t spacesub) const; // spare

private:
    std::variant<JsonNodeValueNumber, JsonNodeValueString, JsonNodeArray, JsonNodeObject> content;
};

struct JsonEntry {
    std::string key;
    IJsonNode value;
};
} // namespace WYKilnPlugin

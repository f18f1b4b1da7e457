/*
 * Holds a JSON value as one of four kinds in a variant and gives checked access to it. The
 * accessors go through asKind, which throws before anything is changed when the kind is wrong.
 * Path lookup walks down one level per call, using ScanObj to cut the path, and printing walks the
 * tree the same way to build its text. Pointers and references handed out point into the tree, so
 * they last until the vector that holds them changes.
 */
#include "net/json/json_node.h"
#include "engine/text/numbers.h"
#include "net/json/json_cursor.h"

#include <cmath>
#include <fmt/format.h>
#include <stdexcept>

namespace WYKilnPlugin {
// A template over the content, so that const and changing methods share one check and get a const
// or a mutable reference to match.
template<class Kind, class Content> static auto &asKind(Content &content)
{
    if (!std::holds_alternative<Kind>(content))
        throw std::runtime_error("not implemented for this kind of node");
    return std::get<Kind>(content);
}

IJsonNode::IJsonNode()
{
    // The variant starts as its first alternative, the number 0; the flag turns that into null.
    std::get<JsonNodeValueNumber>(content).SetNull();
}
IJsonNode::IJsonNode(double number) : content(JsonNodeValueNumber{number}) {}
IJsonNode::IJsonNode(int number) : IJsonNode(double(number)) {}
IJsonNode::IJsonNode(bool truth)
{
    std::get<JsonNodeValueNumber>(content).SetBool(truth);
}
// Without this overload a literal would become a bool, since C++ prefers that pointer conversion
// to building a std::string.
IJsonNode::IJsonNode(const char *text) : content(JsonNodeValueString(text)) {}
IJsonNode::IJsonNode(JsonNodeValueString text) : content(std::move(text)) {}
IJsonNode::IJsonNode(JsonNodeArray elements) : content(std::move(elements)) {}
IJsonNode::IJsonNode(JsonNodeObject entries) : content(std::move(entries)) {}

// --- Numbers and texts

bool IJsonNode::IsNull() const
{
    return type() == jsontype::Value_Number && asKind<JsonNodeValueNumber>(content).isNull;
}

bool IJsonNode::IsBool() const
{
    return type() == jsontype::Value_Number && asKind<JsonNodeValueNumber>(content).isBool;
}

// Keeps numbers, truths and null apart although they share a struct: AsDouble of true throws, and
// so does AsBool of 1. Null fails for both.
static double valueOfSort(const JsonNodeValueNumber &number, bool isBool)
{
    if (number.isNull || number.isBool != isBool)
        throw std::runtime_error("Value type 不同");
    return number.value;
}

double IJsonNode::AsDouble() const
{
    return valueOfSort(asKind<JsonNodeValueNumber>(content), false);
}

bool IJsonNode::AsBool() const
{
    return valueOfSort(asKind<JsonNodeValueNumber>(content), true) != 0;
}

int IJsonNode::AsInt() const
{
    if (type() == jsontype::Value_String) {
        // A text that is no integer falls through to the throw at the end.
        if (const auto read = toInt(AsString()))
            return *read;
    } else if (const double whole = std::trunc(AsDouble()); whole >= INT32_MIN && whole <= INT32_MAX) {
        // Cut towards zero: 2.9 gives 2 and -2.9 gives -2. The range is checked before the cast,
        // which is undefined for a double that doesn't fit; a NaN fails the comparisons too.
        return int(whole);
    }
    throw std::runtime_error(AsString() + " can't parse to int!");
}

std::string IJsonNode::AsString() const
{
    if (type() == jsontype::Value_String)
        return asKind<JsonNodeValueString>(content);
    if (IsBool())
        return AsBool() ? "true" : "false";
    // Fifteen significant digits hide rounding noise, so 0.1 + 0.2 reads "0.3". From 1E+15 on the
    // form has an exponent. An array or object throws in AsDouble.
    return IsNull() ? "null" : fmt::format("{:.15G}", AsDouble() + 0.0); // the sum makes 0 of -0
}

void IJsonNode::SetValue(IJsonNode value)
{
    // The new value picks the kind and this node must already have it, so a text can't become a
    // number. A number can become true or null, as these are one kind.
    if (value.type() == jsontype::Value_String)
        asKind<JsonNodeValueString>(content) = value.AsString();
    else
        asKind<JsonNodeValueNumber>(content) = asKind<JsonNodeValueNumber>(value.content);
}

// --- Arrays

const JsonNodeArray &IJsonNode::AsList() const
{
    return asKind<JsonNodeArray>(content);
}

size_t IJsonNode::GetListCount() const
{
    return AsList().size();
}

template<class List> static auto &elementOf(List &list, size_t index)
{
    // The index must exist already: SetArrayValue replaces an element and doesn't lengthen the
    // array.
    if (index >= list.size())
        throw std::runtime_error("the array has no such element");
    return list[index];
}

const IJsonNode &IJsonNode::GetArrayItem(size_t index) const
{
    return elementOf(AsList(), index);
}

void IJsonNode::AddArrayValue(IJsonNode value)
{
    asKind<JsonNodeArray>(content).push_back(std::move(value));
}

void IJsonNode::SetArrayValue(size_t index, IJsonNode value)
{
    elementOf(asKind<JsonNodeArray>(content), index) = std::move(value);
}

// --- Objects; they are small, so keys are searched one by one

template<class Entries> static auto *valueUnder(Entries &entries, std::string_view key)
{
    // The pointer leads into the vector of entries, and a key added later may move them.
    const auto found = std::ranges::find(entries, key, &JsonEntry::key);
    return found == entries.end() ? nullptr : &found->value;
}

const JsonNodeObject &IJsonNode::asDict() const
{
    return asKind<JsonNodeObject>(content);
}

bool IJsonNode::HaveDictItem(std::string_view key) const
{
    return valueUnder(asDict(), key);
}

const IJsonNode &IJsonNode::GetDictItem(std::string_view key) const
{
    if (const IJsonNode *value = valueUnder(asDict(), key))
        return *value;
    throw std::runtime_error("the object has no such key");
}

void IJsonNode::SetDictValue(std::string key, IJsonNode value)
{
    JsonNodeObject &entries = asKind<JsonNodeObject>(content);
    if (IJsonNode *known = valueUnder(entries, key))
        *known = std::move(value);
    else
        entries.push_back({std::move(key), std::move(value)});
}

// --- Paths

// id, "id", [id] or ["id"]
static std::optional<std::string_view> GetFirstKey(ScanObj &path)
{
    // Drops the dot that the step before left behind, as in ".id" after "list[0]".
    path.skip(". ");
    if (path.rest.empty())
        return {};
    const bool isBracketed = path.take('[');
    path.skip("[");
    const bool isQuoted = path.take('"');
    // Quotes let a key hold dots and brackets: ["a.b"].c gives a.b and leaves .c, while a bare
    // list[0] stops at the bracket and leaves [0].
    const std::string_view key = path.upTo(isQuoted ? "\"" : isBracketed ? "]" : "[.");
    path.take('"');
    if (isBracketed) {
        path.upTo("]");
        path.skip("]");
    }
    return key;
}

// Takes one step and hands the rest of the path to the child. For list[0].id the object takes
// "list", the array takes 0 from "[0]", the element takes "id", and the empty path then returns
// the node reached. A number or text with path left leads nowhere.
const IJsonNode *IJsonNode::Get(std::string_view path) const
{
    if (path.empty())
        return this;
    ScanObj scan{path};
    const IJsonNode *child = nullptr;
    if (type() == jsontype::Object) {
        if (const auto key = GetFirstKey(scan))
            child = valueUnder(asDict(), *key);
    } else if (scan.upTo("["); type() == jsontype::Array && scan.take('[')) {
        // A negative index becomes a huge size_t and so fails the count below. An index that is no
        // integer throws in AsInt instead of giving none.
        const size_t index = size_t(IJsonNode(std::string(scan.upTo("]"))).AsInt());
        scan.take(']');
        child = index < GetListCount() ? &AsList()[index] : nullptr;
    }
    return child ? child->Get(scan.rest) : nullptr;
}

// --- Printed

static std::string inQuotes(const std::string &text)
{
    std::string quoted = "\"";
    for (const char character : text) {
        // A bare quote would end the text early for a reader, and a bare backslash would swallow
        // the next character.
        if (character == '"' || character == '\\')
            quoted += '\\';
        quoted += character;
    }
    return quoted + '"';
}

// Without an indent all comes on one line. With one, each level adds four spaces, and the closing
// bracket stands as deep as the elements: [1] at indent 2 has its 1 and its "]" both after two
// spaces.
static std::string printed(const IJsonNode &node, bool asPhp, std::optional<size_t> indent)
{
    if (node.type() == jsontype::Value_Number)
        return node.AsString();
    if (node.type() == jsontype::Value_String)
        return inQuotes(node.AsString());

    const std::string newLine = indent ? '\n' + std::string(*indent, ' ') : "";
    std::string inside;
    const auto add = [&](const std::string &label, const IJsonNode &child) {
        // A printed child has at least one character, so an empty `inside` means the first child,
        // which needs no comma.
        inside += (inside.empty() ? "" : ",") + newLine + label;
        inside += printed(child, asPhp, indent ? std::optional(*indent + 4) : std::nullopt);
    };
    const bool isArray = node.type() == jsontype::Array;
    if (isArray)
        for (const IJsonNode &element : node.AsList())
            add("", element);
    else
        for (const auto &[key, value] : node.asDict())
            add('"' + key + (asPhp ? "\"=>" : "\":"), value);
    inside += newLine;
    // PHP uses Array(...) for both kinds; an object differs by its "key"=> labels.
    return asPhp ? "Array(" + inside + ')' : isArray ? '[' + inside + ']' : '{' + inside + '}';
}

std::string IJsonNode::ToString() const
{
    // Just a text at the root loses its quotes; one inside an array or object keeps them.
    return type() == jsontype::Value_String ? AsString() : ConvertToString();
}

std::string IJsonNode::ConvertToString() const
{
    return printed(*this, false, {});
}

std::string IJsonNode::ConvertToStringPhp() const
{
    return printed(*this, true, {});
}

std::string IJsonNode::ConvertToStringWithFormat(size_t spacesub) const
{
    return printed(*this, false, spacesub);
}

std::string IJsonNode::ConvertToStringPhpWithFormat(size_t spacesub) const
{
    return printed(*this, true, spacesub);
}
} // namespace WYKilnPlugin

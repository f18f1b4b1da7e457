/*
 * Turns fields into text and back, and builds the tables that list them. A table pairs a name, cut
 * from the text of the FIELDS list, with an offset and a type; value types then call the
 * parseField and formatField overloads further down. Those parseField overloads change the value
 * only once the whole text has fitted, and formatField appends to `out` without clearing it.
 */
#include "engine/core/fields.h"
#include "engine/core/color_names.h"
#include <algorithm>
#include <charconv>
#include <stdexcept>

// --- What only some kinds can do

static std::logic_error wrongKind(const FieldType &type)
{
    return std::logic_error("a field of type " + std::string(type.name) + " is of another kind");
}
// These answer for kinds that lack the operation, so a caller looks at `kind` before it calls.
AnyRef &FieldType::reference(void *) const
{
    throw wrongKind(*this);
}
const FieldType &FieldType::element() const
{
    throw wrongKind(*this);
}
size_t FieldType::size(const void *) const
{
    throw wrongKind(*this);
}
void FieldType::resize(void *, size_t) const
{
    throw wrongKind(*this);
}
void *FieldType::at(void *, size_t) const
{
    throw wrongKind(*this);
}
const FieldTable &FieldType::fields(const void *) const
{
    throw wrongKind(*this);
}

void ReferenceType::copy(void *to, const void *from) const
{
    *static_cast<AnyRef *>(to) = *static_cast<const AnyRef *>(from);
}

bool ListType::parse(void *field, std::string_view text) const
{
    if (text.ends_with(',')) // no element follows
        text.remove_suffix(1);
    size_t count = 0;
    bool allFit = true;
    resize(field, text.empty() ? 0 : size_t(std::count(text.begin(), text.end(), ',')) + 1);
    while (!text.empty() && count < size(field)) {
        const size_t comma = std::min(text.find(','), text.size());
        // &= rather than &&: the elements behind a bad one are still read.
        allFit &= of.parse(at(field, count++), text.substr(0, comma));
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
    // Text is left over when a fixed array is too short: three elements given "1,2,3,4" stop
    // before the 4. Given "1,2", the third keeps its value and the text fits.
    return allFit && text.empty();
}

void ListType::format(const void *field, std::string &out) const
{
    for (size_t i = 0; i < size(field); ++i) {
        if (i)
            out += ',';
        of.format(at(const_cast<void *>(field), i), out);
    }
}

// --- Tables

void FieldTable::add(std::string_view &names, size_t offset, const FieldType &type)
{
    // Each call cuts one name off the front, so the calls must come in the order of the list. From
    // "speed, health_" the first takes "speed", the second " health_", which becomes "health". The
    // views point into the macro's string literal, which outlives the table.
    const size_t comma = std::min(names.find(','), names.size());
    std::string_view name = names.substr(0, comma);
    names.remove_prefix(std::min(comma + 1, names.size()));
    name.remove_prefix(std::min(name.find_first_not_of(" \n\\"), name.size()));
    // A private member ends with an underscore, its field does not.
    all.push_back({name.substr(0, name.find_last_not_of(" \n_") + 1), offset, &type});
}

const Field *FieldTable::find(std::string_view name) const
{
    for (const Field &field : all)
        if (field.name == name)
            return &field;
    return nullptr;
}

// --- Values

static std::string_view trimmed(std::string_view text)
{
    // from_chars takes neither leading spaces nor a plus.
    while (!text.empty() && (text.front() == ' ' || text.front() == '+'))
        text.remove_prefix(1);
    while (text.ends_with(' '))
        text.remove_suffix(1);
    return text;
}

template<class Number> static bool parseNumber(std::string_view text, Number &value)
{
    text = trimmed(text);
    Number read{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    // The whole text must be used up: "12px" fails at the p, and so does "1.5" at the point when
    // an int is read.
    if (error != std::errc() || end != text.data() + text.size())
        return false;
    value = read;
    return true;
}

bool parseField(std::string_view text, int &value)
{
    return parseNumber(text, value);
}
bool parseField(std::string_view text, int64_t &value)
{
    return parseNumber(text, value);
}
bool parseField(std::string_view text, float &value)
{
    return parseNumber(text, value);
}
bool parseField(std::string_view text, double &value)
{
    return parseNumber(text, value);
}

bool parseField(std::string_view text, bool &value)
{
    // 1 for a word that means true; otherwise 0, which stays for "false" and gives way to a number
    // that is read. So "2" is true.
    int number = text == "true" || text == "True";
    if (!number && text != "false" && text != "False" && !parseNumber(text, number))
        return false;
    value = number != 0;
    return true;
}

bool parseField(std::string_view text, std::string &value)
{
    value = text;
    return true;
}

template<size_t count> static bool parseNumbers(std::string_view text, float *const (&values)[count])
{
    float read[count];
    for (size_t i = 0; i < count; ++i) {
        const size_t comma = std::min(text.find(','), text.size());
        // A comma must follow each number but the last: for two values, "1" fails at the first
        // number and "1,2,3" at the second.
        if (!parseNumber(text.substr(0, comma), read[i]) || (i + 1 < count) != (comma < text.size()))
            return false;
        text.remove_prefix(std::min(comma + 1, text.size()));
    }
    for (size_t i = 0; i < count; ++i)
        *values[i] = read[i];
    return true;
}

bool parseField(std::string_view text, Vec2 &value)
{
    return parseNumbers(text, {&value.x, &value.y});
}

bool parseField(std::string_view text, Vec3 &value)
{
    if (std::count(text.begin(), text.end(), ',') == 1) // on the canvas z is 0
        return parseNumbers(text, {&value.x, &value.y});
    return parseNumbers(text, {&value.x, &value.y, &value.z});
}

bool parseField(std::string_view text, Rect &value)
{
    return parseNumbers(text, {&value.x, &value.y, &value.w, &value.h});
}

bool parseField(std::string_view text, Color &value)
{
    for (const ColorName &named : ColorName::all)
        if (named.name == text)
            return value = named.color, true;
    uint32_t bits = 0;
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#' ||
        std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16).ptr !=
            text.data() + text.size())
        return false;
    // "#33E79080" gives the bits 0x33E79080: shifted by 8 they are the colour 0x33E790, and the
    // low 8 are the alpha 0x80.
    value = text.size() == 7 ? Color::hex(bits) : Color::hex(bits >> 8, uint8_t(bits));
    return true;
}

template<class Number> static void formatNumber(Number value, std::string &out)
{
    char text[400]; // the longest double in full
    std::to_chars_result end;
    // Without a precision, to_chars writes the fewest digits that read back as the same number.
    if constexpr (std::is_floating_point_v<Number>)
        end = std::to_chars(text, text + sizeof text, value, std::chars_format::fixed);
    else
        end = std::to_chars(text, text + sizeof text, value);
    out.append(text, end.ptr);
}

void formatField(int64_t value, std::string &out)
{
    formatNumber(value, out);
}
// An overload of its own, because 0.1f widened to a double would be written as
// 0.10000000149011612.
void formatField(float value, std::string &out)
{
    formatNumber(value, out);
}
void formatField(double value, std::string &out)
{
    formatNumber(value, out);
}
void formatField(const std::string &value, std::string &out)
{
    out += value;
}

void formatField(const Vec2 &value, std::string &out)
{
    formatField(value.x, out);
    out += ',';
    formatField(value.y, out);
}

void formatField(const Vec3 &value, std::string &out)
{
    formatField(Vec2(value), out);
    out += ',';
    formatField(value.z, out);
}

void formatField(const Rect &value, std::string &out)
{
    formatField(Vec2(value.x, value.y), out);
    out += ',';
    formatField(Vec2(value.w, value.h), out);
}

void formatField(const Color &value, std::string &out)
{
    out += '#';
    // Two digits a part, the high four bits first: 231 becomes "E7". Alpha is written even when
    // opaque, which makes the nine characters that parseField takes.
    for (const uint8_t part : {value.r, value.g, value.b, value.a}) {
        out += "0123456789ABCDEF"[part >> 4];
        out += "0123456789ABCDEF"[part & 15];
    }
}

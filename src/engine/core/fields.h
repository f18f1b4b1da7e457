#pragma once
#include "engine/core/ref.h"
#include <array>
#include <string>
#include <string_view>
#include <vector>

struct Color;
struct Rect;
struct Vec2;
struct Vec3;

// What can be done with a field whose C++ type only its own class knows. One object for each type serves all
// classes, so that listing fields costs a class next to nothing.
class FieldType {
public:
    enum Kind { Value, Reference, List, Record };
    const Kind kind;
    const std::string_view name; // "int", "Text" for a Ref<Text>, the element's for a list

    virtual bool parse(void *field,
                       std::string_view text) const = 0; // false: the text does not fit, nothing changed
    virtual void format(const void *field, std::string &out) const = 0;
    virtual void copy(void *to, const void *from) const = 0;
    // Of a reference
    virtual AnyRef &reference(void *field) const;
    // Of a list. An array has a size of its own, which resize() leaves.
    virtual const FieldType &element() const;
    virtual size_t size(const void *field) const;
    virtual void resize(void *field, size_t size) const;
    virtual void *at(void *field, size_t index) const;
    virtual void separate(void *) const {} // gives a copy what it still shares with its pattern
    // Of a record
    virtual const class FieldTable &fields(const void *field) const;

protected:
    constexpr FieldType(Kind kind, std::string_view name) : kind(kind), name(name) {}
    ~FieldType() = default;
};

struct Field {
    std::string_view name;
    size_t offset;
    const FieldType *type;

    void *in(void *owner) const { return static_cast<char *>(owner) + offset; }
    const void *in(const void *owner) const { return static_cast<const char *>(owner) + offset; }
};

template<class T> const FieldType &fieldType();

// The fields of one class in the order in which it lists them.
class FieldTable {
public:
    FieldTable() = default;
    template<class... Fields> FieldTable(std::string_view names, const void *owner, const Fields &...fields)
    {
        all.reserve(sizeof...(fields));
        (add(names, reinterpret_cast<const char *>(&fields) - static_cast<const char *>(owner),
             fieldType<Fields>()),
         ...);
    }
    auto begin() const { return all.begin(); }
    auto end() const { return all.end(); }
    size_t size() const { return all.size(); }
    const Field &operator[](size_t i) const { return all[i]; }
    const Field *find(std::string_view name) const; // none when the class lists no such field

private:
    void add(std::string_view &names, size_t offset, const FieldType &type);
    std::vector<Field> all;
};

// Lists the fields of a class once; tables, saves, templates and tests all read this list.
#define FIELDS(...) FIELD_LIST(fields, __VA_ARGS__)
// The same in a component from which others derive that have fields of their own.
#define COMMON_FIELDS(...) FIELD_LIST(commonFields, __VA_ARGS__)
#define FIELD_LIST(list, ...)                                                                                \
    const FieldTable &list() const                                                                           \
    {                                                                                                        \
        static const FieldTable table(#__VA_ARGS__, this, __VA_ARGS__);                                      \
        return table;                                                                                        \
    }

template<class Row> const FieldTable &fieldsOf()
{
    static const FieldTable &table = Row().fields();
    return table;
}

// A type of its own becomes a field's type by these two functions beside it.
bool parseField(std::string_view text, int &value);
bool parseField(std::string_view text, int64_t &value);
bool parseField(std::string_view text, float &value);
bool parseField(std::string_view text, double &value);
bool parseField(std::string_view text, bool &value); // true, false, or a number
bool parseField(std::string_view text, std::string &value);
bool parseField(std::string_view text, Vec2 &value); // "1,2"
bool parseField(std::string_view text, Vec3 &value);
bool parseField(std::string_view text, Rect &value);  // "x,y,width,height"
bool parseField(std::string_view text, Color &value); // "#33E790", "#33E79080"
void formatField(int64_t value, std::string &out);
void formatField(double value, std::string &out);
void formatField(float value, std::string &out);
void formatField(const std::string &value, std::string &out);
void formatField(const Vec2 &value, std::string &out);
void formatField(const Vec3 &value, std::string &out);
void formatField(const Rect &value, std::string &out);
void formatField(const Color &value, std::string &out);
inline void formatField(int value, std::string &out)
{
    formatField(int64_t(value), out);
}
inline void formatField(bool value, std::string &out)
{
    out += value ? "true" : "false";
}

// "Text" for the type Text, also while it is only declared; without namespaces.
template<class T> constexpr std::string_view typeName()
{
    std::string_view text = __PRETTY_FUNCTION__; // "... [with T = space::Text; ...]"
    text.remove_prefix(text.find("T = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    const size_t space = text.substr(0, text.find('<')).rfind("::");
    return space == text.npos ? text : text.substr(space + 2);
}

#include "engine/core/field_types.h"

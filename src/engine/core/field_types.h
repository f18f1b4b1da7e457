/*
 * Does the work on a field whose C++ type the caller does not know: reads, writes and copies it
 * through a void pointer. fieldType() sorts a type into its kind while compiling and hands out one
 * static object for it, whose address a Field keeps. Values go on to the parseField and
 * formatField overloads, lists work through the type of their element, and records hand out a
 * table by which the caller reaches the fields inside.
 */
#pragma once
// The kinds of field types; part of fields.h.

// An enumerator is read as a number, unless its type has functions of its own.
template<class T> constexpr bool isNumbered = std::is_enum_v<T> && !requires(std::string_view text, T &value)
{
    // An unscoped enumerator converts to int but does not bind to the int & of that overload, so
    // only a function for T itself counts.
    parseField(text, value);
};

template<class T> class ValueType final : public FieldType {
public:
    constexpr ValueType() : FieldType(Value, typeName<T>()) {}
    bool parse(void *field, std::string_view text) const override
    {
        if constexpr (isNumbered<T>) {
            int number = 0;
            // Read into an int first, so that a bad text leaves the field alone.
            if (!parseField(text, number))
                return false;
            *static_cast<T *>(field) = T(number);
            return true;
        } else {
            return parseField(text, *static_cast<T *>(field));
        }
    }
    void format(const void *field, std::string &out) const override
    {
        if constexpr (isNumbered<T>)
            formatField(int(*static_cast<const T *>(field)), out);
        else
            formatField(*static_cast<const T *>(field), out);
    }
    void copy(void *to, const void *from) const override
    {
        *static_cast<T *>(to) = *static_cast<const T *>(from);
    }
};

class ReferenceType final : public FieldType {
public:
    constexpr ReferenceType(std::string_view target) : FieldType(Reference, target) {}
    bool parse(void *, std::string_view) const override { return false; } // a path: templates wire it
    void format(const void *, std::string &) const override {}
    void copy(void *to, const void *from) const override;
    // Reaches a Ref<T> without knowing T, so the AnyRef must lie at the very start of it.
    AnyRef &reference(void *field) const override { return *static_cast<AnyRef *>(field); }
};

class ListType : public FieldType {
public:
    bool parse(void *field, std::string_view text) const override; // elements between commas
    void format(const void *field, std::string &out) const override;
    const FieldType &element() const override { return of; }

protected:
    // Keeps only a reference to the element's type, which must live as long; those from
    // fieldType() last for the whole run.
    constexpr ListType(const FieldType &of) : FieldType(List, of.name), of(of) {}
    const FieldType &of;
};

template<class Array> class ArrayType final : public ListType {
public:
    using Element = typename Array::value_type;
    ArrayType() : ListType(fieldType<Element>()) {}
    size_t size(const void *field) const override { return static_cast<const Array *>(field)->size(); }
    void resize(void *field, size_t size) const override
    {
        if constexpr (requires(Array & a) { a.resize(size); })
            static_cast<Array *>(field)->resize(size);
    }
    // The address holds until the list is next resized. A std::vector<bool> has no addressable
    // elements and does not compile here.
    void *at(void *field, size_t index) const override { return &(*static_cast<Array *>(field))[index]; }
    void copy(void *to, const void *from) const override
    {
        *static_cast<Array *>(to) = *static_cast<const Array *>(from);
    }
};

template<class T> class RecordType final : public FieldType {
public:
    constexpr RecordType() : FieldType(Record, typeName<T>()) {}
    bool parse(void *, std::string_view) const override { return false; }
    void format(const void *, std::string &) const override {}
    void copy(void *to, const void *from) const override
    {
        *static_cast<T *>(to) = *static_cast<const T *>(from);
    }
    const FieldTable &fields(const void *field) const override
    {
        // Offsets in this table count from the record, not from the object around it.
        return static_cast<const T *>(field)->fields();
    }
};

// A record that several may hold: a list of one or none. Every copy of a component gets records of its own.
template<class T> class SharedType final : public ListType {
public:
    SharedType() : ListType(fieldType<T>()) {}
    size_t size(const void *field) const override { return record(field) != nullptr; }
    void resize(void *field, size_t size) const override
    {
        // A record that is there already stays, with its values; any size above 0 means one.
        if (!size)
            record(field) = nullptr;
        else if (!record(field))
            record(field) = std::make_shared<T>();
    }
    void *at(void *field, size_t) const override { return record(field).get(); }
    void copy(void *to, const void *from) const override { record(to) = record(from); }
    void separate(void *field) const override
    {
        // copy() leaves both fields with one record; this gives the field its own. Shared records
        // further inside stay shared until they are separated in turn.
        if (record(field))
            record(field) = std::make_shared<T>(*record(field));
    }

private:
    static std::shared_ptr<T> &record(void *field) { return *static_cast<std::shared_ptr<T> *>(field); }
    static const std::shared_ptr<T> &record(const void *field)
    {
        return *static_cast<const std::shared_ptr<T> *>(field);
    }
};

template<class T> constexpr bool isReference = false;
template<class T> constexpr bool isReference<Ref<T>> = true;
template<class T> struct ReferenceTarget;
template<class T> struct ReferenceTarget<Ref<T>> {
    static constexpr std::string_view name = typeName<T>();
};

template<class T> const FieldType &fieldType()
{
    // The order counts: a class with fields() is a record even if it also has [] and size().
    // use_count() tells a shared_ptr from other types with ->. A std::string has [] and size()
    // too, but is a value.
    if constexpr (isReference<T>) {
        static const ReferenceType type(ReferenceTarget<T>::name);
        return type;
    } else if constexpr (requires(const T &t) { t->fields(), t.use_count(); }) {
        static const SharedType<typename T::element_type> type;
        return type;
    } else if constexpr (requires(const T &t) { t.fields(); }) {
        static const RecordType<T> type;
        return type;
    } else if constexpr (!std::is_same_v<T, std::string> && requires(T & t) { t[0], t.size(); }) {
        static const ArrayType<T> type;
        return type;
    } else {
        static const ValueType<T> type;
        return type;
    }
}

#include "engine/core/template_reader.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/resources.h"
#include <algorithm>
#include <map>
#include <pugixml.hpp>
#include <set>

namespace {

struct Wire {
    Component *component;
    const FieldType *type;
    void *field;
    std::string_view path;
    pugi::xml_node node;
};

// A record that names an operation of its target.
struct AskedCall {
    const Field *target, *operation;
    void *record;
    pugi::xml_node node;
};

class Reader {
public:
    Reader(const std::string &file, const std::string &text) : file(file), text(text) {}
    Object *read();

private:
    void gap(pugi::xml_node where, std::string what);
    template<class T> void set(T &value, pugi::xml_node node, const char *name)
    {
        const pugi::xml_attribute given = node.attribute(name);
        if (given && !parseField(given.value(), value))
            gap(node, "\"" + std::string(given.value()) + "\" is no " + name);
    }
    size_t line(ptrdiff_t offset) const
    {
        return 1 + size_t(std::count(text.begin(), text.begin() + offset, '\n'));
    }
    Object *readObject(pugi::xml_node node, Object *parent);
    void readObjectAttributes(pugi::xml_node node, Object &object);
    void readComponent(pugi::xml_node node, Object &object);
    void readFields(pugi::xml_node node, Component &component, const std::vector<const FieldTable *> &tables,
                    void *owner);
    void readField(pugi::xml_node node, std::string_view text, Component &component, const FieldType &type,
                   void *field);
    void wire(const Wire &wire);
    void check(const AskedCall &call);
    void completePlain();

    const std::string &file, &text;
    Object *outermost = nullptr;
    Object &inherit(const Object &pattern, Object *parent);
    Object *inheritedChild(const Object *parent, const std::string &name) const;
    std::set<const Object *> inherited; // from inner templates
    std::vector<Wire> wires;            // once all objects are there
    std::vector<AskedCall> calls;
    std::vector<Component *> components;
    std::string gaps;
};

void Reader::gap(pugi::xml_node where, std::string what)
{
    gaps += "\n    " + file + ":" + std::to_string(line(where.offset_debug())) + ": " + what;
}

Object *Reader::read()
{
    pugi::xml_document document;
    const auto result = document.load_buffer(text.data(), text.size());
    if (!result) {
        Log::error(file + ":" + std::to_string(line(std::min(result.offset, ptrdiff_t(text.size())))) + ": " +
                   result.description());
        return nullptr;
    }
    readObject(document.document_element(), nullptr);
    for (const Wire &each : wires)
        wire(each);
    for (const AskedCall &each : calls)
        check(each);
    if (Resources::completePlain)
        for (Component *component : components)
            Resources::completePlain(*component);
    if (!gaps.empty())
        Log::error("a template has gaps:" + gaps);
    return outermost;
}

Object *Reader::readObject(pugi::xml_node node, Object *parent)
{
    const char *inner = node.attribute("template").value();
    const std::string name = node.attribute("name").value();
    Object *object = inheritedChild(parent, name);
    if (*inner) {
        if (const Object *pattern = Resources::pattern(inner))
            object = &inherit(*pattern, parent);
        else
            gap(node, "no template " + std::string(inner));
    }
    if (!object)
        object = &Object::makePattern(name, parent);
    if (!outermost)
        outermost = object;
    readObjectAttributes(node, *object);
    for (const pugi::xml_node child : node.children()) {
        if (child.type() != pugi::node_element)
            continue;
        if (std::string_view(child.name()) == "object")
            readObject(child, object);
        else
            readComponent(child, *object);
    }
    return object;
}

// What came with an inner template is changed, not doubled.
Object *Reader::inheritedChild(const Object *parent, const std::string &name) const
{
    if (parent)
        for (Object *child : parent->children())
            if (child->name() == name && inherited.contains(child))
                return child;
    return nullptr;
}

Object &Reader::inherit(const Object &pattern, Object *parent)
{
    Object &copy = pattern.copyPattern(parent);
    const std::function<void(const Object &)> note = [&](const Object &object) {
        inherited.insert(&object);
        for (const Object *child : object.children())
            note(*child);
    };
    note(copy);
    return copy;
}

void Reader::readObjectAttributes(pugi::xml_node node, Object &object)
{
    static constexpr std::string_view known[] = {"name",   "template", "tag",      "layer",
                                                 "active", "position", "rotation", "scale"};
    for (const auto attribute : node.attributes())
        if (std::find(std::begin(known), std::end(known), attribute.name()) == std::end(known))
            gap(node, "an object has no " + std::string(attribute.name()));
    if (const auto name = node.attribute("name"))
        object.setName(name.value());
    set(object.tag, node, "tag");
    set(object.layer, node, "layer");
    bool active = object.isActive();
    set(active, node, "active");
    object.setActive(active);
    Place place = object.local();
    set(place.position, node, "position");
    set(place.scale, node, "scale");
    if (node.attribute("rotation")) {
        Vec3 degrees;
        set(degrees, node, "rotation");
        place.rotation = Quat::euler(degrees);
    }
    object.setLocal(place);
}

void Reader::readComponent(pugi::xml_node node, Object &object)
{
    const ClassInfo *info = ClassInfo::find(node.name());
    if (!info || !info->make)
        return gap(node, "no component " + std::string(node.name()));
    Component *component = nullptr;
    // One that came with an inner template is changed, not doubled, also when it is of a class derived from
    // this one.
    if (const auto all = object.allComponents(); !all.empty())
        for (Component *each : all)
            if (info->is(*each) && std::find(components.begin(), components.end(), each) == components.end())
                component = each;
    if (!component)
        component = &object.add(*info);
    components.push_back(component);
    bool enabled = component->enabled();
    set(enabled, node, "enabled");
    component->setEnabled(enabled);
    readFields(node, *component, {&component->commonFields(), &component->fields()}, component);
}

// For all elements of a list at once, since references inside are wired later and may not move until then.
// Tells where the first one goes.
static size_t makeRoom(const FieldType &list, void *field, pugi::xml_node first)
{
    const size_t size = list.size(field);
    const auto all = first.parent().children(first.name());
    list.resize(field, size + size_t(std::distance(all.begin(), all.end())));
    return list.size(field) == size ? 0 : size; // an array has its room already
}

// Each node adds one element to its list; none when there is no room for it.
static void *nextElement(const FieldType &list, void *field, pugi::xml_node node,
                         std::map<const void *, size_t> &places)
{
    const auto [place, isFirst] = places.try_emplace(field);
    if (isFirst)
        place->second = makeRoom(list, field, node);
    return place->second == list.size(field) ? nullptr : list.at(field, place->second++);
}

void Reader::readFields(pugi::xml_node node, Component &component,
                        const std::vector<const FieldTable *> &tables, void *owner)
{
    const auto find = [&](std::string_view name) -> const Field * {
        for (const FieldTable *table : tables)
            if (const Field *field = table->find(name))
                return field;
        return nullptr;
    };
    if (const Field *target = find("target"), *operation = find("operation"); target && operation)
        calls.push_back({target, operation, owner, node});
    for (const auto attribute : node.attributes()) {
        if (const Field *field = find(attribute.name()))
            readField(node, attribute.value(), component, *field->type, field->in(owner));
        else if (std::string_view(attribute.name()) != "enabled")
            gap(node, std::string(node.name()) + " has no field " + attribute.name());
    }
    std::map<const void *, size_t> places; // of the next elements, by list
    for (const pugi::xml_node child : node.children()) {
        const Field *field = find(child.name());
        if (!field) {
            gap(child, std::string(node.name()) + " has no field " + child.name());
            continue;
        }
        const FieldType *type = field->type;
        void *record = field->in(owner);
        if (type->kind == FieldType::List) {
            record = nextElement(*type, record, child, places);
            type = &type->element();
        }
        if (!record) {
            gap(child, std::string(node.name()) + " has no room for another " + child.name());
            continue;
        }
        if (type->kind == FieldType::List && type->element().kind == FieldType::Record) { // a shared one
            type->resize(record, 1);
            record = type->at(record, 0);
            type = &type->element();
        }
        if (type->kind == FieldType::Record)
            readFields(child, component, {&type->fields(record)}, record);
        else
            readField(child, child.text().get(), component, *type, record);
    }
}

void Reader::readField(pugi::xml_node node, std::string_view text, Component &component,
                       const FieldType &type, void *field)
{
    if (type.kind == FieldType::Reference) {
        wires.push_back({&component, &type, field, text, node});
    } else if (type.kind == FieldType::List && type.element().kind == FieldType::Reference) {
        type.resize(field, size_t(std::count(text.begin(), text.end(), ',')) + !text.empty());
        for (size_t i = 0; !text.empty(); ++i) {
            if (i == type.size(field)) // an array
                return gap(node, "no room for" + std::string(text));
            const size_t comma = std::min(text.find(','), text.size());
            readField(node, text.substr(0, comma), component, type.element(), type.at(field, i));
            text.remove_prefix(std::min(comma + 1, text.size()));
        }
    } else if (!type.parse(field, text)) {
        gap(node, "\"" + std::string(text) + "\" is no " + std::string(type.name));
    }
}

void Reader::wire(const Wire &wire)
{
    std::string_view path = wire.path;
    while (path.starts_with(' '))
        path.remove_prefix(1);
    while (path.ends_with(' '))
        path.remove_suffix(1);
    if (path.empty())
        return;
    const Object *object = &wire.component->object();
    if (path.starts_with('@')) {
        object = Resources::pattern(std::string(path.substr(1)));
        path = {};
    } else if (path.starts_with('/')) {
        object = outermost;
        path.remove_prefix(1);
    }
    if (!path.empty() && path != ".")
        object = object->find(path);
    if (!object)
        return gap(wire.node, "no object " + std::string(wire.path));
    if (wire.type->name == "Object") {
        wire.type->reference(wire.field) = AnyRef(object);
        return;
    }
    const ClassInfo *wanted = ClassInfo::find(wire.type->name);
    for (Component *component : object->allComponents())
        if (wanted && wanted->is(*component)) {
            wire.type->reference(wire.field) = AnyRef(component);
            return;
        }
    gap(wire.node, std::string(wire.path) + " has no " + std::string(wire.type->name));
}

void Reader::check(const AskedCall &call)
{
    const Referable *target = call.target->type->reference(call.target->in(call.record)).target();
    if (!target) // a gap already
        return;
    std::string name;
    call.operation->type->format(call.operation->in(call.record), name);
    const auto all = static_cast<const Object *>(target)->allComponents();
    if (std::none_of(all.begin(), all.end(),
                     [&](const Component *component) { return component->findOperation(name); }))
        gap(call.node, static_cast<const Object *>(target)->path() + " has no operation " + name);
}

} // namespace

Object *readTemplate(const std::string &file, const std::string &text)
{
    return Reader(file, text).read();
}

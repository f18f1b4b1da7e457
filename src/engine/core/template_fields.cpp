/*
 * Fills the fields of components from XML nodes, guided by tables that give the name and type of a
 * field. A record begins with its base template, then takes the node's attributes and last its
 * child elements, so what comes later overrides the earlier or adds to it. Values are parsed and
 * references are wired by path; bindByName() then fills references that are still empty from
 * objects called like the field. What doesn't fit becomes a gap with its file and line, and
 * report() gives them in one message.
 */
#include "engine/core/template_fields.h"
#include "engine/core/mistakes.h"
#include "engine/core/resources.h"
#include <algorithm>

// --- Files

size_t TemplateFiles::File::line(ptrdiff_t offset) const
{
    return 1 + size_t(std::count(text.begin(), text.begin() + std::min(offset, std::ssize(text)), '\n'));
}

pugi::xml_node TemplateFiles::open(const std::string &name, std::string text)
{
    // The document has to stay in the list: the nodes handed out only point into it, and gap()
    // needs it to find their file again.
    File &file = files.emplace_back();
    file.name = name;
    file.text = std::move(text);
    const auto result = file.document.load_buffer(file.text.data(), file.text.size());
    if (result)
        return file.document.document_element();
    Mistakes::report(name + ":" + std::to_string(file.line(result.offset)) + ": " + result.description());
    return {};
}

void TemplateFiles::gap(pugi::xml_node where, const std::string &what)
{
    // A node's root is its document, which tells the file that it came from.
    for (const File &file : files)
        if (file.document == where.root())
            gaps.insert({{file.name, file.line(where.offset_debug())}, what});
}

void TemplateFiles::report()
{
    std::string all;
    for (const auto &[place, what] : gaps)
        all += "\n    " + place.first + ":" + std::to_string(place.second) + ": " + what;
    if (!all.empty())
        Mistakes::report("a template has gaps:" + all);
}

// --- Names and paths

// Takes the text up to the separator away, and gives it without the spaces around it.
static std::string_view cutAt(std::string_view &text, char separator)
{
    // From "a , b" cut at ',' comes "a", and " b" is left. Without a separator the whole text is
    // taken and nothing is left, which ends the callers' loops. A piece of mere spaces comes out
    // empty: npos + 1 wraps to 0.
    const size_t end = std::min(text.find(separator), text.size());
    std::string_view piece = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    piece.remove_prefix(std::min(piece.find_first_not_of(' '), piece.size()));
    return piece.substr(0, piece.find_last_not_of(' ') + 1);
}

static std::vector<Object *> allBelow(const Object &above) // the nearest first
{
    std::vector<Object *> all = above.children();
    // The list serves as its own queue: children are added at the end while it is walked, so one
    // level is through before the next begins.
    for (size_t i = 0; i < all.size(); ++i)
        all.insert(all.end(), all[i]->children().begin(), all[i]->children().end());
    return all;
}

template<class Wanted> static Object *nearestBelow(const Object &above, Wanted isWanted)
{
    std::vector<Object *> open = above.children();
    for (size_t i = 0; i < open.size(); ++i) {
        if (isWanted(*open[i]))
            return open[i];
        open.insert(open.end(), open[i]->children().begin(), open[i]->children().end());
    }
    return nullptr;
}

// For "panel/title" the nearest "panel" is taken, then the nearest "title" at any depth below it.
// If that panel has no title, the result is none; a second panel isn't tried.
Object *findNearest(const Object &above, std::string_view path)
{
    const std::string_view name = cutAt(path, '/');
    Object *found = nearestBelow(above, [&](const Object &object) { return object.name() == name; });
    return found && !path.empty() ? findNearest(*found, path) : found;
}

// The object itself, or its component of the class that the reference wants.
static const Referable *targetIn(const Object &object, const FieldType &reference)
{
    if (reference.name == "Object")
        return &object;
    const Component *found = nullptr;
    // The first component that fits is kept, and later ones don't replace it. A class name that
    // isn't known gives none.
    if (const ClassInfo *wanted = ClassInfo::find(reference.name))
        object.eachComponent(
            [&](const Component &each) { found = !found && wanted->is(each) ? &each : found; });
    return found;
}

// --- Records

const Field *TemplateFields::Record::find(std::string_view name) const
{
    // The tables are asked in order, so a common field comes before a component's own field of the
    // same name.
    for (const FieldTable *table : tables)
        if (const Field *field = table->find(name))
            return field;
    return nullptr;
}

void TemplateFields::read(pugi::xml_node node, Component &component)
{
    readRecord(node, {component, {&component.commonFields(), &component.fields()}, &component}, 0);
}

bool TemplateFields::set(pugi::xml_node node, Component &component, std::string_view name,
                         std::string_view value)
{
    const Field *field =
        Record{component, {&component.commonFields(), &component.fields()}, &component}.find(name);
    // The result only says whether there is such a field. A value that can't be read still gives
    // true, and leaves a gap.
    if (field)
        readField(node, value, component, *field->type, field->in(&component));
    return field;
}

void TemplateFields::readRecord(pugi::xml_node node, const Record &record, int depth)
{
    // Words with a meaning of their own, which are no gap when the record has no such field. A
    // field of that name goes first, for the record is asked before this list.
    static constexpr std::string_view ownWords[] = {"enabled", "template", "as", "replace", "at"};
    readBase(node, record, depth);
    for (const auto attribute : node.attributes()) {
        if (const Field *field = record.find(attribute.name()))
            readField(node, attribute.value(), record.component, *field->type, field->in(record.owner));
        else if (std::ranges::count(ownWords, attribute.name()) == 0)
            files.gap(node, std::string(node.name()) + " has no field " + attribute.name());
    }
    // Counts the elements by name, each name from 0, so that two arrays in one record fill
    // independently of each other.
    std::map<std::string_view, size_t> nextPlaces;
    for (const pugi::xml_node child : node.children())
        readElement(child, record, nextPlaces[child.name()], depth);
    // A record with both fields is taken for a call. It is checked last, when its attributes and
    // elements have been read.
    if (record.find("target") && record.find("operation"))
        checkCall(node, record);
}

// A file of an object, or of several records, lends its element of the same name, or the one that the heir
// asks for.
static pugi::xml_node baseIn(pugi::xml_node root, pugi::xml_node heir)
{
    // With as="Big" the child "Big" of the file's root is lent, otherwise the child named like the
    // heir. If there is none, or the root is of another kind, the root itself is the base.
    const std::string_view kind = root.name();
    const pugi::xml_node wanted = root.child(heir.attribute("as").as_string(heir.name()));
    return (kind == "object" || kind == "records") && wanted ? wanted : root;
}

// What the record begins as, less the lists that it replaces.
void TemplateFields::readBase(pugi::xml_node node, const Record &record, int depth)
{
    constexpr int deepest = 8; // so that a circle ends
    if (const std::string path = node.attribute("template").value();
        !path.empty() && !record.find("template")) {
        // Depth counts the bases that lead here, also through nested elements: eight may follow
        // one another, and a ninth is reported as a gap. The base goes through readRecord() like
        // the heir, so it may have a base of its own.
        if (depth == deepest || !Resources::has(path))
            files.gap(node, "no template " + path);
        else
            readRecord(baseIn(files.open(path, Resources::text(path).value_or("")), node), record, depth + 1);
    }
    // Must come between the base and the node's own elements: replace="rows, columns" empties what
    // the base put into both lists, and the elements read afterwards start them anew. Without it
    // they would be added behind those of the base.
    for (std::string_view names = record.find("replace") ? "" : node.attribute("replace").value();
         !names.empty();) {
        const std::string_view name = cutAt(names, ',');
        if (const Field *list = record.find(name); list && list->type->kind == FieldType::List)
            list->type->resize(list->in(record.owner), 0);
        else
            files.gap(node, std::string(node.name()) + " has no list " + std::string(name));
    }
}

// A new element, or the one that the node names. An array has its room already, and is filled from its start.
static void *elementFor(pugi::xml_node node, const FieldType &list, void *field, size_t &nextPlace)
{
    // A list of 2 grows to 3, and the new element is at 2. An array of 4 stays at 4 when resized,
    // so nextPlace gives 0, 1, 2 and 3; the fifth element finds no room and gives none. With
    // at="1" the second element is taken and nothing grows.
    size_t place = list.size(field);
    if (const auto at = node.attribute("at")) {
        place = at.as_uint();
    } else {
        list.resize(field, place + 1);
        if (list.size(field) == place)
            place = nextPlace;
        ++nextPlace;
    }
    return place < list.size(field) ? list.at(field, place) : nullptr;
}

void TemplateFields::readElement(pugi::xml_node node, const Record &record, size_t &nextPlace, int depth)
{
    const std::string above = node.parent().name();
    const Field *field = record.find(node.name());
    if (!field)
        return files.gap(node, above + " has no field " + node.name());
    const FieldType *type = field->type;
    void *value = field->in(record.owner);
    if (type->kind == FieldType::List) {
        value = elementFor(node, *type, value, nextPlace);
        type = &type->element();
    }
    if (!value)
        return files.gap(node, above + " has no room for another " + node.name());
    // The list is brought to one element, and that element is then read like a plain record.
    if (type->kind == FieldType::List && type->element().kind == FieldType::Record) { // a shared one
        type->resize(value, 1);
        value = type->at(value, 0);
        type = &type->element();
    }
    // A record reads the node's attributes and elements, anything else only its text. The
    // component is passed on, since paths inside the record still start from its object.
    if (type->kind == FieldType::Record)
        readRecord(node, {record.component, {&type->fields(value)}, value}, depth);
    else
        readField(node, node.text().get(), record.component, *type, value);
}

void TemplateFields::readField(pugi::xml_node node, std::string_view text, Component &component,
                               const FieldType &type, void *field)
{
    const bool isList = type.kind == FieldType::List;
    // No '\0' is expected in the text, so this cut only takes the spaces around the path away.
    if (type.kind == FieldType::Reference) {
        wire(node, cutAt(text, '\0'), component.object(), type, field);
    } else if (isList && type.name == "Call") {
        readCalls(node, text, component, type, field);
    } else if (isList && type.element().kind == FieldType::Reference) {
        // One more than the commas: "a, b" makes 2 places, and an empty text makes none. An array
        // keeps its size, so the loop has to ask for room before it wires a path.
        type.resize(field, size_t(std::count(text.begin(), text.end(), ',')) + !text.empty());
        for (size_t i = 0; !text.empty(); ++i) {
            if (i == type.size(field)) // an array
                return files.gap(node, "no room for" + std::string(text));
            wire(node, cutAt(text, ','), component.object(), type.element(), type.at(field, i));
        }
    } else if (!type.parse(field, text)) {
        files.gap(node, "\"" + std::string(text) + "\" is no " + std::string(type.name));
    }
}

// --- Calls

// "Choose 2; Close"
void TemplateFields::readCalls(pugi::xml_node node, std::string_view text, Component &component,
                               const FieldType &list, void *field)
{
    // Calls given as text replace those that a base has put there; they aren't added to them.
    list.resize(field, 0);
    for (size_t i = 0; !text.empty(); ++i) {
        list.resize(field, i + 1);
        // Made anew on each turn, because growing the list may move its elements. For "Choose 2;
        // Close" the first call gets operation "Choose" and argument "2", the second "Close" and
        // an empty argument.
        const Record call{component, {&list.element().fields(list.at(field, i))}, list.at(field, i)};
        std::string_view words = cutAt(text, ';');
        const Field *operation = call.find("operation"), *argument = call.find("argument");
        operation->type->parse(operation->in(call.owner), cutAt(words, ' '));
        argument->type->parse(argument->in(call.owner), words);
        checkCall(node, call);
    }
}

static bool hasOperation(const Object &object, const std::string &name)
{
    return std::ranges::any_of(object.allComponents(),
                               [&](const Component *component) { return component->findOperation(name); });
}

void TemplateFields::checkCall(pugi::xml_node node, const Record &call)
{
    const Field *target = call.find("target"), *operation = call.find("operation");
    // A record may have fields of these names and be no call; only a target that refers to an
    // Object makes it one.
    if (target->type->kind != FieldType::Reference || target->type->name != "Object")
        return;
    std::string name;
    operation->type->format(operation->in(call.owner), name);
    // A call with a target is checked against that object alone, not against its parents.
    if (const auto *named =
            static_cast<const Object *>(target->type->reference(target->in(call.owner)).target())) {
        if (!hasOperation(*named, name))
            files.gap(node, named->path() + " has no operation " + name);
        return;
    }
    // A part leaves it to the window that it will lie in.
    if (node.attribute("target") ||
        std::ranges::none_of(outermost->allComponents(), &Component::wantsWholeTemplate))
        return;
    // Without a target the operation is looked for from the component's own object upwards, and
    // the first object that has it is enough.
    for (const Object *object = &call.component.object(); object; object = object->parent())
        if (hasOperation(*object, name))
            return;
    files.gap(node, "nothing above has the operation " + name);
}

// --- References

void TemplateFields::wire(pugi::xml_node node, std::string_view path, const Object &from,
                          const FieldType &type, void *field)
{
    // An empty path leaves the field as it is, so a reference from the base stays.
    if (path.empty())
        return;
    const std::string given(path);
    const Object *object = &from;
    if (path.starts_with('@')) {
        // "@path" refers to a template itself. A reference doesn't hold its target alive, so the
        // template is kept for the run; otherwise unloadUnused() could drop it and the reference
        // would read as none.
        object = Resources::keep(given.substr(1));
        path = {};
    } else if (path.starts_with('/')) {
        // "/panel" is looked for below the outermost object, and "/" alone is that object itself.
        // Other paths start below the component's own object, and "." means that object.
        object = outermost;
        path.remove_prefix(1);
    }
    if (!path.empty() && path != ".")
        object = findNearest(*object, path);
    if (!object)
        return files.gap(node, "no object " + given);
    if (const Referable *target = targetIn(*object, type))
        type.reference(field) = AnyRef(target);
    else
        files.gap(node, given + " has no " + std::string(type.name));
}

// Belongs after the reading: references that are already set are left alone, so a path that was
// written wins over a name.
void TemplateFields::bindByName(Component &component)
{
    for (const FieldTable *table : {&component.commonFields(), &component.fields()})
        bind(*table, &component, component.object(), true);
}

// A component's own fields pass over the insides of parts, whose names are none of its business.
void TemplateFields::bind(const FieldTable &table, void *owner, const Object &above, bool isOwn)
{
    std::vector<Object *> below; // gathered for the first field that refers to something
    for (const Field &field : table) {
        const FieldType &type = *field.type;
        // Plain values, lists of them and calls can't be found by name. A record is let through,
        // as there may be references inside it.
        if ((type.kind == FieldType::List ? type.element() : type).kind == FieldType::Value ||
            type.name == "Call")
            continue;
        if (below.empty())
            below = allBelow(above);
        // The nearest object called like the field is taken. If there is none, the field stays as
        // it is, and no gap is noted.
        const auto named = std::ranges::find_if(below, [&](const Object *object) {
            return object->name() == field.name && (!isOwn || written.contains(object));
        });
        if (named != below.end())
            bindTo(**named, type, field.in(owner));
    }
}

void TemplateFields::bindTo(const Object &object, const FieldType &type, void *field)
{
    // The object stands for the record, whose fields are then looked for below it by their own
    // names, including objects inside parts.
    if (type.kind == FieldType::Record)
        return bind(type.fields(field), field, object, false);
    if (type.kind == FieldType::List) {
        // Only an empty list is sized by the object's children; one that was filled keeps its
        // size. The smaller count limits the loop: an array of 4 with 3 children binds 3 and
        // leaves the last alone.
        if (type.size(field) == 0)
            type.resize(field, object.children().size());
        for (size_t i = 0; i < std::min(type.size(field), object.children().size()); ++i)
            bindTo(*object.children()[i], type.element(), type.at(field, i));
        return;
    }
    if (type.kind != FieldType::Reference || type.reference(field).target())
        return;
    // The named object may lack the wanted component. A field "label" that wants a text then takes
    // the nearest one below the object "label".
    const auto fits = [&](const Object &each) { return targetIn(each, type) != nullptr; };
    if (const Object *found = fits(object) ? &object : nearestBelow(object, fits))
        type.reference(field) = AnyRef(targetIn(*found, type));
}

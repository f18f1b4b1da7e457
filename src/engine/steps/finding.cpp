/*
 * Turns a written place into the object or the field value that it names, looking everything up
 * afresh on each call. contentAt cuts the place in two: the names before the point are sought
 * among the shown objects, and the names after it lead from field to field, each starting from
 * what the last one gave. A reference met on the way is followed at once, so a path may pass from
 * one object's field to another object. A name that leads nowhere throws StepFailed, which isShown
 * turns into false.
 */
#include "engine/steps/finding.h"
#include "engine/core/scene.h"
#include "engine/steps/steps.h"
#include "engine/text/delimited.h"
#include "engine/ui/text.h"

// The size is checked before each name at every depth, so the list ends at most one name past the
// limit.
static void addNames(const Object &above, std::string &names)
{
    constexpr size_t enough = 3000; // a fight has thousands
    for (const Object *child : above.children())
        if (child->isShown() && names.size() < enough) {
            names += ' ' + child->name();
            addNames(*child, names);
        }
}

// Parents come before what lies below them, and siblings in their order; the number in "Cell[2]"
// counts in this order. A hidden object also hides all below it, while a match is still searched
// for more of the same name.
static void addCalled(const Object &above, const std::string &name, std::vector<Object *> &found)
{
    for (Object *child : above.children())
        if (child->isShown()) {
            if (child->name() == name)
                found.push_back(child);
            addCalled(*child, name, found);
        }
}

static Object &findBelow(const std::vector<const Object *> &roots, const std::string &written)
{
    const size_t bracket = written.ends_with(']') ? written.rfind('[') : written.npos;
    // For "Cell[2]" the bracket is at 4, so one character is taken from 5 on: index 2, the third.
    // What is no number becomes -1 and finds nothing.
    const int index = bracket == written.npos
                          ? 0
                          : toInt(written.substr(bracket + 1, written.size() - bracket - 2)).value_or(-1);
    std::vector<Object *> found;
    for (const Object *root : roots)
        addCalled(*root, written.substr(0, bracket), found);
    if (index >= 0 && index < std::ssize(found))
        return *found[size_t(index)];

    throw StepFailed("no " + written + " is shown", [roots] {
        std::string names = " among";
        for (const Object *root : roots)
            addNames(*root, names);
        return names;
    });
}

// Only the first name is sought from both tops, each later one below the object just found. There
// is no going back: "Window/Button" fails if the first Window has no Button, even when a second
// has one.
static Object &findShown(const std::string &path)
{
    Object *found = nullptr;
    for (const std::string &name : split(path, "/"))
        found = found ? &findBelow({found}, name) : &findBelow({&Scene::top(), &Scene::keptTop()}, name);
    return *found;
}

static std::string textsOf(const Object &object)
{
    std::vector<std::string> texts;
    for (const Text *text : object.getAllBelow<Text>())
        texts.push_back(text->text());
    return join(texts, " ");
}

// An object, or what one of its fields holds; neither for a reference to nothing.
namespace {
struct Found {
    const Object *object = nullptr;
    const void *value = nullptr;
    const FieldType *type = nullptr;
};
} // namespace

static Found contentOf(const void *value, const FieldType &type)
{
    // A reference gives its target, or the object of a target that is a component. One to nothing
    // leaves all three members null, which read tells as "none".
    if (type.kind != FieldType::Reference)
        return {nullptr, value, &type};
    const Referable *target = type.reference(const_cast<void *>(value)).target();
    if (!target || type.name == typeName<Object>())
        return {static_cast<const Object *>(target)};
    return {&static_cast<const Component *>(target)->object()};
}

static Found fieldOf(const FieldTable &table, const void *owner, const std::string &name)
{
    const Field *field = table.find(name);
    return field ? contentOf(field->in(owner), *field->type) : Found();
}

static Found memberOf(const Found &found, const std::string &name)
{
    // The first component with such a field wins, and its own fields go before the common ones.
    if (found.object)
        for (const Component *component : found.object->allComponents())
            for (const FieldTable *table : {&component->fields(), &component->commonFields()})
                if (table->find(name))
                    return fieldOf(*table, component, name);
    if (found.type && found.type->kind == FieldType::Record && found.type->fields(found.value).find(name))
        return fieldOf(found.type->fields(found.value), found.value, name);
    if (found.type && found.type->kind == FieldType::List) {
        const int index = toInt(name).value_or(-1);
        if (index >= 0 && size_t(index) < found.type->size(found.value))
            return contentOf(found.type->at(const_cast<void *>(found.value), size_t(index)),
                             found.type->element());
    }
    throw StepFailed("there is no " + name);
}

static Found contentAt(const std::string &place)
{
    // Points before the last slash belong to names. In "Window/List.cells.0" the search starts at
    // 7 and finds the point at 11; without a slash, npos + 1 is 0 and it starts at the beginning.
    const size_t point = place.find('.', place.rfind('/') + 1);
    Found found{&findShown(place.substr(0, point))};
    if (point != std::string::npos)
        for (const std::string &name : split(place.substr(point + 1), "."))
            found = memberOf(found, name);
    return found;
}

Object &Steps::find(const std::string &place)
{
    // A field may refer to a hidden object, or hold a plain value, so being shown is asked again
    // here.
    const Object *object = contentAt(place).object;
    if (!object || !object->isShown())
        throw StepFailed(place + " is not shown");
    return const_cast<Object &>(*object);
}

bool Steps::isShown(const std::string &place)
{
    try {
        find(place);
        return true;
    } catch (const StepFailed &) {
        return false;
    }
}

std::string Steps::read(const std::string &place)
{
    const Found found = contentAt(place);
    if (found.object)
        return textsOf(*found.object);
    std::string text = found.type ? "" : "none";
    if (found.type)
        found.type->format(found.value, text);
    return text;
}

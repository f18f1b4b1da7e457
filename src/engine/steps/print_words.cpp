// Words that print what the running game holds, for whoever writes a template or looks for a fault.
#include "engine/core/scene.h"
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"

#include <cstdio>

// Hidden objects are printed too, with a mark, though find would not reach them. Each level is set
// in by two more spaces.
static void printTree(const Object &object, const std::string &inset)
{
    std::string line = inset + object.name() + (object.isActive() ? "" : " (hidden)") + ":";
    object.eachComponent(
        [&](const Component &component) { line += ' ' + std::string(component.className()); });
    std::puts(line.c_str());
    for (const Object *child : object.children())
        printTree(*child, inset + "  ");
}

// A given place must be shown, but what is hidden below it still appears. Without one, the
// children of both tops are printed, not the tops themselves.
static void printScene(const StepWords &given)
{
    if (!given.empty())
        return printTree(Steps::find(given[0]), "");
    for (const Object *top : {&Scene::top(), &Scene::keptTop()})
        for (const Object *object : top->children())
            printTree(*object, "");
}

// --- Fields

static std::string referred(const FieldType &type, const Referable *target)
{
    if (!target)
        return "none";
    // The type's name tells whether the target is an object or a component, and so which cast is
    // right.
    return type.name == typeName<Object>() ? static_cast<const Object *>(target)->path()
                                           : static_cast<const Component *>(target)->object().path();
}

// Names grow as a place writes them: a list "cells" of two records prints "cells: 2", then lines
// such as "cells.0.count = 5". A list of plain values stays on one line, as its type formats it.
static void printField(const std::string &name, const FieldType &type, const void *value)
{
    // The type's at and reference want a pointer that isn't const; here they serve for reading
    // only.
    void *const field = const_cast<void *>(value);
    if (type.kind == FieldType::List && type.element().kind != FieldType::Value) {
        std::printf("  %s: %zu\n", name.c_str(), type.size(value));
        for (size_t i = 0; i < type.size(value); ++i)
            printField(name + '.' + toText(i), type.element(), type.at(field, i));
    } else if (type.kind == FieldType::Record) {
        for (const Field &part : type.fields(value))
            printField(name + '.' + std::string(part.name), *part.type, part.in(value));
    } else {
        std::string text;
        if (type.kind == FieldType::Reference)
            text = referred(type, type.reference(field).target());
        else
            type.format(value, text);
        std::printf("  %s = %s\n", name.c_str(), text.c_str());
    }
}

// The place may also be a field that refers to an object, since find follows it. Each component's
// own fields come before the common ones, the order in which memberOf looks for a name.
static void printFields(const StepWords &given)
{
    for (const Component *component : Steps::find(given[0]).allComponents()) {
        std::printf("%s\n", std::string(component->className()).c_str());
        for (const FieldTable *table : {&component->fields(), &component->commonFields()})
            for (const Field &field : *table)
                printField(std::string(field.name), *field.type, field.in(component));
    }
}

static const StepWord printWords[] = {
    {"tree", "[PLACE]", printScene},
    {"fields", "PLACE", printFields},
};

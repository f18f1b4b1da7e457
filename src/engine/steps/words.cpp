// The words that every game needs. A place is written "Window/Button", where each name may lie anywhere below
// the one before, and a field "Window.price", or "Window.cells.0.count" for one of many.
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/core/scene.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/steps/steps.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "engine/text/dates.h"
#include "engine/text/delimited.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"
#include "engine/ui/text.h"

#include <filesystem>

// --- Finding what a step names

static Object *findBelow(const Object &above, const std::string &name)
{
    for (Object *child : above.children()) {
        if (!child->isShown())
            continue;
        if (child->name() == name)
            return child;
        if (Object *found = findBelow(*child, name))
            return found;
    }
    return nullptr;
}

static void addNames(const Object &above, std::string &names)
{
    for (const Object *child : above.children())
        if (child->isShown()) {
            names += ' ' + child->name();
            addNames(*child, names);
        }
}

static Object &findShown(const std::string &path)
{
    Object *found = &Scene::top();
    for (const std::string &name : split(path, "/")) {
        const Object &above = *found;
        found = &above == &Scene::top() ? Scene::find(name) : findBelow(above, name);
        if (!found) {
            std::string names;
            addNames(above, names);
            throw StepFailed("no " + name + " is shown among" + names);
        }
    }
    return *found;
}

// --- What is to be seen and saved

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

static std::string read(const std::string &place)
{
    const size_t point = place.find('.', place.rfind('/') + 1);
    Found found{&findShown(place.substr(0, point))};
    if (point != std::string::npos)
        for (const std::string &name : split(place.substr(point + 1), "."))
            found = memberOf(found, name);
    if (found.object)
        return textsOf(*found.object);
    std::string text = found.type ? "" : "none";
    if (found.type)
        found.type->format(found.value, text);
    return text;
}

static void compare(const std::string &found, const StepWords &given)
{
    const bool part = given[1] == "contains";
    const std::string &wanted = given.back();
    if (part ? found.find(wanted) == std::string::npos : found != wanted)
        throw StepFailed("found \"" + found + '"');
}

static void expectText(const StepWords &given)
{
    compare(read(given[0]), given);
}
static void expectSaved(const StepWords &given)
{
    compare(preferences().asText(given[0]), given);
}
static void expectShown(const StepWords &given)
{
    findShown(given[0]);
}

static void expectHidden(const StepWords &given)
{
    try {
        findShown(given[0]);
    } catch (const StepFailed &) {
        return;
    }
    throw StepFailed(given[0] + " is shown");
}

// --- Playing

static void runFrames(float count)
{
    for (; count > 0.5f; --count)
        Loop::frame(1.f / 60);
}

static void press(const StepWords &given)
{
    // Fingers need a moment between two taps, and buttons count on it.
    static double last = -1;
    while (Time::sinceStart - last < 0.25)
        runFrames(1);
    last = Time::sinceStart;
    Object &object = findShown(given[0]);
    const Selectable *control = object.getAbove<Selectable>();
    if (!control)
        throw StepFailed("it is no button");
    if (!control->answers())
        throw StepFailed("it does not answer now");
    EventSystem::click(object);
}

static void callOperation(const StepWords &given)
{
    const Argument argument = given.size() > 2 ? Argument(given[2]) : Argument();
    if (!findShown(given[0]).send(given[1], argument))
        throw StepFailed("it has no operation " + given[1] + " that takes this");
}

static void typeText(const StepWords &given)
{
    auto *field = findShown(given[0]).getBelow<InputField>();
    if (!field)
        throw StepFailed("nobody can type there");
    field->set(given[1]);
    field->ended(field->text());
}

static void writeSave(const StepWords &given)
{
    if (const auto number = toInt(given[1]))
        preferences().setInt(given[0], *number);
    else
        preferences().setString(given[0], given[1]);
}

// The disk takes no save from now on, or takes them again.
static void fillDisk(const StepWords &given)
{
    const std::string fresh = preferences().path() + ".new";
    finishWriting();
    std::filesystem::remove(fresh);
    if (given[0] == "full")
        std::filesystem::create_directory(fresh);
}
static const StepWord disk("disk", "FULL-OR-FREE", fillDisk);

static void setClock(const StepWords &given)
{
    const std::optional<DateTime> time = DateTime::parse(given[0]);
    if (!time)
        throw StepFailed("that is no date");
    Clock::set(time->toUnix());
}

static void scriptDraws(const StepWords &given)
{
    std::vector<float> next;
    for (const std::string &number : given)
        next.push_back(toFloat(number).value_or(0));
    Draws::script(next);
}

static const StepWord words[] = {
    {"expect", "PLACE [contains] TEXT", expectText, StepWord::Check},
    {"saved", "ENTRY [contains] TEXT", expectSaved, StepWord::Check},
    {"shown", "PLACE", expectShown, StepWord::Check},
    {"hidden", "PLACE", expectHidden, StepWord::Check},

    {"press", "BUTTON", press},
    {"call", "PLACE OPERATION [ARGUMENT]", callOperation},
    {"type", "FIELD TEXT", typeText},
    {"wait", "SECONDS", [](const StepWords &given) { runFrames(toFloat(given[0]).value_or(0) * 60); }},
    {"frames", "COUNT", [](const StepWords &given) { runFrames(toFloat(given[0]).value_or(0)); }},
    {"pause", "", [](const StepWords &) { Loop::pause(true); }},
    {"resume", "", [](const StepWords &) { Loop::pause(false); }},
    {"draws", "NUMBER [NUMBER...]", scriptDraws},

    {"save", "ENTRY TEXT", writeSave, StepWord::Before},
    {"clock", "DATE", setClock, StepWord::Outside},
    {"online", "YES-OR-NO", [](const StepWords &given) { Device::online = given[0] == "yes"; },
     StepWord::Outside},
};

#include "engine/core/component.h"
#include "engine/core/mistakes.h"
#include "engine/core/object.h"
#include "engine/core/stepping.h"
#include <algorithm>
#include <unordered_map>

static const FieldTable noFields;

const FieldTable &Component::fields() const
{
    return noFields;
}
const FieldTable &Component::commonFields() const
{
    return noFields;
}
const std::string &Component::name() const
{
    return owner->name();
}
std::string_view Component::className() const
{
    return info->name;
}

void Component::setEnabled(bool enabled)
{
    if (on == enabled)
        return;
    on = enabled;
    Object::rearranged();
    settle();
}

void Component::settle()
{
    if (ended)
        return;
    if (owner->activeHere && !wasCreated) {
        wasCreated = true;
        guarded(*this, [this] { created(); });
    }
    // created() may have hidden this component or its object, so look only now whether it is to be shown.
    const bool wanted = owner->activeHere && on && !ended;
    if (showing != wanted)
        show(wanted);
}

void Component::show(bool now)
{
    showing = now;
    if (now) {
        Stepping::join(*this);
        guarded(*this, [this] { shown(); });
    } else {
        Stepping::leave(*this);
        guarded(*this, [this] { hidden(); });
    }
}

void Component::destroyNow()
{
    if (ended)
        return;
    setEnabled(false);
    if (ended) // by a hook that ran just now
        return;
    end();
    auto &all = owner->components;
    const auto mine =
        std::find_if(all.begin(), all.end(), [this](const auto &each) { return each.get() == this; });
    Stepping::bury(std::move(*mine));
    all.erase(mine);
    ++owner->changes;
}

void Component::end()
{
    if (std::exchange(ended, true))
        return;
    if (showing)
        show(false);
    if (wasCreated)
        guarded(*this, [this] { destroyed(); });
    stopRoutines();
    forgetReferences();
}

// --- Operations by name

const Operation *Component::findOperation(std::string_view name) const
{
    for (const auto &list : {operations(), commonOperations()})
        for (const Operation &operation : list)
            if (operation.name == name)
                return &operation;
    return nullptr;
}

bool Component::call(std::string_view name, const Argument &argument)
{
    const Operation *operation = findOperation(name);
    bool fits = operation != nullptr; // also when it fails
    if (operation)
        guarded(*this, [&] { fits = operation->call(*this, argument); });
    if (!fits)
        Mistakes::report(std::string(className()) + " of " + owner->path() +
                         (operation ? ": the argument does not fit " : " has no operation ") +
                         std::string(name));
    return fits;
}

// --- Classes by name

static auto &classes()
{
    static std::unordered_map<std::string_view, const ClassInfo *> all;
    return all;
}

void ClassInfo::add(const ClassInfo &info, std::string_view name)
{
    classes()[name] = &info;
}

const ClassInfo *ClassInfo::find(std::string_view name)
{
    const auto found = classes().find(name);
    return found == classes().end() ? nullptr : found->second;
}

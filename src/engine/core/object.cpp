#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include <algorithm>

// --- Made and copied

// Only checked builds have it. Patterns may stay to the end without an owner, which is no leak.
extern "C" [[gnu::weak]] void __lsan_ignore_object(const void *);

static void letStay(const Object &pattern)
{
    if (__lsan_ignore_object)
        __lsan_ignore_object(&pattern);
}

Object &Object::make(std::string name, Object *parent)
{
    auto *object = new Object(std::move(name)); // the graveyard deletes it
    object->attach(parent ? parent : &Scene::top());
    object->spread();
    return *object;
}

Object &Object::makePattern(std::string name, Object *parent)
{
    auto *object = new Object(std::move(name));
    parent ? object->attach(parent) : letStay(*object);
    return *object;
}

Object &Object::copy(Object *parent) const
{
    Object &made = copyPattern(parent ? parent : &Scene::top());
    made.tellReparented();
    made.spread();
    return made;
}

Object &Object::copyPattern(Object *parent) const
{
    Object &made = copyTree();
    twin = &made;
    copyFields();
    twin = nullptr;
    parent ? made.attach(parent) : letStay(made);
    return made;
}

Object &Object::copyTree() const
{
    auto *made = new Object(called);
    made->tag = tag;
    made->layer = layer;
    made->active = active;
    made->localPlace = localPlace;
    made->components.reserve(components.size());
    for (const auto &component : components) {
        auto copy = component->info->make();
        copy->owner = made;
        copy->info = component->info;
        copy->on = component->on;
        made->components.push_back(std::move(copy));
    }
    made->below.reserve(below.size());
    for (const Object *child : below)
        child->copyTree().attach(made);
    return *made;
}

// A reference to something that was copied with it becomes one to the copy.
static void redirect(const FieldType &type, void *field,
                     const std::function<Referable *(AnyRef, bool)> &copyOf)
{
    switch (type.kind) {
    case FieldType::Value:
        break;
    case FieldType::Reference: {
        AnyRef &reference = type.reference(field);
        if (reference.target())
            if (auto *copy = copyOf(reference, type.name == "Object"))
                reference = AnyRef(copy);
        break;
    }
    case FieldType::List:
        type.separate(field);
        if (type.element().kind != FieldType::Value)
            for (size_t i = 0, size = type.size(field); i < size; ++i)
                redirect(type.element(), type.at(field, i), copyOf);
        break;
    case FieldType::Record:
        for (const Field &inner : type.fields(field))
            redirect(*inner.type, inner.in(field), copyOf);
    }
}

// Only the top of what is copied knows its twin: a copy then writes nothing into its pattern, whose memory
// other processes may share. All below is found by its place.
void Object::copyFields() const
{
    const auto twinOf = [](const auto &self, const Object &object) -> Object * {
        if (object.twin || !object.above)
            return object.twin;
        const Object *above = self(self, *object.above);
        return above ? above->below[size_t(object.siblingIndex())] : nullptr;
    };
    const auto copyOf = [&](AnyRef reference, bool isObject) -> Referable * {
        if (isObject)
            return twinOf(twinOf, *static_cast<const Object *>(reference.target()));
        const auto *component = static_cast<Component *>(reference.target());
        const Object &owner = component->object();
        const Object *copy = twinOf(twinOf, owner);
        size_t index = 0;
        while (owner.components[index].get() != component)
            ++index;
        return copy ? copy->components[index].get() : nullptr;
    };
    const auto copyInto = [&](const auto &self, const Object &pattern, Object &copy) -> void {
        for (size_t i = 0; i < pattern.components.size(); ++i) {
            const Component &from = *pattern.components[i];
            Component &to = *copy.components[i];
            for (const FieldTable *table : {&from.commonFields(), &from.fields()})
                for (const Field &field : *table) {
                    field.type->copy(field.in(&to), field.in(&from));
                    redirect(*field.type, field.in(&to), copyOf);
                }
        }
        for (size_t i = 0; i < pattern.below.size(); ++i)
            self(self, *pattern.below[i], *copy.below[i]);
    };
    copyInto(copyInto, *this, *twin);
}

void Object::forgetTwins() const
{
    for (const Object *child : below)
        child->twin = nullptr;
}

// --- Tree

Maybe<Object> Object::parent() const
{
    return Maybe(above && !above->isRoot ? above : nullptr);
}

Maybe<Object> Object::child(int index) const
{
    return Maybe(index >= 0 && index < childCount() ? below[size_t(index)] : nullptr);
}

std::string Object::path() const
{
    const Object *outer = parent();
    return outer ? outer->path() + "/" + called : called;
}

void Object::attach(Object *parent)
{
    above = parent;
    above->below.push_back(this);
    ++above->changes;
    rearranged();
    spoil();
}

void Object::detach()
{
    if (!above)
        return;
    std::erase(above->below, this);
    ++above->changes;
    above = nullptr;
    rearranged();
}

void Object::setParent(Object *parent, bool keepWorldPlace)
{
    Object *next = parent ? parent : &Scene::top();
    if (ended || next == above || next->isBelow(*this))
        return;
    const Place before = world();
    detach();
    attach(next);
    tellReparented();
    if (keepWorldPlace)
        setWorld(before);
    spread();
}

bool Object::isInScene() const
{
    return isRoot || (above && above->isInScene());
}

void Object::tellReparented()
{
    for (size_t i = 0; i < components.size(); ++i) // one may add another
        components[i]->reparented();
}

int Object::siblingIndex() const
{
    return above ? int(std::find(above->below.begin(), above->below.end(), this) - above->below.begin()) : 0;
}

void Object::setSiblingIndex(int index)
{
    if (!above)
        return;
    auto &siblings = above->below;
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
    ++above->changes;
    rearranged();
}

Maybe<Object> Object::find(std::string_view path) const
{
    const size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Object *child : below) {
        if (child->called != first)
            continue;
        if (slash == path.npos)
            return Maybe(child);
        if (const auto found = child->find(path.substr(slash + 1)))
            return found;
    }
    return nullptr;
}

bool Object::isBelow(const Object &other) const
{
    for (const Object *object = this; object; object = object->above)
        if (object == &other)
            return true;
    return false;
}

void Object::keepAcrossScenes()
{
    Object *outermost = this;
    while (outermost->parent())
        outermost = outermost->parent();
    outermost->setParent(&Scene::keptTop(), true);
}

bool Object::eachBelow(bool withHidden, const std::function<bool(const Object &)> &found) const
{
    return (withHidden || activeHere) && visit(withHidden, found);
}

// Children whose turn to be shown is still to come count already: their parent may look for them then.
bool Object::visit(bool withHidden, const std::function<bool(const Object &)> &found) const
{
    return found(*this) || std::any_of(below.begin(), below.end(), [&](const Object *child) {
               return (withHidden || child->active) && child->visit(withHidden, found);
           });
}

// --- Activity

void Object::setActive(bool next)
{
    if (active == next)
        return;
    active = next;
    spread();
}

// A list that changes meanwhile is walked anew: whoever was settled before has nothing to do then.
template<class List, class Run> void Object::walk(const List &list, Run run)
{
    for (size_t i = 0; i < list.size();) {
        const auto before = changes;
        run(*list[i]);
        i = before == changes ? i + 1 : 0;
    }
}

// Hooks may switch anything, this object too. A nested call settles everything, and the outer one finds that
// nothing is left to do.
void Object::spread()
{
    const bool next = active && above && above->activeHere && !ended;
    if (activeHere == next)
        return;
    activeHere = next;
    rearranged();
    walk(components, [this](Component &component) {
        if (!activeHere && component.hasRoutines) // before the hook, which may show the object again
            component.stopRoutines();
        component.settle();
    });
    walk(below, [](Object &child) { child.spread(); });
}

Component &Object::add(const ClassInfo &info)
{
    components.push_back(info.make());
    ++changes;
    Component &component = *components.back();
    component.owner = this;
    component.info = &info;
    if (isInScene())
        component.reparented();
    component.settle();
    return component;
}

std::vector<Component *> Object::allComponents() const
{
    std::vector<Component *> all;
    all.reserve(components.size());
    for (const auto &component : components)
        all.push_back(component.get());
    return all;
}

bool Object::send(std::string_view operation, const Argument &argument)
{
    bool anyone = false;
    for (Component *component : allComponents())
        if (!component->ended && component->findOperation(operation)) {
            anyone = true;
            component->call(operation, argument);
        }
    return anyone;
}

// --- Place

void Object::spoil()
{
    stale = true;
    for (Object *child : below)
        if (!child->stale)
            child->spoil();
}

const Place &Object::world() const
{
    if (stale) {
        worldPlace = above ? above->world() * localPlace : localPlace;
        stale = false;
    }
    return worldPlace;
}

void Object::setWorld(const Place &place)
{
    setLocal(above ? place.relativeTo(above->world()) : place);
}

void Object::setPosition(Vec3 position)
{
    setLocalPosition(above ? above->world().inverse(position) : position);
}

void Object::setRotation(Quat rotation)
{
    setLocalRotation(above ? above->world().rotation.inverse() * rotation : rotation);
}

// --- End

void Object::destroy()
{
    Stepping::destroyLater(*this, 0);
}
void Object::destroyAfter(float seconds)
{
    Stepping::destroyLater(*this, Time::game + seconds);
}

void Object::destroyNow()
{
    if (ended || isRoot)
        return;
    setActive(false);
    if (ended) // by a hook that ran just now
        return;
    end();
    detach();
    Stepping::bury(*this);
}

void Object::end()
{
    if (std::exchange(ended, true))
        return;
    walk(components, [](Component &component) { component.end(); });
    walk(below, [](Object &child) { child.end(); });
    forgetReferences();
}

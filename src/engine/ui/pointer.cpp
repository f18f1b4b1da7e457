#include "engine/ui/pointer.h"
#include "engine/core/mistakes.h"
#include "engine/ui/canvas.h"
COMPONENT(PointerEvents)
COMPONENT(RectCollider)

static Object *nearestWith(std::string_view operation, Object &from)
{
    for (Object *object = &from; object; object = object->parent())
        for (const Component *component : object->allComponents())
            if (component->findOperation(operation))
                return object;
    Mistakes::report("nothing above " + from.path() + " has the operation " + std::string(operation));
    return nullptr;
}

static Argument numberOf(const Object &pressed)
{
    for (const Object *object = &pressed; object; object = object->parent()) {
        const std::string_view name = object->name();
        if (int number = 0; parseField(name.substr(name.find_last_not_of("0123456789") + 1), number))
            return number;
    }
    return {};
}

void Call::operator()(Object &pressed, const Argument &told) const
{
    const Ref<Object> goal = target ? target.get() : nearestWith(operation, pressed);
    if (!goal)
        return;
    for (Component *component : goal->allComponents()) {
        const Operation *wanted = component->findOperation(operation);
        if (!wanted)
            continue;
        if (!argument.empty())
            component->call(operation, argument);
        else if (std::holds_alternative<Ref<Object>>(wanted->takes))
            component->call(operation, Ref(pressed));
        else if (std::holds_alternative<int>(wanted->takes) && std::holds_alternative<std::monostate>(told))
            component->call(operation, numberOf(pressed));
        else
            component->call(operation, told);
        if (!goal)
            return;
    }
}

PointerEvents::Heard &PointerEvents::event(Pointer::Kind kind)
{
    static constexpr Heard PointerEvents::*events[] = {
        &PointerEvents::down,   &PointerEvents::up,        &PointerEvents::click,   &PointerEvents::enter,
        &PointerEvents::exit,   &PointerEvents::beginDrag, &PointerEvents::drag,    &PointerEvents::endDrag,
        &PointerEvents::scroll, &PointerEvents::select,    &PointerEvents::deselect};
    static_assert(std::size(events) == Pointer::Kinds);
    return this->*events[kind];
}

const std::vector<Call> *PointerEvents::wired(Pointer::Kind kind) const
{
    return kind == Pointer::Down    ? &onDown
           : kind == Pointer::Up    ? &onUp
           : kind == Pointer::Click ? &onClick
                                    : nullptr;
}

bool PointerEvents::takes(Pointer::Kind kind) const
{
    const auto *calls = wired(kind);
    return (calls && !calls->empty()) || !const_cast<PointerEvents *>(this)->event(kind).empty();
}

void PointerEvents::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    const Ref<PointerEvents> self = *this;
    if (const auto *calls = wired(kind))
        for (const Call &call : std::vector(*calls))
            call(object());
    if (self)
        event(kind)(pointer);
}

bool RectCollider::contains(Vec2 onCanvas) const
{
    if (size == Vec2{})
        return rect().contains(onCanvas);
    const Vec2 local = rect().toLocal(onCanvas) - offset;
    return std::abs(local.x) <= size.x / 2 && std::abs(local.y) <= size.y / 2;
}

RectCollider *RectCollider::at(Vec2 onCanvas, uint32_t layers)
{
    RectCollider *found = nullptr;
    Canvas::eachFromTop([&](Object &object) {
        auto collider = layers >> object.layer & 1 ? object.get<RectCollider>() : nullptr;
        if (collider && collider->isShown() && collider->contains(onCanvas))
            found = collider;
        return found != nullptr;
    });
    return found;
}

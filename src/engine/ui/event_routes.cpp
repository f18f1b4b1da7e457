#include "engine/ui/event_routes.h"
#include "engine/core/stepping.h"
#include "engine/ui/canvas.h"

static bool letsThrough(const Object &object)
{
    for (const Object *above = &object; above; above = above->parent())
        if (const auto group = above->get<CanvasGroup>(); group && group->isShown()) {
            if (!group->blocksRaycasts)
                return true;
            if (group->ignoreParentGroups)
                return false;
        }
    return false;
}

static bool blocks(const Object &object)
{
    bool any = false;
    object.eachComponent([&](Component &component) {
        if (const auto *widget = component.isShown() ? component.widget() : nullptr)
            any |= widget->blocksPointer();
    });
    return any;
}

const Object *EventRoutes::cutter(const Object &object, Vec2 onCanvas)
{
    for (const Object *above = &object; above; above = above->parent()) {
        const auto mask = above->get<Mask>();
        const bool cuts = mask && mask->isShown();
        if (const auto rect = above->get<RectTransform>(); cuts && rect && !rect->contains(onCanvas))
            return above;
    }
    return nullptr;
}

Rect EventRoutes::shared(Rect a, Rect b)
{
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(std::min(a.right(), b.right()) - x, 0.f),
            std::max(std::min(a.top(), b.top()) - y, 0.f)};
}

Rect EventRoutes::seenPart(const Object &object)
{
    Rect seen = object.get<RectTransform>()->onCanvas();
    for (const Object *above = &object; above; above = above->parent())
        if (const auto mask = above->get<Mask>(); mask && mask->isShown())
            seen = shared(seen, mask->rect().onCanvas());
    return seen;
}

Object *EventRoutes::objectAt(Vec2 onCanvas)
{
    Object *found = nullptr;
    Canvas::eachFromTop([&](Object &object) {
        const auto rect = object.get<RectTransform>();
        if (rect && rect->contains(onCanvas) && blocks(object) && !letsThrough(object) &&
            !cutter(object, onCanvas))
            found = &object;
        return found != nullptr;
    });
    return found;
}

static bool takes(const Object &object, Pointer::Kind kind)
{
    bool any = false;
    object.eachComponent([&](Component &component) {
        const auto *target = component.as<PointerTarget>();
        any |= target && target->isShown() && target->takes(kind);
    });
    return any;
}

Object *EventRoutes::taker(Object *from, Pointer::Kind kind)
{
    for (Object *object = from; object; object = object->parent())
        if (takes(*object, kind))
            return object;
    return nullptr;
}

void EventRoutes::tell(const Ref<Object> &object, Pointer::Kind kind, const Pointer &pointer)
{
    const Ref<Object> told = object; // the caller's may change meanwhile
    if (!told)
        return;
    for (Component *component : told->allComponents()) {
        auto *target = component->as<PointerTarget>();
        if (target && target->isShown() && target->takes(kind))
            guarded(*target, [&] { target->pointer(kind, pointer); });
        if (!told)
            return;
    }
}

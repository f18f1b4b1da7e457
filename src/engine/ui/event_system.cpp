#include "engine/ui/event_system.h"
#include "engine/core/loop.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/input_field.h"
#include "engine/ui/scroll_view.h"
#include <algorithm>
#include <map>
COMPONENT(EventSystem)

namespace {

struct Finger {
    Pointer pointer;
    Ref<Object> hovered;
    Ref<Object> dragged; // it has begun to drag this one
    bool held = false;
    int downFrame = -1, upFrame = -1;
};

std::map<int, Finger> fingers;
std::map<Key, int> keys; // the frame before which each held one went down
Ref<Object> focus;
bool byKeyboard = false;
int switches = 0, switchesOn = 0;

constexpr float DragStart = 10; // a finger that moves less than this has tapped

// A mask or a scroll view above may hide the place.
bool isCutOff(const Object &object, Vec2 at)
{
    for (const Object *above = &object; above; above = above->parent()) {
        const bool cuts = above->get<Mask>() || above->get<ScrollView>();
        if (const auto *rect = above->get<RectTransform>(); cuts && rect && !rect->contains(at))
            return true;
    }
    return false;
}

bool letsThrough(const Object &object)
{
    for (const Object *above = &object; above; above = above->parent())
        if (const auto *group = above->get<CanvasGroup>(); group && group->isShown()) {
            if (!group->blocksRaycasts)
                return true;
            if (group->ignoreParentGroups)
                return false;
        }
    return false;
}

bool blocks(const Object &object)
{
    bool any = false;
    object.eachComponent([&](Component &component) {
        if (component.isShown())
            if (const auto *widget = component.widget())
                any |= widget->blocksPointer();
    });
    return any;
}

Object *taker(Object *from, Pointer::Kind kind)
{
    for (Object *object = from; object; object = object->parent())
        for (Component *component : object->allComponents())
            if (auto *target = component->as<PointerTarget>();
                target && target->isShown() && target->takes(kind))
                return object;
    return nullptr;
}

void tell(const Ref<Object> &object, Pointer::Kind kind, const Pointer &pointer)
{
    if (!object)
        return;
    for (Component *component : object->allComponents()) {
        auto *target = component->as<PointerTarget>();
        if (target && target->takes(kind))
            guarded(*target, [&] { target->pointer(kind, pointer); });
        if (!object)
            return;
    }
}

// Objects that the pointer has left hear of it before those that it has come to.
void hover(Finger &finger, Object *now)
{
    const Ref<Object> before = finger.hovered, next = now;
    if (before == next)
        return;
    finger.hovered = next;
    for (Ref<Object> object = before; object; object = object->parent())
        if (!next || !next->isBelow(*object))
            tell(object, Pointer::Exit, finger.pointer);
    for (Ref<Object> object = next; object; object = object->parent())
        if (!before || !before->isBelow(*object))
            tell(object, Pointer::Enter, finger.pointer);
}

void press(Finger &finger)
{
    Pointer &pointer = finger.pointer;
    byKeyboard = false;
    finger.held = true;
    finger.downFrame = Time::frame + 1;
    pointer.pressPosition = pointer.position;
    pointer.pressed = taker(pointer.object.get(), Pointer::Down);
    if (!pointer.pressed)
        pointer.pressed = taker(pointer.object.get(), Pointer::Click);
    EventSystem::select(taker(pointer.object.get(), Pointer::Select));
    tell(pointer.pressed, Pointer::Down, pointer);
}

void move(Finger &finger)
{
    Pointer &pointer = finger.pointer;
    if (!finger.held)
        return;
    if (!finger.dragged && (pointer.position - pointer.pressPosition).length() >= DragStart) {
        finger.dragged = taker(pointer.pressed ? pointer.pressed.get() : pointer.object.get(), Pointer::Drag);
        if (!finger.dragged)
            return;
        pointer.dragging = true;
        // Whoever was pressed is let go when something around it takes the drag: a list scrolls.
        if (pointer.pressed && finger.dragged != pointer.pressed) {
            const Ref<Object> pressed = std::exchange(pointer.pressed, {});
            tell(pressed, Pointer::Up, pointer);
        }
        tell(finger.dragged, Pointer::BeginDrag, pointer);
    }
    if (finger.dragged)
        tell(finger.dragged, Pointer::Drag, pointer);
}

void release(Finger &finger)
{
    Pointer &pointer = finger.pointer;
    finger.held = false;
    finger.upFrame = Time::frame + 1;
    const Ref<Object> pressed = std::exchange(pointer.pressed, {}),
                      dragged = std::exchange(finger.dragged, {});
    tell(pressed, Pointer::Up, pointer);
    if (pressed && pressed == taker(pointer.object.get(), Pointer::Click))
        tell(pressed, Pointer::Click, pointer);
    tell(dragged, Pointer::EndDrag, pointer);
    pointer.dragging = false;
}

// --- Keyboard

struct Stop {
    Object *object;
    Vec2 middle;
};

// All that the pointer could click right now.
std::vector<Stop> stops()
{
    std::vector<Stop> all;
    Canvas::eachFromTop([&](Object &object) {
        for (Component *component : object.allComponents()) {
            const auto *target = component->as<PointerTarget>();
            if (!target || !target->isShown() || !target->takes(Pointer::Click))
                continue;
            const auto *control = component->as<Selectable>();
            const Vec2 middle = target->rect().onCanvas().center();
            if (control && !control->answers())
                continue;
            const Object *reached = EventSystem::objectAt(middle);
            const bool scrolledAway = !reached && object.getAbove<ScrollView>();
            if (scrolledAway || isCutOff(object, middle) || (reached && reached->isBelow(object)))
                all.push_back({&object, middle});
            break;
        }
        return false;
    });
    return all;
}

// The nearest one in the direction; what lies aside counts twice.
Object *nextStop(Vec2 direction)
{
    const auto all = stops();
    const auto here =
        std::find_if(all.begin(), all.end(), [](const Stop &stop) { return focus == stop.object; });
    if (here == all.end()) { // begins at the top left
        const auto first = std::min_element(all.begin(), all.end(), [](const Stop &a, const Stop &b) {
            return a.middle.x - 2 * a.middle.y < b.middle.x - 2 * b.middle.y;
        });
        return first == all.end() ? nullptr : first->object;
    }
    Object *best = nullptr;
    float least = INFINITY;
    for (const Stop &stop : all) {
        const Vec2 way = stop.middle - here->middle;
        const float along = way.x * direction.x + way.y * direction.y;
        const float aside = std::abs(way.x * direction.y) + std::abs(way.y * direction.x);
        if (along > 1 && along + 2 * aside < least) {
            least = along + 2 * aside;
            best = stop.object;
        }
    }
    return best;
}

void steer(Vec2 direction)
{
    byKeyboard = true;
    ++Object::revision;
    if (auto *control = focus ? focus->get<Selectable>() : nullptr;
        control && control->answers() && control->arrow(direction))
        return;
    Object *next = nextStop(direction);
    if (!next)
        return;
    EventSystem::select(next);
    if (auto *view = next->getAbove<ScrollView>(); view && next->get<RectTransform>())
        view->reveal(*next->get<RectTransform>());
}

void submit()
{
    byKeyboard = true;
    if (!focus || !focus->isShown())
        return;
    if (auto *control = focus->get<Selectable>()) {
        if (control->answers())
            guarded(*control, [&] { control->submit(); });
        return;
    }
    Pointer pointer;
    pointer.object = pointer.pressed = focus;
    for (const Pointer::Kind kind : {Pointer::Down, Pointer::Up, Pointer::Click})
        tell(focus, kind, pointer);
}

void keyDown(Key key)
{
    keys.try_emplace(key, Time::frame + 1);
    if (auto *field = EventSystem::typing(); field && field->key(key))
        return;
    switch (key) {
    case Key::Up:
        return steer({0, 1});
    case Key::Down:
        return steer({0, -1});
    case Key::Left:
        return steer({-1, 0});
    case Key::Right:
        return steer({1, 0});
    case Key::Enter:
    case Key::Space:
        return submit();
    default:
        return;
    }
}

} // namespace

void EventSystem::handle(const InputEvent &event)
{
    using Kind = InputEvent::Kind;
    if (event.kind == Kind::KeyUp)
        keys.erase(event.key);
    if (switches > 0 && switchesOn == 0)
        return;
    if (event.kind == Kind::KeyDown)
        return keyDown(event.key);
    if (event.kind == Kind::Text) {
        if (auto *field = EventSystem::typing())
            field->type(event.text);
        return;
    }
    if (event.kind > Kind::Wheel)
        return;

    Finger &finger = fingers[event.pointer];
    Pointer &pointer = finger.pointer;
    pointer.id = event.pointer;
    if (event.kind == Kind::PointerGone)
        return hover(finger, nullptr);
    const Vec2 at = Canvas::toCanvas(event.position);
    pointer.delta = event.kind == Kind::Wheel ? event.wheel : at - pointer.position;
    pointer.position = at;
    pointer.object = objectAt(at);
    hover(finger, pointer.object.get());
    switch (event.kind) {
    case Kind::PointerDown:
        return press(finger);
    case Kind::PointerMove:
        return move(finger);
    case Kind::PointerUp:
        return release(finger);
    default:
        tell(taker(pointer.object.get(), Pointer::Scroll), Pointer::Scroll, pointer);
    }
}

Object *EventSystem::objectAt(Vec2 onCanvas)
{
    Object *found = nullptr;
    Canvas::eachFromTop([&](Object &object) {
        const auto *rect = object.get<RectTransform>();
        if (rect && rect->contains(onCanvas) && blocks(object) && !letsThrough(object) &&
            !isCutOff(object, onCanvas))
            found = &object;
        return found != nullptr;
    });
    return found;
}

bool EventSystem::isPointerOverUi(int pointer)
{
    const auto finger = fingers.find(pointer);
    return finger != fingers.end() && objectAt(finger->second.pointer.position);
}

Object *EventSystem::selected()
{
    return focus.get();
}

InputField *EventSystem::typing()
{
    auto *field = focus ? focus->get<InputField>() : nullptr;
    return field && field->isTyping() ? field : nullptr;
}

bool EventSystem::showsFocus()
{
    return byKeyboard;
}

void EventSystem::select(Object *object)
{
    if (focus == object)
        return;
    const Ref<Object> before = std::exchange(focus, Ref<Object>(object));
    const Pointer pointer;
    tell(before, Pointer::Deselect, pointer);
    tell(Ref<Object>(object), Pointer::Select, pointer);
}

bool EventSystem::send(Object &object, Pointer::Kind kind, const Pointer &pointer)
{
    Object *target = taker(&object, kind);
    tell(target, kind, pointer);
    return target != nullptr;
}

Vec2 EventSystem::position(int pointer)
{
    return fingers[pointer].pointer.position;
}

bool EventSystem::isHeld(int pointer)
{
    return fingers[pointer].held;
}

bool EventSystem::wentDown(int pointer)
{
    return fingers[pointer].downFrame == Time::frame;
}

bool EventSystem::wentUp(int pointer)
{
    return fingers[pointer].upFrame == Time::frame;
}

bool EventSystem::isHeld(Key key)
{
    return keys.contains(key);
}

bool EventSystem::wentDown(Key key)
{
    const auto found = keys.find(key);
    return found != keys.end() && found->second == Time::frame;
}

void EventSystem::created()
{
    ++switches;
}

void EventSystem::shown()
{
    ++switchesOn;
}

void EventSystem::hidden()
{
    --switchesOn;
}

void EventSystem::destroyed()
{
    --switches;
}

#include "engine/ui/event_system.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/input_field.h"
#include "engine/ui/key_steering.h"
#include "engine/ui/scroll_view.h"
#include <algorithm>
#include <map>
#include <set>
COMPONENT(EventSystem)

using EventRoutes::taker, EventRoutes::tell;

namespace {

struct Finger {
    Pointer pointer;
    std::vector<Ref<Object>> hovered; // with all above it, which may outlive it
    Ref<Object> source;               // a drag from where it went down begins with this one
    Ref<Object> dragged;              // it has begun to drag this one
    bool held = false;
    int downFrame = -1, upFrame = -1;
};

std::map<int, Finger> fingers;
std::set<Key> heldKeys;
std::map<Key, int> keyFrames; // in which each one went down last
Ref<Object> focus;
bool byKeyboard = false;
int switches = 0, switchesOn = 0;

constexpr float DragStart = 10; // a finger that moves less than this has tapped

std::vector<Ref<Object>> withAllAbove(Object *object)
{
    std::vector<Ref<Object>> all;
    for (; object; object = object->parent())
        all.push_back(object);
    return all;
}

// Objects that the pointer has left hear of it before those that it has come to.
void hover(Finger &finger, Object *now)
{
    const auto entered = withAllAbove(now), left = std::exchange(finger.hovered, entered);
    const auto isIn = [](const auto &all, const Ref<Object> &object) {
        return std::find(all.begin(), all.end(), object) != all.end();
    };
    for (const Ref<Object> &object : left)
        if (!isIn(entered, object))
            tell(object, Pointer::Exit, finger.pointer);
    for (const Ref<Object> &object : entered)
        if (!isIn(left, object))
            tell(object, Pointer::Enter, finger.pointer);
}

// A list that lies across another one leaves it what goes the other way.
Object *dragged(Object *from, Vec2 way)
{
    Object *object = taker(from, Pointer::Drag);
    const auto view = object ? object->get<ScrollView>() : nullptr;
    if (!view || view->follows(way))
        return object;
    Object *outer = dragged(object->parent(), way);
    return outer ? outer : object;
}

// Whoever was pressed or dragged must not wait for ever when no release will come.
void letGo(Finger &finger)
{
    finger.source = nullptr;
    tell(std::exchange(finger.pointer.pressed, {}), Pointer::Up, finger.pointer);
    tell(std::exchange(finger.dragged, {}), Pointer::EndDrag, finger.pointer);
}

void press(Finger &finger)
{
    Pointer &pointer = finger.pointer;
    letGo(finger); // the mouse comes down while the first finger still is
    byKeyboard = false;
    pointer.pressPosition = pointer.position;
    pointer.pressed = taker(pointer.object.get(), Pointer::Down);
    if (!pointer.pressed)
        pointer.pressed = taker(pointer.object.get(), Pointer::Click);
    finger.source = taker(pointer.pressed ? pointer.pressed.get() : pointer.object.get(), Pointer::Drag);
    EventSystem::select(taker(pointer.object.get(), Pointer::Select));
    KeySteering::touched = EventSystem::selected();
    KeySteering::choice = pointer.pressed;
    tell(pointer.pressed, Pointer::Down, pointer);
}

void move(Finger &finger)
{
    Pointer &pointer = finger.pointer;
    if (!finger.held)
        return;
    const Vec2 way = pointer.position - pointer.pressPosition;
    if (!pointer.dragging && way.length() >= DragStart) {
        pointer.dragging = true; // what it drags is settled once for each press
        finger.dragged = dragged(finger.source.get(), way);
        if (!finger.dragged)
            return;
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
    const Ref<Object> pressed = std::exchange(pointer.pressed, {}),
                      dragged = std::exchange(finger.dragged, {});
    tell(pressed, Pointer::Up, pointer);
    if (pressed && pressed == taker(pointer.object.get(), Pointer::Click))
        tell(pressed, Pointer::Click, pointer);
    tell(dragged, Pointer::EndDrag, pointer);
}

// --- What the device tells

using Kind = InputEvent::Kind;

void point(Finger &finger, const InputEvent &event)
{
    Pointer &pointer = finger.pointer;
    pointer.object = EventRoutes::objectAt(pointer.position);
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

void keyDown(Key key)
{
    ++Object::revision;
    // Whatever is open for the keyboard alone takes the key first, and nobody else hears of it.
    if (auto *field = EventSystem::typing()) {
        bool used = true; // also by one that fails
        guarded(*field, [&] { used = field->key(key); });
        if (used)
            return;
    }
    if (key == Key::Back && Dropdown::closeOpen())
        return;
    keyFrames[key] = Time::frame + 1;
    const bool steers = KeySteering::keyDown(key);
    // The ring around the chosen control shows from the next frame on: this key was pressed without it. The
    // back key takes the ring away, so that the next enter presses the gold button.
    byKeyboard = steers || (byKeyboard && key != Key::Back);
    if (key == Key::Back) { // what it leaves, or lays bare, was not chosen for the next enter
        KeySteering::touched = focus;
        KeySteering::choice = nullptr;
    }
}

// Remembers what is held down, for code that asks each frame, even while nobody is told of events.
void note(const InputEvent &event)
{
    if (event.kind == Kind::KeyDown)
        heldKeys.insert(event.key);
    if (event.kind == Kind::KeyUp)
        heldKeys.erase(event.key);
    if (event.kind == Kind::AppHidden)
        for (auto &[id, finger] : fingers)
            finger.held = false;
    if (event.kind > Kind::Wheel || event.kind == Kind::PointerGone)
        return;
    Finger &finger = fingers[event.pointer];
    const Vec2 at = Canvas::toCanvas(event.position);
    finger.pointer.id = event.pointer;
    finger.pointer.delta = event.kind == Kind::Wheel ? event.wheel : at - finger.pointer.position;
    finger.pointer.position = at;
    if (event.kind == Kind::PointerDown) {
        finger.held = true;
        finger.source = nullptr;
        finger.pointer.dragging = false;
        finger.downFrame = Time::frame + 1;
    } else if (event.kind == Kind::PointerUp) {
        finger.held = false;
        finger.upFrame = Time::frame + 1;
    }
}

} // namespace

void EventSystem::handle(const InputEvent &event)
{
    note(event);
    if (!isOn() || event.kind == Kind::AppHidden) {
        for (auto &[id, finger] : fingers)
            letGo(finger);
        return KeySteering::letGo();
    }
    switch (event.kind) {
    case Kind::KeyDown:
        return keyDown(event.key);
    case Kind::KeyUp:
        return KeySteering::keyUp(event.key);
    case Kind::Text:
        if (auto *field = typing())
            guarded(*field, [&] { field->type(event.text); });
        return;
    case Kind::PointerGone:
        return hover(fingers[event.pointer], nullptr);
    default:
        if (event.kind <= Kind::Wheel)
            point(fingers[event.pointer], event);
    }
}

bool EventSystem::isOn()
{
    return switches == 0 || switchesOn > 0;
}

Object *EventSystem::objectAt(Vec2 onCanvas)
{
    return EventRoutes::objectAt(onCanvas);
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
    auto field = focus ? focus->get<InputField>() : nullptr;
    return field && field->isTyping() ? field : nullptr;
}

bool EventSystem::showsFocus()
{
    return byKeyboard && !KeySteering::suspended;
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
    return heldKeys.contains(key);
}

bool EventSystem::wentDown(Key key)
{
    const auto found = keyFrames.find(key);
    return found != keyFrames.end() && found->second == Time::frame;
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

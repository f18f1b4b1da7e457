/*
 * Turns pointer events on an object into calls of the callbacks set on its EventTrgListen. Get
 * finds or adds the component, pointer() picks the callback for the event's kind, and frame()
 * repeats onUpdateSelect while the selection recorded by pointer() lasts.
 */
#include "framework/core/event_trg_listen.h"
#include "framework/core/m_debug.h"

COMPONENT(EventTrgListen)
COMPONENT(RedDotManager)

EventTrgListen *EventTrgListen::Get(Object *go)
{
    if (go)
        return &go->getOrAdd<EventTrgListen>();
    MDebug::LogError("EventTriggerListener_go_is_NULL");
    return nullptr;
}

// Drag is not in this table because its callback also takes the movement; Deselect has no callback
// and only clears isSelected.
static constexpr std::pair<Pointer::Kind, EventTrgListen::VoidDelegate EventTrgListen::*> callbacks[] = {
    {Pointer::Click, &EventTrgListen::onClick},     {Pointer::Down, &EventTrgListen::onDown},
    {Pointer::Enter, &EventTrgListen::onEnter},     {Pointer::Exit, &EventTrgListen::onExit},
    {Pointer::Up, &EventTrgListen::onUp},           {Pointer::Select, &EventTrgListen::onSelect},
    {Pointer::EndDrag, &EventTrgListen::onDragOut},
};

// The wheel goes on to the list that the object may stand in.
bool EventTrgListen::takes(Pointer::Kind kind) const
{
    return kind != Pointer::Scroll;
}

void EventTrgListen::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    // Other kinds must leave the flag alone, or a click would end the selection.
    if (kind == Pointer::Select || kind == Pointer::Deselect)
        isSelected = kind == Pointer::Select;
    // Copies are called: a callback may replace itself.
    if (const VectorDelegate heard = kind == Pointer::Drag ? onDrag : nullptr)
        heard(object(), pointer.delta);
    for (const auto &[wanted, callback] : callbacks)
        if (const VoidDelegate heard = wanted == kind ? this->*callback : nullptr)
            heard(object());
}

void EventTrgListen::frame()
{
    // Not selected and no callback both give an empty delegate, so one test covers both.
    if (const VoidDelegate heard = isSelected ? onUpdateSelect : nullptr)
        heard(object());
}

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

const EventTrgListen::VoidDelegate *EventTrgListen::callback(Pointer::Kind kind) const
{
    switch (kind) {
    case Pointer::Click:
        return &onClick;
    case Pointer::Down:
        return &onDown;
    case Pointer::Enter:
        return &onEnter;
    case Pointer::Exit:
        return &onExit;
    case Pointer::Up:
        return &onUp;
    case Pointer::Select:
        return &onSelect;
    case Pointer::EndDrag:
        return &onDragOut;
    default:
        return nullptr;
    }
}

// The wheel goes on to the list that the object may stand in.
bool EventTrgListen::takes(Pointer::Kind kind) const
{
    return kind != Pointer::Scroll;
}

void EventTrgListen::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    if (kind == Pointer::Select || kind == Pointer::Deselect)
        isSelected = kind == Pointer::Select;
    if (kind == Pointer::Drag && onDrag)
        onDrag(object(), pointer.delta);
    const VoidDelegate *wanted = callback(kind);
    if (const VoidDelegate heard = wanted ? *wanted : nullptr) // a copy: it may be replaced meanwhile
        heard(object());
}

void EventTrgListen::frame()
{
    if (isSelected && onUpdateSelect)
        onUpdateSelect(object());
}

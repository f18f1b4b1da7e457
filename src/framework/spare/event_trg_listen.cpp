/*
 * Passes the pointer events of one UI object on to whatever callbacks are set on it. Kinds without
 * further data go through a table from kind to member, while a drag is told apart from it because
 * it carries the delta. Selection is remembered between events, so that frame() can report it
 * until a deselect or hiding ends it.
 */
#include "framework/spare/event_trg_listen.h"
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

// The callback is a copy, since it may replace itself.
template<class Callback, class... Args>
static void tell(Callback callback, Object &object, const Args &...args)
{
    // An event without a callback ends here, as calling an empty std::function throws.
    if (callback)
        callback(object, args...);
}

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
    // Deselect has no callback in the table; all it does is end the calls from frame().
    if (kind == Pointer::Select || kind == Pointer::Deselect)
        isSelected = kind == Pointer::Select;
    if (kind == Pointer::Drag)
        tell(onDrag, object(), pointer.delta);
    for (const auto &[wanted, callback] : callbacks)
        if (wanted == kind)
            tell(this->*callback, object());
}

void EventTrgListen::frame()
{
    if (isSelected)
        tell(onUpdateSelect, object());
}

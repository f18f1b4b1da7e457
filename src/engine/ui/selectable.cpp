#include "engine/ui/selectable.h"
#include "engine/draw/painter.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_steering.h"
COMPONENT(Button)

void Selectable::setInteractable(bool interactable)
{
    if (std::exchange(interactable_, interactable) != interactable)
        changed();
}

bool Selectable::answers() const
{
    if (!interactable_ || !isShown())
        return false;
    for (const Object *object = &this->object(); object; object = object->parent())
        if (const auto group = object->get<CanvasGroup>(); group && group->isShown()) {
            if (!group->interactable)
                return false;
            if (group->ignoreParentGroups)
                return true;
        }
    return true;
}

Theme::ButtonState Selectable::state() const
{
    using enum Theme::ButtonState;
    if (!answers())
        return Disabled;
    if (pressed)
        return Pressed;
    if (EventSystem::showsFocus() && EventSystem::selected() == &object())
        return Focused;
    return hovered ? Hover : Idle;
}

bool Selectable::takes(Pointer::Kind kind) const
{
    using enum Pointer::Kind;
    return kind == Down || kind == Up || kind == Click || kind == Enter || kind == Exit || kind == Select ||
           kind == Deselect;
}

void Selectable::pointer(Pointer::Kind kind, const Pointer &)
{
    switch (kind) {
    case Pointer::Down:
        pressed = true;
        break;
    case Pointer::Up:
        pressed = false;
        break;
    case Pointer::Enter:
        hovered = true;
        break;
    case Pointer::Exit:
        hovered = false;
        break;
    default:
        break;
    }
    changed();
}

// A pressed control gives way a little and one that does not answer is pale, whatever they look like.
void Selectable::prepare(Painter &painter) const
{
    if (!interactable_)
        painter.fade(0.6f);
    if (pressed && answers() && !KeySteering::fillsScreen(rect().onCanvas()))
        painter.place({}, 0, {0.97f, 0.97f});
}

void Selectable::paintOver(Painter &painter) const
{
    if (state() == Theme::ButtonState::Focused && !KeySteering::fillsScreen(rect().onCanvas()))
        KeySteering::paintRing(painter, rect().rect());
}

void Button::click()
{
    const Ref<Button> self = *this;
    for (const Call &call : std::vector(onClick))
        call(object());
    if (self)
        clicked();
}

void Button::pointer(Pointer::Kind kind, const Pointer &pointer)
{
    Selectable::pointer(kind, pointer);
    if (kind == Pointer::Click && answers())
        click();
}

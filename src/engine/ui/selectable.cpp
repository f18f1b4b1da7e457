#include "engine/ui/selectable.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/key_steering.h"
#include <algorithm>
#include <vector>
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
    if (pressed && hovered) // a finger that has left it still holds it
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

// --- It gives way under the finger, and springs back

namespace {
struct Spring {
    Ref<const Selectable> control;
    bool isHeld = false;
    float before = 0; // how deep it was when that changed; 1: pressed in
    double since = 0; // Time::sinceStart

    float depth() const
    {
        constexpr float secondsIn = 0.05f, secondsBack = 0.26f;
        const float time = float(Time::sinceStart - since) / (isHeld ? secondsIn : secondsBack);
        const float part = clamp(time, 0, 1);
        return isHeld ? 1 - (1 - before) * (1 - part) * (1 - part)
                      : before * (1 - part * part * part) * std::cos(part * 270 * Radians);
    }
    bool isAtRest() const { return depth() == float(isHeld); }
    void hold(bool held)
    {
        if (isHeld != held)
            *this = {control, held, depth(), Time::sinceStart};
    }
};
std::vector<Spring> springs; // of those that are held, or have been just now
} // namespace

static float depthOf(const Selectable &control, bool isHeld)
{
    std::erase_if(springs, [](const Spring &each) { return !each.control || !each.control->isShown(); });
    auto spring = std::ranges::find(springs, &control, [](const Spring &each) { return each.control.get(); });
    if (spring == springs.end()) {
        if (!isHeld)
            return 0;
        spring = springs.insert(spring, {control});
    }
    spring->hold(isHeld);
    const float depth = spring->depth();
    if (!spring->isAtRest())
        ++Object::revision; // the next frame shows it a little further
    else if (!isHeld)
        springs.erase(spring);
    return depth;
}

// One that does not answer is pale, whatever it looks like. A large one gives way by a smaller part.
void Selectable::prepare(Painter &painter) const
{
    if (!interactable_)
        painter.fade(0.8f);
    const float depth = depthOf(*this, pressed && state() == Theme::ButtonState::Pressed);
    if (depth == 0 || KeySteering::fillsScreen(rect().onCanvas()))
        return;
    const Rect area = rect().rect();
    const float scale = 1 - depth * std::min(0.05f, 14 / std::max(area.w, area.h));
    painter.place(area.center() * (1 - scale), 0, {scale, scale});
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

#include "engine/ui/key_steering.h"
#include "engine/core/stepping.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"

// Marks the button that enter presses while no control is chosen.
class DefaultButton final : public Component {};
COMPONENT(DefaultButton)

namespace {

struct Stop {
    Object *object;
    Vec2 middle;
    const ScrollView *list; // that it lies in
};

// Seen from outside its list, what is scrolled away waits just beyond the edge, in nobody's way.
Vec2 placeOf(const Stop &stop, const Stop &other)
{
    if (!stop.list || stop.list == other.list)
        return stop.middle;
    const Rect view = stop.list->rect().onCanvas();
    const Vec2 edge{clamp(stop.middle.x, view.x, view.right()), clamp(stop.middle.y, view.y, view.top())};
    return edge + (stop.middle - edge) * 0.001f;
}

bool isStop(const Object &object)
{
    bool found = false;
    object.eachComponent([&](Component &component) {
        const auto *target = component.as<PointerTarget>();
        if (!target || !target->isShown() || !(target->takes(Pointer::Click) || target->takes(Pointer::Down)))
            return;
        const auto *control = component.as<Selectable>();
        found |= !control || control->answers();
    });
    return found;
}

// Something lies above it, such as a window. What is scrolled away is as free as its list.
bool isCovered(const Object &object)
{
    const auto rect = object.get<RectTransform>();
    if (!rect)
        return false;
    const Object *view = EventRoutes::cutter(object, rect->onCanvas().center());
    const Object *seen = view ? view : &object;
    const Object *reached = EventRoutes::objectAt(seen->get<RectTransform>()->onCanvas().center());
    return !reached || !reached->isBelow(*seen);
}

// All that the pointer could press, if need be after scrolling.
std::vector<Stop> stops()
{
    std::vector<Stop> all;
    Canvas::eachFromTop([&](Object &object) {
        const auto rect = object.get<RectTransform>();
        if (rect && isStop(object) && !isCovered(object))
            all.push_back({&object, rect->onCanvas().center(), object.parent()->getAbove<ScrollView>()});
        return false;
    });
    return all;
}

// The nearest one in the direction, where what lies aside counts twice; at first the one at the top left.
Object *nextStop(const std::vector<Stop> &all, const Object *from, Vec2 direction)
{
    const auto here = std::ranges::find(all, from, &Stop::object);
    Object *best = nullptr;
    float least = INFINITY;
    for (const Stop &stop : all) {
        float far = stop.middle.x - 2 * stop.middle.y;
        if (here != all.end()) {
            const Vec2 way = placeOf(stop, *here) - placeOf(*here, stop);
            const float along = way.x * direction.x + way.y * direction.y;
            far = along > 1 ? along + 2 * std::abs(way.x * direction.y + way.y * direction.x) : INFINITY;
        }
        if (far < least) {
            least = far;
            best = stop.object;
        }
    }
    return best;
}

Object *nextStop(Vec2 direction)
{
    return nextStop(stops(), EventSystem::selected(), direction);
}

// Where nothing can be pressed, there may be more to read.
void scroll(Vec2 direction)
{
    ScrollView *view = nullptr;
    Canvas::eachFromTop([&](Object &object) {
        auto found = object.get<ScrollView>();
        if (found && found->follows(direction) && object.get<RectTransform>()) {
            const Object *reached = EventRoutes::objectAt(found->rect().onCanvas().center());
            view = reached && reached->isBelow(object) ? found : nullptr;
        }
        return view != nullptr;
    });
    if (view)
        view->scrollBy(direction * -80);
}

void steer(Vec2 direction)
{
    Object *selected = EventSystem::selected();
    if (auto control = selected ? selected->get<Selectable>() : nullptr; control && control->answers()) {
        bool used = true; // also by one that fails
        guarded(*control, [&] { used = control->arrow(direction); });
        if (used)
            return;
    }
    Object *next = nextStop(direction);
    if (!next)
        return scroll(direction);
    EventSystem::select(next);
    if (auto view = next->getAbove<ScrollView>(); view && next->get<RectTransform>())
        view->reveal(*next->get<RectTransform>());
}

bool isDefault(const Object &object)
{
    const auto mark = object.get<DefaultButton>();
    return mark && mark->isShown();
}

Object *defaultStop()
{
    for (const Stop &stop : stops())
        if (isDefault(*stop.object))
            return stop.object;
    return nullptr;
}

Ref<Object> held; // enter is down on it

void press()
{
    // What the pointer pressed last bears no mark, so the player means the gold button. Of two it is the one
    // that was selected, such as what a lesson points at below a notice.
    const Object *last = EventSystem::selected();
    if (!EventSystem::showsFocus() && !(last && isDefault(*last) && !isCovered(*last)) && defaultStop())
        EventSystem::select(nullptr);
    Ref<Object> selected = EventSystem::selected();
    if (!selected || !selected->isShown())
        selected = defaultStop();
    if (held || !selected)
        return;
    if (isCovered(*selected)) { // a window has opened above it: the keyboard moves there
        Object *wanted = defaultStop();
        return EventSystem::select(wanted ? wanted : nextStop({}));
    }
    if (auto control = selected->get<Selectable>()) {
        if (control->answers())
            guarded(*control, [&] { control->submit(); });
        return;
    }
    held = selected;
    Pointer pointer;
    pointer.object = pointer.pressed = held;
    EventRoutes::tell(held, Pointer::Down, pointer);
}

void release(bool clicks)
{
    const Ref<Object> object = std::exchange(held, {});
    Pointer pointer;
    pointer.object = object;
    EventRoutes::tell(object, Pointer::Up, pointer);
    if (clicks)
        EventRoutes::tell(object, Pointer::Click, pointer);
}

} // namespace

void KeySteering::keyDown(Key key)
{
    if (suspended)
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
    case Key::PageUp:
        return scroll({0, 4});
    case Key::PageDown:
        return scroll({0, -4});
    case Key::Enter:
    case Key::Space:
        return press();
    default:
        return;
    }
}

void KeySteering::keyUp(Key key)
{
    if (key == Key::Enter || key == Key::Space)
        release(true);
}

void KeySteering::letGo()
{
    release(false);
}

std::vector<const Object *> KeySteering::reachable()
{
    const auto all = stops();
    std::vector<const Object *> reached;
    if (const Object *first = nextStop(all, nullptr, {}))
        reached.push_back(first);
    for (size_t i = 0; i < reached.size(); ++i)
        for (const Vec2 direction : {Vec2{0, 1}, Vec2{0, -1}, Vec2{-1, 0}, Vec2{1, 0}})
            if (const Object *next = nextStop(all, reached[i], direction);
                next && !std::ranges::count(reached, next))
                reached.push_back(next);
    return reached;
}

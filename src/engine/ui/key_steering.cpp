#include "engine/ui/key_steering.h"
#include "engine/core/stepping.h"
#include "engine/core/time.h"
#include "engine/draw/painter.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/event_system.h"
#include "engine/ui/gold_button.h"
#include "engine/ui/image.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/slider.h"

COMPONENT(Answers)
COMPONENT(Bystander)
COMPONENT(DearButton)
COMPONENT(DefaultButton)
COMPONENT(OpenTab)
COMPONENT(TakeButton)
COMPONENT(WayBack)

namespace {

struct Stop {
    Object *object;
    Vec2 middle;
    const ScrollView *list; // that it lies in
};

// What is scrolled out of its list counts as lying just beyond the list's edge, when the keyboard comes from
// outside. So it is not taken for a neighbour of whatever lies there on the screen.
Vec2 placeOf(const Stop &stop, const Stop &other)
{
    if (!stop.list || stop.list == other.list)
        return stop.middle;
    const Rect view = stop.list->rect().onCanvas();
    const Vec2 edge{clamp(stop.middle.x, view.x, view.right()), clamp(stop.middle.y, view.y, view.top())};
    return edge + (stop.middle - edge) * 0.001f;
}

template<class Mark> bool bears(const Object &object)
{
    const auto mark = object.get<Mark>();
    return mark && mark->isShown();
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

// Whether something lies above it, such as a window. What is scrolled away is covered when its list is.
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

// All that the pointer could press, if need be after scrolling. What fills the screen, such as the shade
// around a lesson, counts only where there is nothing else.
std::vector<Stop> stops()
{
    std::vector<Stop> all;
    Canvas::eachFromTop([&](Object &object) {
        const auto rect = object.get<RectTransform>();
        if (rect && isStop(object) && !isCovered(object))
            all.push_back({&object, rect->onCanvas().center(), object.parent()->getAbove<ScrollView>()});
        return false;
    });
    const auto isGround = [](const Stop &stop) {
        return KeySteering::fillsScreen(EventRoutes::seenPart(*stop.object));
    };
    if (!std::ranges::all_of(all, isGround))
        std::erase_if(all, isGround);
    return all;
}

// A cell whose golden edge tells that it is chosen.
bool wearsEdge(const Object &object)
{
    const auto isEdge = [&](const Image *image) {
        return &image->object() != &object && image->isShown() && image->sprite().name() == "chosen";
    };
    return std::ranges::any_of(object.getAllBelow<Image>(), isEdge);
}

template<class Wanted> Object *firstStop(const std::vector<Stop> &all, Wanted isWanted)
{
    const auto found = std::ranges::find_if(all, [&](const Stop &stop) { return isWanted(*stop.object); });
    return found == all.end() ? nullptr : found->object;
}

bool isBystander(const Object &object)
{
    return bool(object.getAbove<Bystander>());
}

Vec2 sizeOf(const Stop &stop)
{
    const Rect area = stop.object->get<RectTransform>()->onCanvas();
    return {area.w, area.h};
}

// The arrows begin at the top left of what is seen, so that no list runs off from where the player is. What
// leads back comes last, and before it what stands beside.
float farFromStart(const Stop &stop)
{
    const bool isSeen = !stop.list || stop.list->rect().onCanvas().contains(stop.middle);
    const float later = bears<WayBack>(*stop.object) ? 1e5f
                        : isBystander(*stop.object)  ? 5e4f
                        : isSeen                     ? 0
                                                     : 1e4f;
    return stop.middle.x - 2 * stop.middle.y + later;
}

// What lies aside counts twice. To the left and right what stands in the same row comes first, and up and
// down what doesn't. The way that a list scrolls leads through all of it.
float farFrom(const Stop &here, const Stop &stop, Vec2 direction)
{
    const Vec2 way = placeOf(stop, here) - placeOf(here, stop);
    const float along = way.x * direction.x + way.y * direction.y;
    const float aside = std::abs(way.x * direction.y + way.y * direction.x);
    if (along <= 1)
        return INFINITY;
    const Vec2 size = sizeOf(stop), own = sizeOf(here);
    const bool isOtherRow = direction.x != 0 && 2 * aside > size.y + own.y;
    if (isOtherRow && bears<WayBack>(*stop.object)) // who comes to a row's end doesn't mean to leave
        return INFINITY;
    const bool isSameRow =
        direction.y != 0 && 2 * aside > size.x + own.x && 2 * along < std::max(size.y, own.y);
    const bool leavesList = here.list && stop.list != here.list && here.list->follows(direction);
    return along + 2 * aside + (isOtherRow || isSameRow ? 1e4f : 0) + (leavesList ? 5e3f : 0);
}

// The nearest one in the direction, or the first one when the arrows begin.
Object *nextStop(const std::vector<Stop> &all, const Object *from, Vec2 direction)
{
    const auto here = std::ranges::find(all, from, &Stop::object);
    Object *best = nullptr;
    float least = INFINITY;
    for (const Stop &stop : all) {
        const float far = here == all.end() ? farFromStart(stop) : farFrom(*here, stop, direction);
        if (far < least) {
            least = far;
            best = stop.object;
        }
    }
    return best;
}

// The controls that the keyboard was on, the latest last. When a window closes, the arrows go on from the
// last one that is still to be seen.
std::vector<Ref<Object>> trail;

void noteTrail()
{
    constexpr size_t most = 16;
    const Ref<Object> selected = EventSystem::selected();
    if (!selected)
        return;
    std::erase(trail, selected);
    trail.push_back(selected);
    if (trail.size() > most)
        trail.erase(trail.begin());
}

struct Move {
    Ref<Object> from, to;
    Vec2 direction;
} lastMove;

// Who comes to a list or a row of tabs from elsewhere, comes to the one that is chosen there.
Object *chosenBeside(const std::vector<Stop> &all, Object *next, const Object *from)
{
    if (!next || !from || from->isBelow(*next->parent()))
        return next;
    Object *found = firstStop(all, [&](const Object &object) {
        return object.parent() == next->parent() && (wearsEdge(object) || bears<OpenTab>(object));
    });
    return found ? found : next;
}

Object *nextStop(Vec2 direction)
{
    const std::vector<Stop> all = stops();
    const auto isHere = [&](const Ref<Object> &object) {
        return std::ranges::count(all, object.get(), &Stop::object) > 0;
    };
    const auto goesOn = [&](const Ref<Object> &object) {
        return isHere(object) && (object == EventSystem::selected() || !isBystander(*object));
    };
    const auto last = std::ranges::find_if(trail.rbegin(), trail.rend(), goesOn);
    Object *from = last == trail.rend() ? nullptr : last->get();
    const bool isWayBack = from && lastMove.to == from && lastMove.direction == direction * -1;
    Object *next = isWayBack && isHere(lastMove.from)
                       ? lastMove.from.get()
                       : chosenBeside(all, nextStop(all, from, direction), from);
    if (!next && from != EventSystem::selected())
        return from;
    lastMove = {from, next, direction};
    return next;
}

// For when an arrow finds no control: a list or a text on top of the screen scrolls in its direction.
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

Ref<Object> chosen; // by the arrows
// The control that enter has selected because no button was gold. When one turns gold, enter presses that
// instead.
Ref<Object> entered;

void steer(Vec2 direction)
{
    entered = nullptr;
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
    chosen = next;
    EventSystem::select(next);
    if (auto view = next->getAbove<ScrollView>(); view && next->get<RectTransform>())
        view->reveal(*next->get<RectTransform>());
}

// --- Enter

bool isGold(const Object &object)
{
    const auto button = object.get<GoldButton>();
    return button && button->isGold();
}

bool takes(const Object &object)
{
    return bears<TakeButton>(object) && isGold(object);
}

// Beside a pop-up without a shade the screen below still shines. Enter is for what shines on top, also when
// that has a price.
Object *goldStop()
{
    const std::vector<Stop> all = stops();
    Object *gold = firstStop(all, KeySteering::isGoldAndFree);
    if (gold && gold->get<GoldButton>()->window() != firstStop(all, isGold)->get<GoldButton>()->window())
        return nullptr;
    return gold || firstStop(all, takes) ? gold : firstStop(all, bears<DefaultButton>);
}

Object *takeStop()
{
    return firstStop(stops(), takes);
}

// What enter presses: the control with the ring, or the one that the game has selected, as a lesson does;
// else the gold button; else what the player has pressed last, such as a speech that goes on.
Object *meant()
{
    Object *last = EventSystem::selected();
    const bool isHere = last && last->isShown() && isStop(*last) && !isCovered(*last);
    if (isHere && last != entered && (EventSystem::showsFocus() || KeySteering::touched != last))
        return last;
    Object *gold = goldStop();
    return gold || !isHere || KeySteering::isDear(*last) || (last == entered && takeStop()) ? gold : last;
}

// The gold button that takes the price of what the player has chosen, such as goods in a list. The first
// enter only selects it, the second one pays. A press on a speech or on a tab is no choice, and one in
// another window chose nothing of what this one sells.
Object *priceStop()
{
    const Object *choice = KeySteering::choice.get();
    const bool isChoice = choice && !bears<OpenTab>(*choice) &&
                          !KeySteering::fillsScreen(choice->get<RectTransform>()->onCanvas());
    Object *price = isChoice ? firstStop(stops(), isGold) : nullptr;
    const bool isAboutIt =
        price && (price->getAbove<Answers>() || choice->isBelow(*price->get<GoldButton>()->window()));
    return isAboutIt ? price : nullptr;
}

bool isHeldBack(const Object &object)
{
    for (const Object *above = &object; above; above = above->parent())
        if (const auto group = above->get<CanvasGroup>(); group && group->isShown() && !group->interactable)
            return true;
    return false;
}

// A window that is still coming up holds its buttons back for a moment.
bool awaitsMainButton()
{
    bool awaits = false;
    Canvas::eachFromTop([&](Object &object) {
        awaits = (object.get<GoldButton>() || bears<DefaultButton>(object)) && isHeldBack(object) &&
                 !isCovered(object);
        return awaits;
    });
    return awaits;
}

double offeredAt = -1; // when enter came to a price by itself

// When enter has nothing to press, it selects a control of the window, for the next enter: the price of what
// the player has chosen, or else a control that neither costs anything nor leads back. Where something shines
// that nobody has chosen, such as an offer, enter leads past it: to the way back.
void enterWindow()
{
    entered = nullptr;
    if (awaitsMainButton())
        return;
    if (Object *price = priceStop())
        return EventSystem::select(price);
    if (Object *take = takeStop()) {
        offeredAt = Time::sinceStart;
        return EventSystem::select(take);
    }
    std::vector<Stop> all = stops();
    if (firstStop(all, isGold))
        entered = firstStop(all, bears<WayBack>);
    std::erase_if(all, [](const Stop &stop) {
        return KeySteering::isDear(*stop.object) || bears<WayBack>(*stop.object);
    });
    if (!entered)
        entered = nextStop(all, nullptr, {});
    EventSystem::select(entered.get());
}

// Where a control gives way to another in its place, such as "on" to "off", the keyboard stays there.
void followReplaced()
{
    const Object *gone = EventSystem::selected();
    if (!gone || gone->isShown() || !gone->parent() || !gone->get<RectTransform>())
        return;
    const Vec2 place = gone->get<RectTransform>()->onCanvas().center();
    Object *next = firstStop(stops(), [&](const Object &object) {
        return object.parent() == gone->parent() && object.get<RectTransform>()->contains(place);
    });
    if (!next)
        return;
    if (chosen == gone)
        chosen = next;
    EventSystem::select(next);
}

Ref<Object> held; // enter is down on it

void press(const Ref<Object> &object)
{
    if (auto control = object->get<Selectable>()) {
        if (control->answers())
            guarded(*control, [&] { control->submit(); });
        return;
    }
    held = object;
    Pointer pointer;
    pointer.object = pointer.pressed = held;
    EventRoutes::tell(held, Pointer::Down, pointer);
}

void press()
{
    if (held)
        return;
    const Ref<Object> object = meant();
    if (!object)
        return enterWindow();
    constexpr double seen = 0.3; // seconds, after which who presses it has seen the price
    if (KeySteering::isDear(*object) && Time::sinceStart - offeredAt < seen)
        return;
    const bool isSelected = object == EventSystem::selected(), isChosen = isSelected && object == chosen;
    // Enter on the open tab, on a cell that is chosen already, or on an amount changes nothing: it selects
    // the gold button instead.
    if (object->get<Slider>())
        KeySteering::choice = object;
    if (bears<OpenTab>(*object) || object->get<Slider>() ||
        (object == KeySteering::choice && wearsEdge(*object))) {
        Object *gold = goldStop();
        if (gold || (gold = priceStop())) {
            if (!bears<OpenTab>(*object))
                chosen = gold; // as if the arrows had: a question that follows is about the same choice
            return EventSystem::select(gold);
        }
        if (bears<OpenTab>(*object) && firstStop(stops(), isGold))
            return enterWindow();
    }
    KeySteering::choice = isChosen ? object : Ref<Object>();
    if (!isSelected)
        EventSystem::select(nullptr); // so that the next enter presses whatever is gold by then
    press(object);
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

// --- What the arrows have chosen

// White with a dark edge, for any ground.
void KeySteering::paintRing(Painter &painter, Rect around)
{
    const auto frame = [&](float out, float width, Color color) {
        painter.box({around.x - out, around.y - out, around.w + 2 * out, around.h + 2 * out},
                    {.radius = 8 + out, .fill = Color{0, 0, 0, 0}, .border = width, .rim = color});
    };
    frame(6, 6, Theme::Ink);
    frame(5, 4, {});
}

bool KeySteering::fillsScreen(Rect onCanvas)
{
    const Vec2 size = Canvas::screenSize();
    return onCanvas.w * onCanvas.h > size.x * size.y / 3;
}

// Controls wear their ring themselves, but a mask would cut it off.
void KeySteering::paintChosen(Painter &painter)
{
    const Object *object = EventSystem::showsFocus() ? EventSystem::selected() : nullptr;
    if (!object || !isStop(*object) || isCovered(*object))
        return;
    const bool wearsIt = object->get<Selectable>() && !object->getAbove<Mask>();
    const Rect seen = EventRoutes::seenPart(*object);
    if (!wearsIt && !fillsScreen(seen))
        paintRing(painter, seen);
}

bool KeySteering::isDear(const Object &object)
{
    return bears<DearButton>(object);
}

bool KeySteering::isGoldAndFree(const Object &object)
{
    return isGold(object) && !isDear(object);
}

bool KeySteering::keyDown(Key key)
{
    if (suspended || Time::sinceStart < restsUntil)
        return false;
    noteTrail();
    switch (key) {
    case Key::Up:
        steer({0, 1});
        return true;
    case Key::Down:
        steer({0, -1});
        return true;
    case Key::Left:
        steer({-1, 0});
        return true;
    case Key::Right:
        steer({1, 0});
        return true;
    case Key::Enter:
    case Key::Space:
        press();
        return true;
    case Key::PageUp:
        scroll({0, 4});
        return false;
    case Key::PageDown:
        scroll({0, -4});
        return false;
    default:
        return false;
    }
}

void KeySteering::submit()
{
    EventSystem::select(nullptr);
    for (const Stop &stop : stops())
        if (stop.object->get<GoldButton>())
            return press(stop.object);
}

void KeySteering::keyUp(Key key)
{
    if (key != Key::Enter && key != Key::Space)
        return;
    release(true);
    followReplaced();
}

void KeySteering::letGo()
{
    release(false);
}

const Object *KeySteering::gold()
{
    return goldStop();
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

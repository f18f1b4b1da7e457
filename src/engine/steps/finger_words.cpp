// The player's finger in steps files. It goes the way of a real one, so it reaches nothing that is covered.
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "engine/text/delimited.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_routes.h"
#include "engine/ui/event_system.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selectable.h"
#include "engine/world/camera.h"
#include "engine/world/collider.h"

// --- Where it goes, in points of the screen

static bool isOnScreen(Vec2 point)
{
    return Rect{0, 0, Canvas::screenSize().x, Canvas::screenSize().y}.contains(point);
}

// The middle, or else another spot of it that lies open. The player scrolls there first.
static Vec2 openSpotOf(RectTransform &rect, const std::function<bool(Object &)> &isMeant)
{
    // Goes from the innermost view outwards, and scrolls one only while something cuts off the
    // middle of the rectangle.
    for (const Object *above = rect.object().parent(); above; above = above->parent())
        if (const auto view = above->get<ScrollView>();
            view && EventRoutes::cutter(rect.object(), rect.onCanvas().center()))
            view->reveal(rect);

    // Measured after the scrolling, which may have moved it.
    const Rect area = rect.onCanvas();
    std::string hindrance;
    // Nine spots, the middle first. On an area 100 wide that starts at 0, they lie at 50, 15 and
    // 85 across.
    for (const float across : {0.5f, 0.15f, 0.85f})
        for (const float up : {0.5f, 0.15f, 0.85f}) {
            const Vec2 spot{area.x + area.w * across, area.y + area.h * up};
            if (!isOnScreen(Canvas::toScreen(spot)))
                continue;
            Object *reached = EventSystem::objectAt(spot);
            if (reached && isMeant(*reached))
                return Canvas::toScreen(spot);
            // The first spot on the screen gives the reason that is told. If it stays empty, no
            // spot was on the screen at all.
            if (hindrance.empty())
                hindrance = reached ? "it is covered by " + reached->path() : "the pointer passes through it";
        }
    throw StepFailed(hindrance.empty() ? "it lies off the screen" : hindrance);
}

static Vec2 spotInWorld(const Object &object)
{
    const auto camera = Camera::main();
    if (!camera)
        throw StepFailed("no camera sees the world");
    const auto collider = object.get<Collider>();
    // A collider's center stands for the thing where there is one, since its position may lie
    // elsewhere, such as at its foot.
    const Vec3 seen = camera->toScreen(collider ? object.world()(collider->center) : object.position());
    if (seen.z <= 0 || !isOnScreen(Vec2(seen)))
        throw StepFailed("it lies off the screen");
    if (const Object *above = EventSystem::objectAt(Canvas::toCanvas(Vec2(seen)));
        above &&
        !EventRoutes::taker(const_cast<Object *>(above), Pointer::Drag)) // a surface to pan by is clear
        throw StepFailed("it is covered by " + above->path());
    return Vec2(seen);
}

// Anything but two parts around a comma is no point, and spotOf then takes it for the name of a
// place.
static std::optional<Vec2> pointIn(const std::string &written)
{
    const auto numbers = split(written, ",");
    if (numbers.size() != 2)
        return {};
    const auto number = [](const std::string &text) {
        // The bool counts as 0 or 1, so "+200" loses its sign and "-50" keeps it.
        return Steps::number(text.substr(text.starts_with('+')));
    };
    return Vec2{number(numbers[0]), number(numbers[1])};
}

// "640,360" from the lower left corner, something on the canvas, or a thing in the world.
static Vec2 spotOf(const std::string &place)
{
    if (const auto point = pointIn(place))
        return *point;
    Object &object = Steps::find(place);
    const auto rect = object.get<RectTransform>();
    if (!rect)
        return spotInWorld(object);
    // What is reached may be a part of the object or something that holds it: a label is hit
    // through its button, and a button through its label.
    return openSpotOf(*rect,
                      [&](Object &reached) { return reached.isBelow(object) || object.isBelow(reached); });
}

// --- What it does

static void finger(InputEvent::Kind kind, Vec2 spot)
{
    EventSystem::handle({.kind = kind, .position = spot});
}

static void lift(Vec2 spot)
{
    finger(InputEvent::Kind::PointerUp, spot);
    finger(InputEvent::Kind::PointerGone, spot);
}

// One that takes clicks goes first, even if another that takes only the press lies nearer.
static Object *controlOf(Object &object)
{
    Object *clicked = EventRoutes::taker(&object, Pointer::Click);
    return clicked ? clicked : EventRoutes::taker(&object, Pointer::Down);
}

// Whether the control answers is settled before any scrolling. The spot is sought on the named
// object itself if it has a rectangle, and counts when a press there would go to the same control.
Vec2 Steps::spotToPress(Object &object)
{
    Object *control = controlOf(object);
    if (!control)
        throw StepFailed("it is no button");
    if (const auto button = control->get<Selectable>();
        !EventSystem::isOn() || (button && !button->answers()))
        throw StepFailed("it does not answer now");
    const auto own = object.get<RectTransform>();
    return openSpotOf(own ? *own : control->getOrAdd<RectTransform>(),
                      [&](Object &reached) { return controlOf(reached) == control; });
}

// True also when there is no control, so that pressControl stops waiting and spotToPress tells
// what is wrong.
static bool answers(Object &object)
{
    const Object *control = controlOf(object);
    const auto button = control ? control->get<Selectable>() : nullptr;
    return EventSystem::isOn() && (!button || (button->answers() && !button->isTooSoon()));
}

// Waits at most 15 times 0.1 seconds. The place is looked up anew each time and once more for the
// press, since an object found earlier may be gone after the frames in between.
static void pressControl(const StepWords &given)
{
    // The player waits for what is still coming up.
    for (int tenths = 0; tenths < 15 && !answers(Steps::find(given[0])); ++tenths)
        Steps::wait(0.1f);
    const Vec2 spot = Steps::spotToPress(Steps::find(given[0]));
    finger(InputEvent::Kind::PointerDown, spot);
    lift(spot);
}

static void tapSpot(const StepWords &given)
{
    // The spot is found once: the finger lifts where it went down, even if the thing moves
    // meanwhile. Unlike press, this doesn't ask whether a control answers.
    const Vec2 spot = spotOf(given[0]);
    finger(InputEvent::Kind::PointerDown, spot);
    Steps::runFrames(1);
    Steps::wait(given.size() > 1 ? Steps::number(given[1]) : 0);
    lift(spot);
}

// A goal with a sign, such as "+200,0", is meant from the start. There the finger rests, if it is told to.
static void drag(const StepWords &given, float restsFirst)
{
    constexpr int frames = 12;
    const bool isWay = given[1].starts_with('+') || given[1].starts_with('-');
    // From 640,360 the goal "+200,0" ends at 840,360, while "200,0" is a point of the screen. The
    // first sign alone decides, so a way to the left and up is "-50,20".
    const Vec2 from = spotOf(given[0]), to = spotOf(given[1]) + (isWay ? from : Vec2{});
    finger(InputEvent::Kind::PointerDown, from);
    Steps::wait(restsFirst);
    for (int frame = 1; frame <= frames; ++frame) {
        Steps::runFrames(1);
        // Each step is reckoned from the start, so no error adds up: on a way of 200, frame 3 is
        // at 50 and frame 12 exactly at the goal.
        finger(InputEvent::Kind::PointerMove, from + (to - from) * (float(frame) / frames));
    }
    Steps::runFrames(1);
    // The finger stays down at the goal for this time, before it lifts.
    Steps::wait(given.size() > 2 ? Steps::number(given[2]) : 0);
    lift(to);
}

static void dragSpot(const StepWords &given)
{
    drag(given, 0);
}

static void carrySpot(const StepWords &given)
{
    // The rest comes between the press and the first move.
    drag(given, 0.3f);
}

static const StepWord fingerWords[] = {
    {"press", "BUTTON", pressControl, StepWord::Move},
    {"tap", "PLACE [SECONDS]", tapSpot},
    {"drag", "FROM TO [SECONDS]", dragSpot},
    {"carry", "FROM TO [SECONDS]", carrySpot}, // as drag, once the finger has rested on it
};

#include "engine/stage/stage.h"
#include "engine/core/loop.h"
#include "engine/device/device.h"
#include "engine/steps/steps.h"
#include "engine/text/numbers.h"
#include "engine/ui/canvas.h"
#include "engine/ui/event_system.h"
#include "engine/ui/input_field.h"

void Stage::frame()
{
    const double seconds = screen.nextFrame();
    pace.frameTook(screen.busy());
    readInput();
    seeWhoLooksOn();
    Canvas::setScreenSize(screen.size());
    Device::width = screen.picture().width();
    Device::height = screen.picture().height();
    Loop::frame(float(seconds), 1 / 3.f);
    draw();
    followTyping();
    screen.show();
}

// Nobody tells of a button that is let go while the keys go to another program, or the app is hidden.
static void letGo()
{
    EventSystem::handle({InputEvent::Kind::AppHidden});
}

static void setFocus(bool hasFocus)
{
    if (std::exchange(Stage::hasFocus, hasFocus) && !hasFocus)
        letGo();
}

void Stage::readInput()
{
    const std::vector<InputEvent> events = screen.takeInput();
    if (!events.empty())
        touched = Time::sinceStart;
    for (const InputEvent &event : events)
        switch (event.kind) {
        case InputEvent::Kind::AppHidden:
            letGo();
            Loop::pause(true);
            break;
        case InputEvent::Kind::AppShown:
            Loop::pause(false);
            break;
        case InputEvent::Kind::Close:
            Loop::quit();
            break;
        default:
            EventSystem::handle(event);
        }
    setFocus(screen.hasFocus());
}

// A place where all is calm stands still when the player is away, and runs on softly when he is back.
void Stage::seeWhoLooksOn()
{
    constexpr double patience = 60;
    const bool isWatched = hasFocus && Time::sinceStart < touched + patience;
    if (!std::exchange(world.isWatched, isWatched) && isWatched)
        Crossing::begin();
}

float Stage::left() const
{
    return (1 - crossed) * (1 - crossed) * (1 - crossed);
}

// Quick at first and then softer. A hitch, such as a new window brings, doesn't cut it short.
void Stage::cross()
{
    constexpr float length = 0.16f, longestStep = 1 / 30.f;
    if (std::exchange(crossings, Crossing::begun) != Crossing::begun)
        crossed = 0;
    if (drawnOn != screen.pictures()) // a new, blank picture: there is nothing to fade from
        crossed = 1;
    if (crossed >= 1)
        return;
    const float before = left();
    crossed = std::min(crossed + std::min(Time::unscaledDelta, longestStep) / length, 1.f);
    screen.painter().approach(1 - left() / before);
}

void Stage::draw() &
{
    constexpr float rise = 24, bare = 0.45f; // for this part of the time a new page is empty
    cross();
    const float there = Arrival::page ? clamp((crossed - bare) / (1 - bare), 0, 1) : 1;
    Arrival::below = std::round(rise * (1 - there) * (1 - there));
    Arrival::opacity = there;
    // Object::revision tells of each change on the canvas, but not of moving figures: while the world is
    // seen, every frame is drawn.
    if (drawn == Object::revision && drawnOn == screen.pictures() && !showsWorld && below == Arrival::below &&
        opacity == Arrival::opacity)
        return;
    below = Arrival::below, opacity = Arrival::opacity;
    drawn = Object::revision;
    drawnOn = screen.pictures();
    showsWorld = world.paint(screen.painter(), screen.size(), Canvas::paintAll, pace.share());
}

// Tells the device where it may show its keyboard, or suggestions.
void Stage::followTyping()
{
    const InputField *field = EventSystem::typing();
    std::optional<Rect> now;
    if (field) {
        now = field->rect().onCanvas();
        const Vec2 corner = Canvas::toScreen({now->x, now->y});
        now->x = corner.x, now->y = corner.y;
    }
    if (now == typing)
        return;
    typing = now;
    screen.typeInto(typing ? &*typing : nullptr);
}

// On a screen of another size the game goes on for a frame first, so that all has found its place.
static void writePicture(const StepWords &given)
{
    const auto pixels = [&](size_t word, int usual) {
        return given.size() > word ? toInt(given[word]).value_or(usual) : usual;
    };
    Screen screen(pixels(1, 1280), pixels(2, 720));
    if (Canvas::screenSize() != screen.size()) {
        Canvas::setScreenSize(screen.size());
        Loop::frame(1.f / 60);
    }
    Stage stage(screen);
    stage.draw();
    screen.show();
    if (!screen.picture().save(given[0]))
        throw StepFailed("cannot write " + given[0]);
}
static const StepWord picture("picture", "FILE [WIDTH] [HEIGHT]", writePicture);

// For what goes on by itself, such as a fight. The pictures are named after the tenths of a second.
static struct {
    std::string folder;
    int every = 0, frame = 0;
} film;
static const Loop::Turn films(Loop::Screen, [] {
    if (film.every > 0 && film.frame++ % film.every == 0)
        writePicture({film.folder + "/" + std::to_string(100000 + film.frame / 6).substr(1) + ".png"});
});
static const StepWord filmWord("film", "FOLDER SECONDS", [](const StepWords &given) {
    film = {given[0], int(Steps::number(given[1]) * 60)};
});
static const StepWord focus("focus", "YES-OR-NO",
                            [](const StepWords &given) { setFocus(given[0] == "yes"); });

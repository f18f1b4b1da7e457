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
    constexpr double patience = 60, pause = 1;
    world.isTouched = Time::sinceStart < touched + pause;
    const bool isWatched = hasFocus && Time::sinceStart < touched + patience;
    if (!std::exchange(world.isWatched, isWatched) && isWatched)
        Crossing::begin();
}

// --- From one picture to the next

static constexpr float fades = 0.16f; // seconds

// Quick at first and then softer.
static float left(float seconds)
{
    const float part = std::min(seconds / fades, 1.f);
    return (1 - part) * (1 - part) * (1 - part);
}

// With pixels of its own, since the picture's may be the window's.
static void copy(const Picture &picture, Picture &to)
{
    if (to.width() != picture.width() || to.height() != picture.height())
        to = Picture(picture.width(), picture.height());
    for (int y = 0; y < picture.height(); ++y)
        std::copy_n(picture.row(y), picture.width(), to.row(y));
    to.touch();
}

// A hitch, such as a new window brings, doesn't cut it short.
void Stage::cross()
{
    constexpr float longestStep = 1 / 30.f, whole = 1;
    const bool fadesNow = Arrival::way == Arrival::Fade;
    if (std::exchange(crossings, Crossing::begun) != Crossing::begun) {
        crossed = 0;
        slides = !fadesNow;
        if (slides)
            copy(screen.picture(), before);
    }
    if (drawnOn != screen.pictures()) // a new, blank picture: there is nothing to come from
        crossed = whole;
    const float since = crossed;
    crossed = std::min(crossed + std::min(Time::unscaledDelta, longestStep), whole);
    if (crossed >= Arrival::length())
        slides = false;
    if (fadesNow && since < fades)
        screen.painter().approach(1 - left(crossed) / left(since));
}

void Stage::draw() &
{
    cross();
    Arrival::seconds = Arrival::page ? std::min(crossed, Arrival::length()) : Arrival::length();
    Arrival::before = slides ? &before : nullptr;
    // Figures move without telling; the canvas tells of each change.
    if (drawn == Object::revision && drawnOn == screen.pictures() && !showsWorld &&
        arrived == Arrival::seconds)
        return;
    arrived = Arrival::seconds;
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

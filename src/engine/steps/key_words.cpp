// The keyboard in steps files: "key J" strikes a key, "key W 2" holds it for two seconds, and "key W down"
// until "key W up".
#include "engine/steps/steps.h"
#include "engine/ui/event_system.h"

// Names must match to the letter, capitals included; any other fails the step.
static Key keyNamed(std::string_view name)
{
    using enum Key;
    static constexpr std::pair<std::string_view, Key> keys[] = {
        {"Back", Back},
        {"Enter", Enter},
        {"Space", Space},
        {"Tab", Tab},
        {"Up", Up},
        {"Down", Down},
        {"Left", Left},
        {"Right", Right},
        {"Backspace", Backspace},
        {"Delete", Delete},
        {"Home", Home},
        {"End", End},
        {"PageUp", PageUp},
        {"PageDown", PageDown},
        {"W", W},
        {"A", A},
        {"S", S},
        {"D", D},
        {"J", J},
        {"K", K},
        {"L", L},
        {"U", U},
        {"I", I},
        {"O", O},
        {"R", R},
        {"0", Digit0},
        {"1", Digit1},
        {"2", Digit2},
        {"3", Digit3},
        {"4", Digit4},
    };
    for (const auto &[called, key] : keys)
        if (called == name)
            return key;
    throw StepFailed("no key has this name");
}

static void strikeKey(const StepWords &given)
{
    const Key key = keyNamed(given[0]);
    // Without a second word the key is held for "0" seconds, which the wait below raises to a
    // sixtieth.
    const std::string how = given.size() > 1 ? given[1] : "0";
    if (how != "up")
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
    // Leaves the key held while later steps run, until a step with "up" lets it go.
    if (how == "down")
        return;
    // Only a time gets here as a number: "down" has returned, and "up" skips both the press and
    // the wait. The wait lies between the two events, so the game can run while the key is down.
    if (how != "up")
        Steps::wait(std::max(Steps::number(how), 1.f / 60));
    EventSystem::handle({.kind = InputEvent::Kind::KeyUp, .key = key});
}

static const StepWord keyWord("key", "NAME [SECONDS-OR-down-OR-up]", strikeKey);

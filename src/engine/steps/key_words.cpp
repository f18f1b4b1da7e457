// The keyboard in steps files: "key J" taps a key, "key W down" holds it until "key W up".
#include "engine/core/loop.h"
#include "engine/steps/steps.h"
#include "engine/ui/event_system.h"

static Key keyNamed(std::string_view name)
{
    static constexpr std::pair<std::string_view, Key> keys[] = {
        {"Up", Key::Up},       {"Down", Key::Down}, {"Left", Key::Left}, {"Right", Key::Right},
        {"Enter", Key::Enter}, {"W", Key::W},       {"A", Key::A},       {"S", Key::S},
        {"D", Key::D},         {"J", Key::J},       {"0", Key::Digit0},  {"1", Key::Digit1},
        {"2", Key::Digit2},    {"3", Key::Digit3},  {"4", Key::Digit4},
    };
    for (const auto &[called, key] : keys)
        if (called == name)
            return key;
    throw StepFailed("no key has this name");
}

static void strikeKey(const StepWords &given)
{
    const Key key = keyNamed(given[0]);
    const std::string how = given.size() > 1 ? given[1] : "";
    if (how != "up")
        EventSystem::handle({.kind = InputEvent::Kind::KeyDown, .key = key});
    if (how.empty())
        Loop::frame(1.f / 60);
    if (how != "down")
        EventSystem::handle({.kind = InputEvent::Kind::KeyUp, .key = key});
}

static const StepWord keyWord("key", "KEY [down-OR-up]", strikeKey);

// The words that every game needs, but for those of fingers and keys.
#include "engine/core/draws.h"
#include "engine/core/loop.h"
#include "engine/core/mistakes.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/steps/finding.h"
#include "engine/steps/steps.h"
#include "engine/store/files.h"
#include "engine/store/new_entries.h"
#include "engine/store/preferences.h"
#include "engine/text/dates.h"
#include "engine/text/numbers.h"
#include "engine/ui/input_field.h"

#include <filesystem>

// --- What is to be seen and saved

static void compare(const std::string &found, const StepWords &given)
{
    const bool part = given[1] == "contains";
    const std::string &wanted = given.back();
    if (part ? found.find(wanted) == std::string::npos : found != wanted)
        throw StepFailed("found \"" + found + '"');
}

static void expectText(const StepWords &given)
{
    compare(Steps::read(given[0]), given);
}
static void expectSaved(const StepWords &given)
{
    compare(preferences().asText(given[0]), given);
}
static void expectShown(const StepWords &given)
{
    Steps::find(given[0]);
}

static void expectHidden(const StepWords &given)
{
    if (Steps::isShown(given[0]))
        throw StepFailed(given[0] + " is shown");
}

// Whether a second comes that needs hardly a new picture. A clock may tick.
static void expectRest(const StepWords &)
{
    for (int second = 0; second < 20; ++second) {
        int changes = 0;
        for (int frame = 0; frame < 60; ++frame) {
            const uint64_t before = Object::revision;
            Steps::runFrames(1);
            changes += Object::revision != before;
        }
        if (changes <= 3)
            return;
    }
    throw StepFailed("something moves on and on, so each frame needs a new picture");
}

static void expectMistake(const StepWords &given)
{
    if (Mistakes::take(given[0]).empty())
        throw StepFailed("no such mistake came to light");
}

// --- Playing

static void callOperation(const StepWords &given)
{
    const Argument argument = given.size() > 2 ? Argument(given[2]) : Argument();
    if (!Steps::find(given[0]).send(given[1], argument))
        throw StepFailed("it has no operation " + given[1] + " that takes this");
}

// For what takes a player's patience, such as a fight: the steps in turn, again and again.
static void repeatUntil(const StepWords &given)
{
    constexpr int mostTurns = 2000;
    for (size_t turn = 0; !Steps::isShown(given[0]); ++turn) {
        if (turn == mostTurns)
            throw StepFailed("it never came");
        Steps::play(given[1 + turn % (given.size() - 1)]);
    }
}

static InputField &fieldAt(const std::string &place)
{
    InputField *field = Steps::find(place).getBelow<InputField>();
    if (!field)
        throw StepFailed("nobody can type there");
    return *field;
}

static void expectTyping(const StepWords &given)
{
    if (!fieldAt(given[0]).isTyping())
        throw StepFailed("another has the keyboard");
}

static void typeText(const StepWords &given)
{
    const Ref<InputField> field = fieldAt(given[0]);
    field->set(given[1]);
    field->ended(field->text());
}

static void writeSave(const StepWords &given)
{
    const auto heard = std::exchange(onNewPreference, nullptr);
    if (const auto number = toInt(given[1]))
        preferences().setInt(given[0], *number);
    else
        preferences().setString(given[0], given[1]);
    onNewPreference = heard;
}

// Without a display the frames outrun the disk, and a step would lose patience before it has answered.
static bool isDiskPlayed = false;
static const Loop::Turn keepPace(Loop::Screen, [] {
    if (isDiskPlayed)
        waitForDisk();
});

// The disk takes no save from now on, or takes them again.
static void fillDisk(const StepWords &given)
{
    isDiskPlayed = true;
    const std::string fresh = preferences().path() + ".new";
    finishWriting();
    std::filesystem::remove(fresh);
    if (given[0] == "full")
        std::filesystem::create_directory(fresh);
}
static const StepWord disk("disk", "FULL-OR-FREE", fillDisk);

static void setClock(const StepWords &given)
{
    const std::optional<DateTime> time = DateTime::parse(given[0]);
    if (!time)
        throw StepFailed("that is no date");
    Clock::set(time->toUnix());
}

static void scriptDraws(const StepWords &given)
{
    std::vector<float> next;
    for (const std::string &number : given)
        next.push_back(toFloat(number).value_or(0));
    Draws::script(next);
}

static const StepWord words[] = {
    {"expect", "PLACE [contains] TEXT", expectText, StepWord::Reading},
    {"saved", "ENTRY [contains] TEXT", expectSaved, StepWord::Reading},
    {"shown", "PLACE", expectShown, StepWord::Check},
    {"hidden", "PLACE", expectHidden, StepWord::Check},
    {"typing", "FIELD", expectTyping, StepWord::Check},
    {"rests", "", expectRest},
    {"mistake", "TEXT", expectMistake, StepWord::Check},

    {"call", "PLACE OPERATION [ARGUMENT]", callOperation},
    {"until", "PLACE STEP [STEP...]", repeatUntil},
    {"type", "FIELD TEXT", typeText},
    {"wait", "SECONDS", [](const StepWords &given) { Steps::wait(Steps::number(given[0])); }},
    {"frames", "COUNT", [](const StepWords &given) { Steps::runFrames(int(Steps::number(given[0]))); }},
    {"pause", "", [](const StepWords &) { Loop::pause(true); }},
    {"resume", "", [](const StepWords &) { Loop::pause(false); }},
    {"draws", "NUMBER [NUMBER...]", scriptDraws},

    {"save", "ENTRY TEXT", writeSave, StepWord::Before},
    {"clock", "DATE", setClock, StepWord::Outside},
    {"speaks", "LANGUAGE COUNTRY",
     [](const StepWords &given) { Device::languageCode = given[0], Device::countryCode = given[1]; },
     StepWord::Before},
    {"online", "YES-OR-NO", [](const StepWords &given) { Device::online = given[0] == "yes"; },
     StepWord::Outside},
};

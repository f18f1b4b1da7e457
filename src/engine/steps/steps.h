#pragma once

#include "engine/core/event.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <vector>

// Feature tests play the game from a text file, one step a line:
//
//     clock "01/05/2024 08:30:00"
//     open EnergyWindow
//     press EnergyWindow/Buy
//     expect EnergyWindow.energy 50       # waits for it, a few seconds of game time at most
//     restart                             # a new run on the same data
//
// A step is a word and what it needs; texts with blanks stand in quotes. Any floor adds words of its own in
// the .cpp that knows how: static const StepWord word("open", "WINDOW", [](const StepWords &given) { ... });
using StepWords = std::vector<std::string>;

struct StepWord {
    enum Kind {
        Act,
        Move,  // what a player does after a look at the screen, which takes half a second; it is tried again
               // as a check is
        Check, // fails as long as it does not hold; it is asked again each frame for a while
        Reading, // a check that may depend on the player's language
        Outside, // sets up what is not the game: said before the first other step, it comes before the game
                 // starts, and it holds in later runs too
        Before,  // the same for what the game finds on the disk, which later runs have changed
    };

    // `needs` names what has to follow, "[...]" what may.
    StepWord(std::string name, std::string needs, std::function<void(const StepWords &)> run, Kind kind = Act,
             std::vector<std::string> then = {});

    std::string name, needs;
    std::function<void(const StepWords &)> run;
    Kind kind;
    std::vector<std::string> then; // steps that follow each of its own
};

// Thrown by a step that cannot be done, or does not hold; its text tells what was found instead. What is long
// to tell comes after it, unless the step is tried again.
struct StepFailed : std::runtime_error {
    explicit StepFailed(const std::string &text, std::function<std::string()> more = {})
        : runtime_error(text), more(std::move(more))
    {
    }
    std::function<std::string()> more;
};

// Thrown by a step that ends the run as if the game were killed. It is played again in the next run.
struct StepGoesOnInNewRun {};

// For those who write words, and those who watch.
namespace Steps {
void play(const std::string &line); // one step as part of another
void runFrames(int count);
void wait(float seconds);
float number(const std::string &word);    // the step fails when it is none
void leaveTrail(const std::string &line); // the last lines are told when the step fails, even by a crash

extern Event<> playerLooks; // before each move, and at the end of a run
}

// Plays a file without waiting for real time. The first step that fails ends it, and is named with its line;
// so does one during which a mistake comes to light, unless the next step expects that.
//
// When `translate` then says that it has prepared a fresh game in another language, the file is played once
// more. Where a step reads a text, that play only waits as long as the first one did.
bool playSteps(const std::string &file, const std::function<void()> &startGame,
               const std::function<bool()> &translate = {});

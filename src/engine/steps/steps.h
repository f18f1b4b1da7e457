#pragma once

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
        Check,   // fails as long as it does not hold; it is asked again each frame for a while
        Outside, // sets up what is not the game: said before the first other step, it comes before the game
                 // starts, and it holds in later runs too
        Before,  // the same for what the game finds on the disk, which later runs have changed
    };

    // `needs` names what has to follow, "[...]" what may.
    StepWord(std::string name, std::string needs, std::function<void(const StepWords &)> run,
             Kind kind = Act);

    std::string name, needs;
    std::function<void(const StepWords &)> run;
    Kind kind;
};

// Thrown by a step that cannot be done, or does not hold; its text tells what was found instead.
struct StepFailed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Plays a file without waiting for real time. The first step that fails ends it, and is named with its line.
bool playSteps(const std::string &file, const std::function<void()> &startGame);

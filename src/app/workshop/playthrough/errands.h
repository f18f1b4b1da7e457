#pragma once
#include <functional>
#include <span>

namespace playthrough {

// Something that the player does whenever it is due. It begins at the main menu, and may end anywhere.
struct Errand {
    const char *name;
    bool (*isDue)();
    void (*run)();
};

void runErrand(const char *name, const std::function<void()> &run); // and goes home; a failed one is told

std::span<const Errand> collecting(); // what the game gives for nothing
std::span<const Errand> watching();   // what videos bring, when there are any
std::span<const Errand> growing();    // what makes the team stronger
std::span<const Errand> spending();   // what money and diamonds buy
void playModes();                     // those that are open, as often as a day is worth
void payVisits();                     // to the features without a fight, as each opens

bool hasEnergyForStage();
void playStory(); // one fight: the next stage, or an old one for its drops

int owned(int item);

} // namespace playthrough

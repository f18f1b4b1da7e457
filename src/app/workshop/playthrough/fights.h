#pragma once

namespace playthrough {

struct Fight {
    bool isWon;
    int seconds, power;
    int health; // the least that the team had, in percent
};

void playOpening(int taste); // from the very first screen until a hero and its companion are chosen

// Each plays the fight that has been entered, up to its result window.
Fight fight();
void fightStage(); // of the story; a new one goes into the diary
bool isFightOver();

} // namespace playthrough

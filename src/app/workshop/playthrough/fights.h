#pragma once

namespace playthrough {

struct Fight {
    bool isWon;
    int seconds, power;
    int health; // the least that the team had, in percent
    int stars;  // of a stage: one less for each hero who fell
};

void playOpening(int taste); // from the very first screen until a hero and its companion are chosen

// There are two players: one strikes on whatever comes, the other fights as a person would.
inline bool isNimble = false;
void fightNimbly(); // for some seconds

// Each plays the fight that has been entered, up to its result window.
Fight fight();
void fightStage(); // of the story; a new one goes into the diary
bool isFightOver();

} // namespace playthrough

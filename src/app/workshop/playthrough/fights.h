#pragma once

namespace playthrough {

struct Fight {
    bool isWon;
    int seconds, power;
    int health;  // the least that the team had, in percent
    int weakest; // the same of the hero who had the least
    int stars;   // of a stage: one less for each hero who fell
};

void playOpening(int taste); // from the very first screen until a hero and its companion are chosen

// Who plays: one strikes on whatever comes, one also runs about, but minds no mark, and one fights as a
// person would who knows the game.
enum class Manner { Standing, Careless, Nimble };
inline Manner manner = Manner::Standing;
void fightNimbly(); // for some seconds

// Each plays the fight that has been entered, up to its result window.
Fight fight();
void fightStage(); // of the story; a new one goes into the diary
bool isFightOver();

} // namespace playthrough

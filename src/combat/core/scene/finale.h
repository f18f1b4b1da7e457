// How a fight's end looks: the last blow, while all is slow, and the way to the winners. Nothing is decided
// here.
#pragma once
#include "engine/math/vector.h"

class Enemy;
class Object;
class Player;

namespace combat::finale {

// The view closes in on the one who fell, and on his winner. Returns the real seconds before which nobody can
// skip that.
float begin();
void burst(const Enemy &helper, int turn);                        // one after the other
void leapIn(Player &winner, Vec3 before, int turn);               // to where he stands now
void flyTo(Object &winCamera, const Player &winner, Vec3 fought); // from where the fight was seen

} // namespace combat::finale

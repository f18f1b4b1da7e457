// How a fight's end looks: the last blow, while all is slow, and the way to the winners. It counts for
// nothing.
#pragma once
#include "engine/math/vector.h"

class Enemy;
class Object;
class Player;

namespace combat::finale {

// The view closes in on the one who fell, and on his winner. The result is for how many real
// seconds nobody can skip it.
float begin();
void burst(const Enemy &helper, int turn);                        // one after the other
void leapIn(Player &winner, Vec3 before, int turn);               // to where he stands now
void flyTo(Object &winCamera, const Player &winner, Vec3 fought); // from where the fight was seen

} // namespace combat::finale

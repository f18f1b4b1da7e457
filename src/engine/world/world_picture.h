#pragma once
#include "engine/math/vector.h"

class Object;
class Painter;
class Picture;

// Draws what the shown cameras see, one over the other. False when that is what the picture shows already.
bool drawWorld(Picture &picture);
// What stands below an object, alone and before no background: a hero in a window. It is seen along z, and as
// much of it as `height` says, in the object's own space.
void drawModel(Picture &picture, const Object &place, float height);

// The whole screen: the world, and over it the names that stand in it. `size` is the canvas's. False, and
// nothing is painted, when the world looks as before and `anyway` is not set.
bool paintWorld(Painter &painter, Vec2 size, int width, int height, bool anyway = true);

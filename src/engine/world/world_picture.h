#pragma once
#include "engine/math/vector.h"

class Camera;
class Painter;
class Picture;

// Draws what the shown cameras see, one over the other. False when that is what the picture shows already.
bool drawWorld(Picture &picture);
// The same for one camera alone, shown or not: for a hero in a window.
void drawWorld(Picture &picture, const Camera &camera);

// The whole screen: the world, and over it the names that stand in it. `size` is the canvas's.
void paintWorld(Painter &painter, Vec2 size, int width, int height);

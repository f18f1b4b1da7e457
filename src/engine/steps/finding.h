// How steps name things. A place is written "Window/Button", where each name may lie anywhere below the one
// before; "List/Cell[2]" is the third of its name. A field is "Window.price", or "Window.cells.0.count" for
// one of many. Only what is shown is found; otherwise the step fails.
#pragma once
#include "engine/math/vector.h"
#include <string>

class Object;

namespace Steps {
Object &find(const std::string &place);
bool isShown(const std::string &place);
std::string read(const std::string &place); // the texts below an object, or the value of a field
Vec2 spotToPress(Object &control);          // on the screen, after scrolling there; fails as `press` does
}

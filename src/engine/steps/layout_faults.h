#pragma once
#include <string>
#include <vector>

class Object;

// What a player would find wrong with these parts of the canvas as they stand now, a line for each: texts
// that are cut, too small or no texts at all, and controls that are in each other's way or out of reach.
// Nothing is drawn for it.
std::vector<std::string> layoutFaults(const std::vector<const Object *> &parts);

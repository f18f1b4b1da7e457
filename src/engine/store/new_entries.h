#pragma once
#include <functional>
#include <string>

// For tests: hears of each preference that the game sets and that was not there. Not of what it finds on the
// disk.
inline std::function<void(const std::string &name)> onNewPreference;

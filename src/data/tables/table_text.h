#pragma once
#include <string>

// Rows hold text keys. This gives the text of the tables' own keys in the player's language; text() that of
// the windows'.
std::string tableText(const std::string &key);

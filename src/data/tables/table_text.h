#pragma once
#include <string>

// Rows hold text keys. These give the text in the player's language: of the tables' own keys, and of the
// windows'.
std::string tableText(const std::string &key);
std::string uiText(const std::string &key);

#pragma once
#include <optional>
#include <string>

// A file that came with the game, as it is; none when it can't be read.
std::optional<std::string> readShippedFile(const std::string &path);

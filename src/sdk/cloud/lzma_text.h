#pragma once
#include "engine/core/outside.h"
#include <string>
#include <string_view>

// LZMA as cloud copies hold it: 13 bytes (the coder's properties, the dictionary's size, the length of what
// was packed), then the packed bytes without an end mark.
std::string CompressFileLZMA(std::string_view bytes);
std::string DecompressFileLZMA(std::string_view packed); // throws a std::runtime_error when it is damaged

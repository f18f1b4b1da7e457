#pragma once
#include <string>

// This day as it stands in the names of records: "2026_1_5".
std::string todaysName(const char *separator = "_");

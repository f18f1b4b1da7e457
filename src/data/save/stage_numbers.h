#pragma once
#include "engine/text/ordered_map.h"
#include <string>

// A number for each stage, as a save entry holds them: "1_3,2_2,5_1".
using StageNumbers = OrderedMap<std::string, int>;
void readStageNumbers(const std::string &key, StageNumbers &into);
std::string stageNumbersText(const StageNumbers &numbers);

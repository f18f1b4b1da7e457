#pragma once
#include "engine/text/ordered_map.h"
#include <string>

// A number for each stage: "1_3,2_2,5_1". What cannot be read is named in the log and left out.
using StageNumbers = OrderedMap<std::string, int>;
void readStageNumbers(const std::string &text, StageNumbers &into);
std::string stageNumbersText(const StageNumbers &numbers);

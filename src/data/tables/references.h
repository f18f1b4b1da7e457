#pragma once
#include <string>
#include <vector>

// Names every id and every text key that a row refers to and that no table has: "Hero, row 12: Skill names no
// skill 117". Looks at the tables that were read.
std::vector<std::string> brokenReferences();

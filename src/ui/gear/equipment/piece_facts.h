#pragma once
#include "ui/kit/fwd.h"
#include <string>

struct EquipmentData;

// What a piece adds, in a list of Facts: its two main stats, and of the best pieces the further attributes.
// With `nextLevel` the main stats also show what they will be there.
void showPieceFacts(CellList &facts, const EquipmentData &piece, const std::string &sign, int nextLevel = 0);
void showExtraAttribute(FactLine &fact, int attributeId); // in the colour of its strength

#pragma once
#include <ft2build.h>
#include FT_OUTLINE_H

// Gives the strokes of a character round ends and soft joints. An em is measured in the outline's units. A
// stroker rounds by itself, and takes three times as long for curves: it gets bevels of the same size.
void roundCorners(FT_Library library, FT_Outline &outline, float em, bool isForStroker);

// Sprites without a file of their own. A name is a thing of assets/signs ("chest"), an emoji, or a row of a file
// in assets/icons that puts an icon together from those: see docs/icons.md.
#pragma once
#include "engine/draw/painter.h"
#include <string_view>

bool hasIcon(std::string_view name);

// In the middle of the area, as large as a square fits. A name that means nothing is an error in the log.
void paintIcon(Painter &painter, const Rect &area, std::string_view name, const PictureLook &look = {});

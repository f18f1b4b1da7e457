// Sprites without a file of their own. A name is a thing of assets/signs ("chest"), an emoji, or a row of a
// file in assets/icons that puts an icon together from those: see docs/icons.md.
#pragma once
#include "engine/draw/painter.h"
#include <optional>
#include <string_view>

bool hasIcon(std::string_view name);

// Beside the heroes a sign would look like a sticker: a large icon shows a thing, which stands on something.
bool isLargeIcon(const Rect &area);

// What is below a large one. Nothing: it casts no shadow.
struct IconGround {
    bool isThere = false;
    std::optional<float> height{}; // of a plate on which it is set down
};

// In the middle of the area, as large as a square fits. A name that means nothing is an error in the log.
void paintIcon(Painter &painter, const Rect &area, std::string_view name, const PictureLook &look = {},
               const IconGround &ground = {});

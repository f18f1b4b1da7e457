#pragma once
#include "engine/draw/painter.h"
#include <string_view>

// A sprite without art is drawn from its name: words in it choose the shape (a hero, a sword, a gem, a chest,
// an arrow ...), the name as a whole the colours and initials. The same name always looks the same.
void paintIcon(Painter &painter, const Rect &area, std::string_view name, const PictureLook &look = {});

bool hasIcon(std::string_view name); // a word in it chooses a shape

// The same as a picture of so many pixels on each side, kept for the next time.
const Picture &iconPicture(std::string_view name, int pixels);

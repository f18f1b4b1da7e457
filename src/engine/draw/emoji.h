#pragma once
#include "engine/draw/picture.h"

// The coloured picture of a character, square, from the system's emoji font. None when the font lacks it.
const Picture *emojiPicture(char32_t character);

#pragma once
#include "engine/draw/picture.h"

// From the system's emoji font.
bool hasEmoji(char32_t character);
Picture emojiPicture(char32_t character); // coloured and square; empty when the font lacks it

#pragma once
#include "engine/media/clip.h"

// The sound of that name in the files sounds/*.xml, with its variants; none when there is none.
std::vector<std::shared_ptr<const SoundClip>> readScore(const std::string &name);

#pragma once
#include "engine/media/clip.h"

// The sound of that name in the files sounds/*.xml; none when there is none.
std::shared_ptr<const SoundClip> readScore(const std::string &name);

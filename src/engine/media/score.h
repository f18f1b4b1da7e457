#pragma once
#include "engine/media/clip.h"
#include <optional>

// The sound of that name in the files sounds/*.xml.
std::optional<SoundClip> readScore(const std::string &name);

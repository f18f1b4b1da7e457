#pragma once
#include "engine/core/loop.h"
#include "engine/store/preferences.h"

// With the next frame, when what this one changes is whole: whether the disk has it.
inline void onceSaved(std::function<void(bool isOnDisk)> then)
{
    Loop::post([then] { then(preferences().flush()); });
}

#pragma once
#include "engine/ui/event_system.h"
#include <algorithm>
#include <array>

// In this frame the player has tapped anywhere, or pressed a key that goes on.
inline bool pressesToGoOn()
{
    return EventSystem::wentDown() || std::ranges::any_of(std::array{Key::J, Key::Enter, Key::Space},
                                                          [](Key key) { return EventSystem::wentDown(key); });
}

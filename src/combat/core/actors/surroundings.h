// What actors and their states keep asking of the scene.
#pragma once
#include "combat/core/rules/fight.h"
#include "combat/core/scene/camera_manager.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "combat/ports/battle_hud.h"
#include "engine/world/camera.h"

namespace combat {

inline float groundHeight()
{
    return PlayerManager::Instance ? PlayerManager::Instance->birthPoint().position().y : 0;
}
inline bool battleCameraIsOn()
{
    const CameraManager *rig = CameraManager::getInstance();
    return rig && rig->MainCamera && rig->MainCamera->enabled();
}

} // namespace combat

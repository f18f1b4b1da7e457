#pragma once
#include "inventory/stages/fight_state.h"
#include "shell/hub/ui_game_manager.h"

// Into a mode's fight, with the player's own heroes. The result window pays as `mode` has it.
inline void enterModeFight(RewardMode mode, int map, const UIGameManager::Heroes &team,
                           GameType type = GameType::Normal)
{
    ResultState::levelType = mode;
    SceneChanges::EnterSpecialLevel(map, team, type);
}

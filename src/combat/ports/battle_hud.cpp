/*
 * Picks the HUD that a fight talks to: the window from source, or one shared silent HUD whose
 * countdowns start the game at once.
 */
#include "combat/ports/battle_hud.h"

#include "framework/battle/game_manager.h"

BattleHud &BattleHud::silent()
{
    static BattleHud none;
    return none;
}

void BattleHud::OpenPVPCountDown()
{
    GameManager::Instance().gamestate = GameState::GameRun;
}

void BattleHud::OpenMultiPVPCountDown()
{
    GameManager::Instance().gamestate = GameState::GameRun;
}

BattleHud &hud()
{
    return BattleHud::source ? BattleHud::source() : BattleHud::silent();
}

#include "windows/game_pause.h"
#include "engine/core/time.h"
#include "framework/battle/game_manager.h"
#include "sdk/pay/voza_manager.h"

void GamePause::begin()
{
    Time::scale = 0;
    GameManager::Instance().gamestate = GameState::Pause;
    if (const auto sdk = VOZAManager::Instance(); sdk && sdk->sdkInstance)
        sdk->sdkInstance->OnGamePause();
}

void GamePause::end()
{
    Time::scale = 1;
    GameManager::Instance().gamestate = GameState::GameRun;
}

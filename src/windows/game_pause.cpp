#include "windows/game_pause.h"
#include "framework/battle/game_manager.h"
#include "sdk/pay/voza_manager.h"

COMPONENT(GamePause)

static bool hasPaused = false; // a fight that ran; one that has ended or is still to begin stays as it is

void GamePause::shown()
{
    GameState &state = GameManager::Instance().gamestate;
    if (state == GameState::GameRun && !Hold<RunningFight>::any()) {
        state = GameState::Pause;
        hasPaused = true;
    }
    time.set(true);
    fight.set(true);
    if (const auto sdk = VOZAManager::Instance(); sdk && sdk->sdkInstance)
        sdk->sdkInstance->OnGamePause();
}

void GamePause::hidden()
{
    time.set(false);
    fight.set(false);
    GameState &state = GameManager::Instance().gamestate;
    if (!Hold<RunningFight>::any() && std::exchange(hasPaused, false) && state == GameState::Pause)
        state = GameState::GameRun;
}

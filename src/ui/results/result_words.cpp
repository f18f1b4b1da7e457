// Words for steps files that are about what follows a fight: they end it without a blow.
#include "combat/core/actors/player.h"
#include "combat/core/actors/role_info.h"
#include "combat/core/scene/level_manager.h"
#include "combat/core/scene/player_manager.h"
#include "engine/steps/steps.h"

static void awaitFight()
{
    if (!PlayerManager::Instance || !PlayerManager::curPlayer ||
        GameManager::Instance().gamestate != GameState::GameRun)
        throw StepFailed("no fight runs");
}

static void winAtOnce(const StepWords &)
{
    awaitFight();
    LevelManger::Instance->GameWin();
}

static void loseAtOnce(const StepWords &)
{
    awaitFight();
    for (const Ref<Player> &hero : PlayerManager::Instance->roleList) {
        hero->roleInfo->curHp = 0;
        hero->react(combat::Reaction::Dead);
    }
}

static const StepWord resultWords[] = {
    {"win", "", winAtOnce, StepWord::Move},
    {"lose", "", loseAtOnce, StepWord::Move},
};
